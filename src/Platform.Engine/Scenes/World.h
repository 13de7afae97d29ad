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

// The running scene and what outlives it.
class World {
public:
    static World& Current();

    // A scene is a function that fills a new, empty world.
    void Register(std::string scene, std::function<void(World&)> build);
    // Replaces the scene at the end of this frame; the task fails when there is none of that name or it cannot be built.
    Task<> Load(std::string scene);
    // Called after a scene has taken over.
    void OnSceneChanged(std::function<void()> callback) { sceneChanged.push_back(std::move(callback)); }

    GameObject& Create(std::string name);
    template <class T>
    T* Find() const {
        for (const auto& object : objects)
            if (auto* found = object->Find<T>()) return found;
        return nullptr;
    }
    // The one component of its kind that stays while scenes come and go. Whoever asks first brings it into the world.
    template <class T>
    T& FindOrKeep(std::string name) {
        if (auto* found = Find<T>()) return *found;
        auto& object = Create(std::move(name));
        object.Keep();
        return object.Add<T>(true);
    }

    // For the frame loop and tests.
    void Update(double seconds);
    void Input(Event event);
    void Repaint();
    // Goes on to the next scene, if one was asked for.
    void EndFrame();
    void Pause(bool value);
    void Focus(bool focused);
    void Quit();
    // Ends every object and forgets scenes and callbacks.
    void Clear();

private:
    struct LoadRequest;
    using Components = std::vector<std::shared_ptr<Component>>;

    void ForEach(const std::function<void(Component&)>& action);
    Components BackToFront();
    void PutBack(Components components);
    void End(const std::function<bool(const GameObject&)>& leaves);

    std::map<std::string, std::function<void(World&)>> scenes;
    std::vector<std::function<void()>> sceneChanged;
    std::vector<std::shared_ptr<GameObject>> objects;
    Components spare;  // empty; its memory serves the next pass
    std::shared_ptr<LoadRequest> request;
    bool sceneIsNew = false;
    bool paused = false;
};

}  // namespace Platform
