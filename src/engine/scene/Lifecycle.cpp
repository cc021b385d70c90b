/*
 * Leads components through their lives and calls their hooks, logging an exception so that the
 * others still get their turn. Activity creates and enables components; enabled ones wait in
 * starting until RunStarts starts them and puts them in the lists of the callbacks they override.
 * Ending has stages: a mark at once, the last hooks in RunDestruction or DestroyNow, the memory in
 * FreeMemory. Each component knows its places in the shared lists, so leaving one means writing a
 * null there, and nothing shifts during a walk.
 */
#include "engine/scene/Lifecycle.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneSearch.h"

#include <unordered_map>
#include <vector>

namespace
{
enum List
{
    FixedSteps,
    Frames,
    LateFrames
};

std::vector<Component*> lists[3]; // what left has a gap until the list is walked the next time
std::vector<Component*> starting;
// Gives each waiting component's index in starting, so Unlist needs no search.
std::unordered_map<const Component*, std::size_t> startingPlaces; // a level that loads starts and stops thousands
std::vector<SceneObject*> dying;
std::vector<Component*> dyingComponents;
std::vector<SceneObject*> ended; // their memory is freed when the frame is over
std::vector<std::unique_ptr<Component>> endedComponents;

/// The code behind a virtual function of this object. A pointer to such a function begins with its place in the
/// object's table of them (on some processors plus one).
template<class Callback>
const void* CodeOf(const Component& component, Callback callback)
{
    const void* const* table = nullptr;
    std::size_t place = 0;
    std::memcpy(&table, static_cast<const void*>(&component), sizeof table);
    std::memcpy(&place, &callback, sizeof place);
    // The division drops the extra one: with pointers of 8 bytes, both 16 and 17 lead to entry 2.
    return table[place / sizeof(void*)];
}

template<class Callback>
bool Overrides(const Component& component, Callback callback)
{
    // Has the base's own empty functions; an entry that leads to other code means that the class
    // overrides it.
    static const Component plain;
    return CodeOf(component, callback) != CodeOf(plain, callback);
}

// Lists an object's components before those of its children and skips inactive children with all
// below them. Callers must therefore collect after marking a tree active, but before marking it
// inactive.
void CollectComponents(SceneObject& object, std::vector<Component*>& all)
{
    for (const auto& component : object.Components())
        all.push_back(component.get());
    for (SceneObject* child : object.Children())
        if (child->IsActiveInHierarchy())
            CollectComponents(*child, all);
}

std::string Place(const Component& component, const char* callback)
{
    return fmt::format("{} of {} failed in {}", TypeInfo::Of(component).shortName, component.Name(), callback);
}

template<class Callback>
void Call(Component& component, const char* name, Callback callback)
{
    try
    {
        callback(component);
    }
    catch (...)
    {
        Log::CurrentException(Place(component, name));
    }
}
}

void Lifecycle::ActivityChanged(SceneObject& object)
{
    // Without a scene or an active parent the object stays inactive, whatever its own flag says.
    const bool isLive = object._scene || (object._parent && object._parent->_activeInHierarchy);
    const bool active = object._active && isLive && !object._dying;
    if (active == object._activeInHierarchy)
        return;

    if (!active)
    {
        std::vector<Component*> components;
        CollectComponents(object, components);
        const auto mark = [](auto& self, SceneObject& subject) -> void
        {
            subject._activeInHierarchy = false;
            for (SceneObject* child : subject._children)
                if (child->_activeInHierarchy)
                    self(self, *child);
        };
        // The whole tree is marked before the first OnDisabled, so each hook already finds it
        // inactive.
        mark(mark, object);
        for (Component* component : components)
        {
            Disable(*component);
            // Also needed for components that weren't running, which Disable passes over.
            component->StopRoutines();
        }
        return;
    }

    Activate({&object});
}

void Lifecycle::Activate(const std::vector<SceneObject*>& objects)
{
    const auto mark = [](auto& self, SceneObject& subject) -> void
    {
        subject._activeInHierarchy = true;
        for (SceneObject* child : subject._children)
            if (child->_active)
                self(self, *child);
    };
    std::vector<Component*> components;
    for (SceneObject* object : objects)
        if (object->_active)
        {
            mark(mark, *object);
            CollectComponents(*object, components);
        }
    // A hook may switch off or destroy a component further on in this list, so Create and Enable
    // check each one's state again.
    for (Component* component : components)
        Create(*component);
    for (Component* component : components)
        Enable(*component);
}

void Lifecycle::Added(Component& component)
{
    // On an inactive object both steps do nothing, and the component waits for Activate.
    Create(component);
    Enable(component);
}

void Lifecycle::Create(Component& component)
{
    // Happens once in a component's life, however often its object wakes.
    if (component._created || !component._object->_activeInHierarchy)
        return;
    component._created = true;
    Call(component, "OnCreated", [](Component& c) { c.OnCreated(); });
}

void Lifecycle::EnabledChanged(Component& component)
{
    if (component._enabled)
        Enable(component);
    else
        Disable(component);
}

void Lifecycle::Enable(Component& component)
{
    if (component._running || !component._enabled || component._dying || !component._created ||
        !component._object->_activeInHierarchy)
        return;
    // Set before the hook, so that a component which disables itself in OnEnabled gets through to
    // Disable.
    component._running = true;
    Call(component, "OnEnabled", [](Component& c) { c.OnEnabled(); });
    // OnEnabled has switched it off again, so it must not wait for a start.
    if (!component._running)
        return;
    startingPlaces[&component] = starting.size();
    starting.push_back(&component); // started ones only take their places in the lists again
}

void Lifecycle::Disable(Component& component)
{
    if (!component._running)
        return;
    component._running = false;
    // Leaves the lists before the hook runs; if OnDisabled enables it again, the new entry in
    // starting stays.
    Unlist(component);
    Call(component, "OnDisabled", [](Component& c) { c.OnDisabled(); });
}

void Lifecycle::Unlist(Component& component)
{
    if (const auto place = startingPlaces.find(&component); place != startingPlaces.end())
    {
        // A null instead of a removal keeps the indices of all the others right, even while
        // RunStarts is walking the list.
        starting[place->second] = nullptr;
        startingPlaces.erase(place);
    }
    for (int list = 0; list < 3; ++list)
        if (std::int32_t& place = component._places[list]; place >= 0)
        {
            lists[list][std::size_t(place)] = nullptr;
            place = -1;
        }
}

void Lifecycle::RunStarts()
{
    // What starts may make and enable more; those start in the same go.
    for (std::size_t i = 0; i < starting.size(); ++i)
    {
        Component* component = starting[i];
        if (!component)
            continue;
        if (!component->_started)
        {
            // Set before the call, so a start that fails isn't tried again; the component still
            // gets its frames.
            component->_started = true;
            // Bit n stands for list n: a class with OnFixedStep and OnLateFrame gets 1 | 4 = 5.
            component->_callbacks = std::uint8_t(Overrides(*component, &Component::OnFixedStep) << FixedSteps |
                                                 Overrides(*component, &Component::OnFrame) << Frames |
                                                 Overrides(*component, &Component::OnLateFrame) << LateFrames);
            Call(*component, "OnStart", [](Component& c) { c.OnStart(); });
        }
        // If it was also enabled again, it has a new entry further on and takes its places there.
        if (!starting[i])
            continue; // it was disabled or destroyed in its own start
        for (int list = 0; list < 3; ++list)
            if (component->_callbacks & 1 << list && component->_places[list] < 0)
            {
                component->_places[list] = std::int32_t(lists[list].size());
                lists[list].push_back(component);
            }
    }
    starting.clear();
    startingPlaces.clear();
}

template<class Callback>
void Lifecycle::RunList(int which, const char* name, Callback callback)
{
    std::vector<Component*>& list = lists[which];
    // Closes the gaps before anything is called: of an entry, a null and an entry, the last moves
    // from place 2 to 1, and its component is told so.
    std::size_t kept = 0;
    for (std::size_t i = 0; i < list.size(); ++i)
        if (Component* component = list[i])
        {
            // Emptied before the write below, since i and kept may be the same place.
            list[i] = nullptr;
            list[kept] = component;
            component->_places[which] = std::int32_t(kept++);
        }
    list.resize(kept);

    // Each entry is read only when its turn comes, as an earlier callback may have left a null
    // there.
    for (std::size_t i = 0; i < kept; ++i)
        if (Component* component = list[i])
            Call(*component, name, callback);
}

void Lifecycle::RunFixedStep()
{
    RunList(FixedSteps, "OnFixedStep", [](Component& c) { c.OnFixedStep(); });
}
void Lifecycle::RunFrame()
{
    RunList(Frames, "OnFrame", [](Component& c) { c.OnFrame(); });
}
void Lifecycle::RunLateFrame()
{
    RunList(LateFrames, "OnLateFrame", [](Component& c) { c.OnLateFrame(); });
}

void Lifecycle::Destroy(SceneObject& object)
{
    if (object._dying)
        return;
    object.Detach();
    // Marks the whole tree at once, while OnDestroyed waits for RunDestruction.
    Retire(object);
    dying.push_back(&object);
}

/// From now on only the hooks of the end still come.
void Lifecycle::Retire(SceneObject& object)
{
    // _running stays as it is, because Disable needs it to send OnDisabled at the end.
    object._dying = true;
    for (const auto& component : object._components)
    {
        component->_dying = true;
        Unlist(*component);
        component->StopRoutines();
    }
    for (SceneObject* child : object._children)
        Retire(*child);
}

void Lifecycle::Destroy(Component& component)
{
    // A second call changes nothing, so a component enters dyingComponents once.
    if (component._dying)
        return;
    component._dying = true;
    Unlist(component);
    component.StopRoutines();
    dyingComponents.push_back(&component);
}

// Ends an object without waiting for RunDestruction. One already queued is taken out of dying, so
// its hooks don't run twice. Queued objects below it go first; the loop walks a copy of dying,
// since each inner call removes entries from the real one.
void Lifecycle::DestroyNow(SceneObject& object)
{
    if (!object._dying)
    {
        object.Detach();
        Retire(object);
    }
    else if (!std::erase(dying, &object))
        return; // it goes with its parent
    // Who left it to die may still ask for it in the hooks of the end.
    for (const auto waiting = dying; SceneObject * one : waiting)
        if (one->IsBelow(object))
            DestroyNow(*one);
    RunHooksOfEnd(object);
    // Its memory stays until FreeMemory, so a caller further up may still hold a pointer to it.
    ended.push_back(&object);
}

// For a parent with one child the order is: parent disabled, child disabled, child destroyed,
// parent destroyed.
void Lifecycle::RunHooksOfEnd(SceneObject& object)
{
    for (const auto& component : object._components)
        Disable(*component);
    for (SceneObject* child : object._children)
        RunHooksOfEnd(*child);
    for (const auto& component : object._components)
    {
        // A component whose object was never active wasn't created and hears nothing of its end.
        if (component->_created)
            Call(*component, "OnDestroyed", [](Component& c) { c.OnDestroyed(); });
        component->ForgetReferences();
    }
    object._activeInHierarchy = false;
    object.ForgetReferences();
}

void Lifecycle::RunDestruction()
{
    // Walked by index, because a hook may destroy further components; those are handled in the
    // same go.
    for (std::size_t i = 0; i < dyingComponents.size(); ++i)
    {
        Component& component = *dyingComponents[i];
        if (component._object->_dying)
            continue; // it goes with its object
        Disable(component);
        if (component._created)
            Call(component, "OnDestroyed", [](Component& c) { c.OnDestroyed(); });
        component.ForgetReferences();
        auto& siblings = component._object->_components;
        const auto place =
            std::find_if(siblings.begin(), siblings.end(), [&](auto& c) { return c.get() == &component; });
        // The object lets go of the component here, but its memory lasts until FreeMemory.
        endedComponents.push_back(std::move(*place));
        siblings.erase(place);
    }
    dyingComponents.clear();

    // A hook of the end may destroy more.
    while (!dying.empty())
    {
        SceneObject* object = dying.front();
        // Out of the queue before its hooks run, so a DestroyNow for it from one of them finds
        // nothing and returns.
        dying.erase(dying.begin());
        RunHooksOfEnd(*object);
        ended.push_back(object);
    }
}

void Lifecycle::FreeMemory()
{
    endedComponents.clear();
    // A component that was destroyed just before its object has nothing left to wait for.
    std::erase_if(dyingComponents, [](const Component* component) { return component->_object->_dying; });
    // Must follow the step above, which still reads the objects of waiting components. The batch
    // is taken out first, so ended is already empty while the objects are deleted.
    for (std::vector<SceneObject*> batch = std::exchange(ended, {}); SceneObject * object : batch)
        delete object;
}

void Lifecycle::TellAll(const char* what, const std::function<void(Component&)>& tell)
{
    // The flags are read at each one's turn, as an earlier hook may have disabled or destroyed it.
    // A dying component can still be marked as running, so both are needed.
    for (Component* component : Scene::FindAll<Component>())
        if (component->_running && !component->_dying)
            Call(*component, what, tell);
}

void Lifecycle::ApplicationPaused(bool paused)
{
    TellAll("OnApplicationPaused", [=](Component& c) { c.OnApplicationPaused(paused); });
}
void Lifecycle::ApplicationFocus(bool focused)
{
    TellAll("OnApplicationFocus", [=](Component& c) { c.OnApplicationFocus(focused); });
}
void Lifecycle::LowMemory()
{
    TellAll("OnLowMemory", [](Component& c) { c.OnLowMemory(); });
}
void Lifecycle::Quit()
{
    TellAll("OnQuit", [](Component& c) { c.OnQuit(); });
}
