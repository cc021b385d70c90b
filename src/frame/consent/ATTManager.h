#pragma once

#include "engine/scene/Component.h"

#include <functional>

enum class ATTStatus
{
    NotDetermined,
    Restricted,
    Denied,
    Authorized
};
DESCRIBE_ENUM(ATTStatus, NotDetermined, Restricted, Denied, Authorized)

/// Whether the system lets the game use the device's advertising id. Only iOS asks its user; everywhere else there is
/// no question, and so no answer ever arrives.
class ATTManager : public Component
{
public:
    using OnAuthorizationStatusChange = std::function<void(ATTStatus)>;

    void Initialize(const OnAuthorizationStatusChange&) {}
    void RequestAuthorization() {}
    ATTStatus GetAuthorizationStatus() const { return ATTStatus::Authorized; }
    bool CanTrack() const { return GetAuthorizationStatus() == ATTStatus::Authorized; }

    DESCRIBE(ATTManager, (Component), ())
};
