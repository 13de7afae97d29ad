#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Platform {

class GameObject;

// A part of a scene, such as a page. While it is enabled, it is updated and drawn in each frame. If it throws, the
// exception is logged once, and the game goes on. OnPause, OnFocus and OnQuit are called even if it is disabled.
class Component {
public:
    // A component with a lower depth is nearer to the player: it is drawn later and gets input first.
    explicit Component(int depth = 0) : depth(depth) {}
    virtual ~Component() = default;
    Component(const Component&) = delete;

    virtual void OnCreate() {}   // when the component is added, even if it is disabled
    virtual void OnStart() {}    // before its first frame
    virtual void OnUpdate(double seconds) { (void)seconds; }  // since the last frame
    virtual void OnGui() {}      // for each input event and each repaint; see Gui.h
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

// A named group of components. It is destroyed when its scene ends, unless Keep was called.
class GameObject {
public:
    explicit GameObject(std::string name) : name(std::move(name)) {}
    ~GameObject();

    const std::string& Name() const { return name; }
    bool IsKept() const { return kept; }
    void Keep() { kept = true; }

    // Adds a component. If `enabled` is false, it is neither updated nor drawn until SetEnabled(true).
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
