#pragma once

#include "engine/scene/Component.h"

#include <unordered_map>

/// Makes a scene object known under a name, so that hints, tutorials and flying rewards find it.
class ObjectUniqueName : public Component
{
public:
    ~ObjectUniqueName() override { Deregister(); } // one that was named but never ran hears of no end

    std::string uniqueName;              // the object's own name when left empty
    bool registeredWhenInactive = false; // from creation to destruction, not only while enabled

    const std::string& UniqueName() const { return uniqueName; }
    void SetUniqueName(const std::string& name);

    /// None when nobody bears the name now. Of two that took it, the later one does.
    static SceneObject* GetObject(const std::string& name);
    static inline std::unordered_map<std::string, ObjectUniqueName*> Objects;

    DESCRIBE(ObjectUniqueName, (Component), (uniqueName, registeredWhenInactive))

private:
    void OnAuthored() override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void Register();
    void Deregister();

    bool registered = false;
};
