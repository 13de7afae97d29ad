#include "Platform.Engine/Scenes/World.h"

#include <algorithm>
#include <functional>
#include <ranges>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/CompletionSource.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Platform {

namespace {

// If a frame takes more seconds, the computer was probably suspended. The game then counts this as a pause.
constexpr double LongestFrame = 1;

// Runs a callback of a component. An exception is logged once and not passed on.
template <class Callback>
void Guarded(const Component& component, const char* callback, Callback&& run) {
    try {
        run();
    } catch (...) {
        LogFailureOnce(component.Owner().Name() + "." + callback, std::current_exception());
    }
}

void RunPass(Event& event, Component& component) {
    if (!component.IsEnabled()) return;
    Gui::RunPass(event, Phone::Screen(), component.Owner().Name(), [&] { component.OnGui(); }, component.Depth());
}

}  // namespace

struct World::LoadRequest {
    std::string scene;
    CompletionSource<> done;
};

void Component::SetEnabled(bool value) {
    if (enabled == value) return;
    enabled = value;
    Guarded(*this, value ? "OnEnable" : "OnDisable", [&] { value ? OnEnable() : OnDisable(); });
}

void GameObject::Attach(std::shared_ptr<Component> component, bool enabled) {
    component->owner = this;
    component->enabled = enabled;
    components.push_back(component);
    component->OnCreate();
    if (component->enabled) component->OnEnable();
}

GameObject::~GameObject() {
    for (const auto& component : components) {
        component->SetEnabled(false);
        Guarded(*component, "OnDestroy", [&] { component->OnDestroy(); });
    }
}

World& World::Current() {
    static World world;
    return world;
}

void World::Register(std::string scene, std::function<void(World&)> build) {
    scenes[std::move(scene)] = std::move(build);
}

Task<> World::Load(std::string scene) {
    CompletionSource<> done;
    const auto loaded = done.Task();
    if (scenes.contains(scene)) {
        // If Load was already called in this frame, only the new scene is loaded: the earlier call's task is cancelled.
        request = std::make_shared<LoadRequest>(std::move(scene), std::move(done));
    } else {
        done.Fail(std::make_exception_ptr(KeyNotFoundException("There is no scene \"" + scene + "\".")));
    }
    return loaded;
}

GameObject& World::Create(std::string name) {
    return *objects.emplace_back(std::make_shared<GameObject>(std::move(name)));
}

// Calls `action` for all components that exist now, but not for those that `action` adds.
void World::ForEach(const std::function<void(Component&)>& action) {
    for (std::size_t at = 0, count = objects.size(); at < std::min(count, objects.size()); ++at) {
        const auto object = objects[at];  // keeps the object alive if `action` calls Clear, which removes all objects
        // `action` may add components to the object, but cannot remove any.
        for (std::size_t part = 0, parts = object->components.size(); part < parts; ++part) {
            const auto component = object->components[part];
            action(*component);
        }
    }
}

void World::Update(double seconds) {
    if (std::exchange(sceneIsNew, false)) {
        seconds = 0;  // the new scene must not jump ahead by the time that loading took
    } else if (seconds > LongestFrame) {
        seconds = 0;
        // Pauses the game for a moment, so that all components notice the interruption.
        const bool wasPaused = paused;
        Pause(true);
        Pause(wasPaused);
    }
    // Buttons on a new page ignore presses until the player has had time to see it. One frame adds at most this many
    // seconds to that time, because a slow frame shows the page only at its end.
    constexpr double LongestLook = 0.1;
    Gui::Advance(std::min(seconds, LongestLook));
    ForEach([&](Component& component) {
        if (!component.enabled) return;
        if (!component.started) {
            component.started = true;
            Guarded(component, "OnStart", [&] { component.OnStart(); });
        }
        if (component.enabled) Guarded(component, "OnUpdate", [&] { component.OnUpdate(seconds); });
    });
}

World::Components World::BackToFront() {
    auto all = std::exchange(spare, {});  // an empty list that has already allocated memory
    const auto depthOf = [](const auto& component) { return component->depth; };
    for (const auto& object : objects)
        for (const auto& component : object->components) {
            if (!component->enabled || !component->started) continue;
            const auto position = std::ranges::upper_bound(all, component->depth, std::greater{}, depthOf);
            all.insert(position, component);
        }
    return all;
}

void World::PutBack(Components components) {
    components.clear();
    spare = std::move(components);
}

void World::Input(Event event) {
    event.RawType = event.Type;
    auto components = BackToFront();
    for (const auto& component : std::views::reverse(components)) RunPass(event, *component);
    PutBack(std::move(components));
    Gui::EndPasses(event);
}

void World::Repaint() {
    Event event;
    auto components = BackToFront();
    for (const auto& component : components) RunPass(event, *component);
    PutBack(std::move(components));
    Gui::EndPasses(event);
}

// Removes the objects from the world before it destroys them, because OnDestroy may use the world.
void World::RemoveIf(const std::function<bool(const GameObject&)>& condition) {
    const auto gone = std::ranges::stable_partition(objects, [&](const auto& object) { return !condition(*object); });
    const std::vector<std::shared_ptr<GameObject>> removed(gone.begin(), gone.end());
    objects.erase(gone.begin(), gone.end());
}

void World::EndFrame() {
    if (const auto next = std::exchange(request, nullptr)) {
        try {
            RemoveIf([](const GameObject& object) { return !object.IsKept(); });
            sceneIsNew = true;
            scenes.at(next->scene)(*this);
            for (const auto& callback : sceneChanged) callback();
            next->done.Complete();
        } catch (...) {
            next->done.Fail(std::current_exception());
        }
    }
}

void World::Pause(bool value) {
    paused = value;
    ForEach([&](Component& component) { Guarded(component, "OnPause", [&] { component.OnPause(paused); }); });
}

void World::Focus(bool focused) {
    Phone::SetFocus(focused);
    ForEach([&](Component& component) { Guarded(component, "OnFocus", [&] { component.OnFocus(focused); }); });
}

void World::Quit() {
    ForEach([&](Component& component) { Guarded(component, "OnQuit", [&] { component.OnQuit(); }); });
}

void World::Clear() {
    while (!objects.empty()) RemoveIf([](const GameObject&) { return true; });
    scenes.clear();
    sceneChanged.clear();
    request = nullptr;
}

}  // namespace Platform
