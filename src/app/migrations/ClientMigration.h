#pragma once

#include "engine/scene/Component.h"

namespace Migrations
{
/// Rewrites the local save once, at the first start after an update that has changed the world.
class ClientMigration : public Component
{
public:
    virtual bool CanRunMigration() = 0;
    virtual Routine RunMigration() = 0;

    DESCRIBE(ClientMigration, (Component), ())
};
}
