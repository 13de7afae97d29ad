#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Platform.Base/Tasks/Task.h"
#include "Platform.Engine/Gui/Event.h"
#include "Platform.Engine/Scenes/Component.h"

namespace Platform {

// The objects of the running scene, and those that are kept when the scene changes.
class World {
public:
    static World& Current();

    // Adds a scene: `build` fills the world with its objects.
    void Register(std::string scene, std::function<void(World&)> build);
    // Replaces the scene at the end of this frame. The task fails if there is no such scene or if building it throws.
    Task<> Load(std::string scene);
    // Calls `callback` after every change of the scene.
    void OnSceneChanged(std::function<void()> callback) { sceneChanged.push_back(std::move(callback)); }

    GameObject& Create(std::string name);
    template <class T>
    T* Find() const {
        for (const auto& object : objects)
            if (auto* found = object->Find<T>()) return found;
        return nullptr;
    }
    // Returns the component of this type that all scenes share. The first call creates it.
    template <class T>
    T& FindOrKeep(std::string name) {
        if (auto* found = Find<T>()) return *found;
        auto& object = Create(std::move(name));
        object.Keep();
        constexpr bool Enabled = true;
        return object.Add<T>(Enabled);
    }

    // Updates the components. Only the frame loop and tests call the functions from here to Quit().
    void Update(double seconds);
    void Input(Event event);
    void Repaint();
    // Ends the frame. If Load was called, changes the scene.
    void EndFrame();
    void Pause(bool value);
    void Focus(bool focused);
    void Quit();
    // Destroys all objects and removes all scenes and callbacks.
    void Clear();

private:
    struct LoadRequest;
    using Components = std::vector<std::shared_ptr<Component>>;

    void ForEach(const std::function<void(Component&)>& action);
    Components BackToFront();
    void PutBack(Components components);
    void RemoveIf(const std::function<bool(const GameObject&)>& condition);

    std::map<std::string, std::function<void(World&)>> scenes;
    std::vector<std::function<void()>> sceneChanged;
    std::vector<std::shared_ptr<GameObject>> objects;
    Components spare;  // always empty; BackToFront reuses its memory
    std::shared_ptr<LoadRequest> request;
    bool sceneIsNew = false;
    bool paused = false;
};

}  // namespace Platform
