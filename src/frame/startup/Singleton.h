#pragma once

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

/// Holds the one component of a class. It may come from a scene, through SetInstance, or be made here on demand.
template<class T>
class Singleton : public Component
{
public:
    /// Made when there is none. That is an error unless the class allows it.
    static T& Instance()
    {
        if (!_instance)
        {
            if (!AllowLazyInitialization)
                Log::Error("Auto initialization of singleton {} not allowed.", TypeName());
            Create().AutoInitialized = true;
            _instance->AutoInitialize();
        }
        return *_instance;
    }
    static bool DoesInstanceExist() { return bool(_instance); }

    static T& CreateInstance()
    {
        if (!_instance)
            return Create();
        Log::Error("Calling CreateInstance for {} when instance already created.", TypeName());
        return *_instance;
    }
    /// None clears it.
    static void SetInstance(T* instance)
    {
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
        if (!_instance)
            return;
        if (!_createdInternally)
            return Log::Error("Shared instance not created with CreateInstance() method, use SetInstance to null to "
                              "clear reference.");
        Destroy(&_instance->Object());
        _instance = nullptr;
        _createdInternally = false;
    }

    static inline bool AllowLazyInitialization = false;
    bool AutoInitialized = false;

protected:
    virtual void AutoInitialize() {}

private:
    static const std::string& TypeName() { return TypeInfo::Of<T>().fullName; }
    static T& Create()
    {
        T& instance = SceneObject::Create(TypeName()).template Add<T>();
        _instance = &instance;
        _createdInternally = true;
        return instance;
    }

    static inline Ref<T> _instance;
    static inline bool _createdInternally = false;
};
