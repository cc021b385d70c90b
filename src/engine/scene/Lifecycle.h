#pragma once

#include <functional>
#include <vector>

class Component;
class SceneObject;

/// Which component hears what and when. Game code talks to SceneObject and Component instead.
class Lifecycle
{
public:
    /// The object's own activity, its parent's or its place in the tree has changed.
    static void ActivityChanged(SceneObject& object);
    /// Objects that come to life together: all of them are created before the first is enabled.
    static void Activate(const std::vector<SceneObject*>& objects);
    static void EnabledChanged(Component& component);
    /// A component joined an object that lives already.
    static void Added(Component& component);

    static void Destroy(SceneObject& object);
    static void Destroy(Component& component);
    static void DestroyNow(SceneObject& object);

    // The steps of a frame.
    static void RunStarts();
    static void RunFixedStep();
    static void RunFrame();
    static void RunLateFrame();
    static void RunDestruction();
    static void FreeMemory();

    static void ApplicationPaused(bool paused);
    static void ApplicationFocus(bool focused);
    static void LowMemory();
    static void Quit();

private:
    static void Create(Component& component);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void Retire(SceneObject& object);
    static void RunHooksOfEnd(SceneObject& object);
    static void Unlist(Component& component);
    static void TellAll(const char* what, const std::function<void(Component&)>& tell);
    template<class Callback>
    static void RunList(int list, const char* what, Callback callback);
};
