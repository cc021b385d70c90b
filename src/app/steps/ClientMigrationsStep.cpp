#include "app/migrations/ClientMigration.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "frame/startup/ExecutionStep.h"

REGISTER_TYPE(Migrations::ClientMigration)

namespace
{
/// Moves an older town forward: after the managers are there, before a level is opened. A migration that fails is
/// tried again at the next start.
class ClientMigrationsStep : public ExecutionStep, public IStartupStep
{
public:
    std::vector<Ref<Migrations::ClientMigration>> migrations;

    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return _isDone; }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { Run(RunMigrations()); }

    DESCRIBE(ClientMigrationsStep, (ExecutionStep), (migrations))

private:
    Routine RunMigrations()
    {
        for (const auto& migration : migrations)
            try
            {
                if (migration->CanRunMigration())
                    co_await migration->RunMigration();
            }
            catch (...)
            {
                Log::CurrentException("The town could not be moved forward");
            }
        _isDone = true;
    }

    bool _isDone = false;
};
REGISTER_TYPE(ClientMigrationsStep)
}
