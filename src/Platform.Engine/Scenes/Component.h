#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Platform {

class GameObject;

// A piece of the running game. It gets its frames and draws itself while it is enabled; pause, focus and quit reach it
// in any case. A failure that leaves a callback is logged once, and the game goes on.
class Component {
public:
    // Lower is nearer to the player: drawn later, asked first.
    explicit Component(int depth = 0) : depth(depth) {}
    virtual ~Component() = default;
    Component(const Component&) = delete;

    virtual void OnCreate() {}   // at once, also when it will be disabled
    virtual void OnStart() {}    // before its first frame
    virtual void OnUpdate(double seconds) { (void)seconds; }  // time since the last frame
    virtual void OnGui() {}      // once for every event, see Gui.h
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual void OnPause(bool paused) { (void)paused; }
    virtual void OnFocus(bool focused) { (void)focused; }
    virtual void OnQuit() {}
    virtual void OnDestroy() {}

    int Depth() const { return depth; }
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    GameObject& Owner() const { return *owner; }

private:
    friend class GameObject;
    friend class World;
    GameObject* owner = nullptr;
    int depth;
    bool enabled = true;
    bool started = false;
};

// A named thing of a scene that carries components. It goes with its scene unless it is kept.
class GameObject {
public:
    explicit GameObject(std::string name) : name(std::move(name)) {}
    ~GameObject();

    const std::string& Name() const { return name; }
    bool IsKept() const { return kept; }
    void Keep() { kept = true; }

    // The component is created at once; `enabled` false keeps it from its first frame until somebody enables it.
    template <class T, class... Arguments>
    T& Add(bool enabled, Arguments&&... arguments) {
        auto component = std::make_shared<T>(std::forward<Arguments>(arguments)...);
        Attach(component, enabled);
        return *component;
    }
    template <class T>
    T* Find() const {
        for (const auto& component : components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }

private:
    friend class World;
    void Attach(std::shared_ptr<Component> component, bool enabled);

    std::string name;
    bool kept = false;
    std::vector<std::shared_ptr<Component>> components;
};

}  // namespace Platform
