#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Routine.h"

#include <cstdint>
#include <string>

class SceneObject;

/// A behaviour of a scene object. Override the callbacks that it needs; the engine calls no others.
///
/// Order: created (parents first, in authored order, all of them before the first is enabled), enabled, start
/// (never inside the call that made the object, so that its maker can set it up first), then fixed steps, frames and
/// late frames. A failure in a callback is logged and the frame goes on.
class Component : public Referable
{
public:
    SceneObject& Object() const { return *_object; }
    const std::string& Name() const;

    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    /// Enabled, and so are its object and everything above it.
    bool IsRunning() const { return _running; }
    /// Destroyed, though still readable until the frame ends.
    bool IsDying() const { return _dying; }

    /// Components by class or interface; see SceneObject.
    template<class T>
    T* Find() const;
    template<class T>
    T* FindAbove() const;
    template<class T>
    T* FindBelow() const;

    /// Starts a routine that ends with this object. An inactive object starts none.
    RoutineHandle Run(Routine routine);
    void StopRoutines();

    DESCRIBE(Component, (), (SetEnabled))

protected:
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStart() {}
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    virtual void OnApplicationPaused(bool) {}
    virtual void OnApplicationFocus(bool) {}
    virtual void OnLowMemory() {}
    virtual void OnQuit() {}

    /// Runs once on a template, after its authored fields were read: a field left empty may take its usual value.
    virtual void OnAuthored() {}

    /// The object has taken this component in; also on templates, where nothing else ever runs.
    virtual void OnAttached() {}

private:
    friend class SceneObject;
    friend class Lifecycle;
    friend class TreeCopy;
    friend class TemplateReader;

    SceneObject* _object = nullptr;
    bool _enabled = true;
    bool _created = false;
    bool _running = false;
    bool _started = false;
    bool _dying = false;
    std::uint8_t _callbacks = 0;            // which of the frame's callbacks the class overrides
    std::int32_t _places[3] = {-1, -1, -1}; // in the lists of those callbacks
};
