/*
 * Keeps one static reference per class T, with a flag that tells whether the object was made here.
 * The flag decides ownership: DestroyInstance destroys only what Create made, while an instance
 * handed in through SetInstance is left to its giver. The lock is recursive because SetInstance
 * calls DestroyInstance while holding it.
 */
#pragma once

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include <mutex>

/// Holds the one component of a class. It may come from a scene, through SetInstance, or be made here on demand.
template<class T>
class Singleton : public Component
{
public:
    /// Made when there is none. That is an error unless the class allows it.
    static T& Instance()
    {
        std::unique_lock guard(instanceLock);
        T* instance = _instance;
        if (!instance)
        {
            // Only reported: the instance is made all the same, as the caller must get a
            // reference.
            if (!AllowLazyInitialization)
                Log::Error("Auto initialization of singleton {} not allowed.", TypeName());
            instance = &Create();
            instance->AutoInitialized = true;
            // Released first, so that AutoInitialize doesn't keep other threads waiting for the
            // instance. The cast then reaches the method through this base, whatever access T
            // gives its override.
            guard.unlock();
            static_cast<Singleton*>(instance)->AutoInitialize();
        }
        return *instance;
    }
    static bool DoesInstanceExist()
    {
        const std::scoped_lock guard(instanceLock);
        return bool(_instance);
    }

    // Unlike Instance, this neither asks AllowLazyInitialization nor calls AutoInitialize.
    static T& CreateInstance()
    {
        const std::scoped_lock guard(instanceLock);
        if (!_instance)
            return Create();
        Log::Error("Calling CreateInstance for {} when instance already created.", TypeName());
        return *_instance;
    }
    /// None clears it.
    static void SetInstance(T* instance)
    {
        const std::scoped_lock guard(instanceLock);
        // Passing the present instance again destroys nothing but gives up ownership, so
        // DestroyInstance refuses it from then on.
        if (_instance && _createdInternally && _instance != instance)
        {
            Log::Error("Setting Instance for {} when instance created internally.", TypeName());
            DestroyInstance();
        }
        _instance = instance;
        _createdInternally = false;
    }
    static void DestroyInstance()
    {
        const std::scoped_lock guard(instanceLock);
        if (!_instance)
            return;
        if (!_createdInternally)
            return Log::Error("Shared instance not created with CreateInstance() method, use SetInstance to null to "
                              "clear reference.");
        // The whole object goes, since Create made it for this component.
        Destroy(&_instance->Object());
        _instance = nullptr;
        _createdInternally = false;
    }

    // Each T has its own, as with all statics of a template.
    static inline bool AllowLazyInitialization = false;
    bool AutoInitialized = false;

protected:
    virtual void AutoInitialize() {}

private:
    static const std::string& TypeName() { return TypeInfo::Of<T>().fullName; }
    static T& Create()
    {
        T& instance = SceneObject::Create(TypeName()).template Add<T>();
        Scene::Keep(instance.Object());
        // Set after Add, so that these two values win over a SetInstance that T may call while it
        // is being added.
        _instance = &instance;
        _createdInternally = true;
        return instance;
    }

    static inline std::recursive_mutex instanceLock; // the making of an instance still belongs to the main thread
    static inline Ref<T> _instance;
    static inline bool _createdInternally = false;
};
