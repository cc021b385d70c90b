/*
 * Sets up the asset system and the DLC manager, then goes through a chain of operations:
 * initialize, check for updates, update. Each link is tied to the next by Then, and each way to an
 * end must set the completion flag, because the queue asks for it to learn that the step is done.
 * A return from the background runs a shorter chain that only checks and logs. The manager made at
 * the start is shared by both chains.
 */
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/startup/ExecutionStep.h"
#include "params/dlc/DLCConfigFactory.h"
#include "params/dlc/DLCConfigs.h"
#include "params/dlc/DLCManager.h"
#include "params/dlc/WebRequestWrapper.h"
#include "params/dlc/remote/RemoteAssetSystem.h"

namespace
{
/// Brings remote content up to date at the start, and looks for news on every return. Whatever fails there, the game
/// goes on with what it has.
class DLCSetupStep : public ExecutionStep, public IStartupStep, public IForegroundStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return _isStartupStepComplete; }
    void StartupExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) override;

    bool ResumeIsAsyncExecution() const override { return true; }
    bool ResumeIsAsyncExecutionCompleted() const override { return _isResumeStepComplete; }
    void ResumeExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) override;

    DESCRIBE(DLCSetupStep, (ExecutionStep), ())

private:
    using Operation = DLCOperation<DLCManagerState>;

    static std::shared_ptr<IDLCConfig> CreateDLCConfig();
    void OnInitialized(const Operation& initialization);
    void OnStartupCheckCompleted(const Operation& check);
    void OnUpdated(const Operation& update);
    void OnResumeCheckCompleted(const Operation& check);
    void Then(const DLCStateOperation& operation, void (DLCSetupStep::*next)(const Operation&));

    std::shared_ptr<DLCManager> _manager;
    // True only while StartupExecution is still on the stack, which tells OnInitialized whether an
    // exception would reach the queue.
    bool _isStartupExecuting = false;
    bool _isStartupStepComplete = false;
    bool _isResumeStepComplete = false;
};
REGISTER_TYPE(DLCSetupStep)

void DLCSetupStep::StartupExecution(ExecutionStepQueue&, const StepMetadata&)
{
    _isStartupStepComplete = false;
    // Comes first, as the manager is built on the current asset system.
    AssetSystem::Current = std::make_shared<RemoteAssetSystem>();
    _manager = std::make_shared<DLCManager>(*AssetSystem::Current, std::make_shared<WebRequestWrapper>());
    _manager->StateChanged.Add(this, [](DLCManagerState state) { Log::Info("DLC State Changed: [{}]", int(state)); });
    AppInterface::DLCManager = _manager;

    _manager->Configure(CreateDLCConfig());
    // An operation that has already ended may call OnInitialized from within Then, so the flag has
    // to be up before the call and down after it.
    _isStartupExecuting = true;
    Then(_manager->Initialize(), &DLCSetupStep::OnInitialized);
    _isStartupExecuting = false;
}

std::shared_ptr<IDLCConfig> DLCSetupStep::CreateDLCConfig()
{
    if (AppInterface::Config->DLCIsLocal)
        return DLCConfigFactory::CreateConfiguration<LocalDLCConfig>();

    // An empty value in the configuration keeps the setting as it is: with an empty DLCScheme, the
    // scheme stays what it was.
    const auto take = [](const std::string& given, std::string& setting) { setting = given.empty() ? setting : given; };
    take(AppInterface::Config->DLCScheme, ContentHostSettings::scheme);
    take(AppInterface::Config->DLCCloudStorageHost, ContentHostSettings::cloudStorageHost);
    take(AppInterface::Config->DLCClientApiHostSuffix, ContentHostSettings::clientApiHostSuffix);

    // The order is the preference: the first service with an embedded configuration wins, and the
    // second is tried only if the first has none.
    for (const auto service :
         {ContentHostServices::GoogleCloudStorage, ContentHostServices::ZimbrelContentCloudDelivery})
        if (auto config = DLCConfigFactory::LoadEmbeddedConfiguration(service))
            return config;
    Log::Error("Missing DLC configuration. The game will not be able to load remote assets.");
    return DLCConfigFactory::CreateConfiguration<LocalDLCConfig>();
}

void DLCSetupStep::OnInitialized(const Operation& initialization)
{
    if (initialization.Status() == DLCOperationStatus::Failed)
    {
        const std::string message = "DLC Manager initialization failed: " + initialization.ErrorMessage();
        // Thrown only inside StartupExecution. Later there is no queue above to catch it, so the
        // failure is logged and the step marked as done; otherwise the start would wait on it.
        if (_isStartupExecuting)
            throw std::runtime_error(message); // the queue counts the step as failed and goes on
        Log::Error("{}", message);
        _isStartupStepComplete = true;
    }
    else if (_manager->CurrentConfig()->Mode() == DLCMode::Remote)
        Then(_manager->CheckForUpdates(), &DLCSetupStep::OnStartupCheckCompleted);
    else
        _isStartupStepComplete = true;
}

void DLCSetupStep::OnStartupCheckCompleted(const Operation& check)
{
    if (check.Status() == DLCOperationStatus::Failed)
        Log::Error("Check for updates during initialization failed: {}", check.ErrorMessage());
    // A failed check is logged but doesn't return, so its result decides here as well. Everything
    // but available updates ends the step.
    if (check.Result() != DLCManagerState::UpdatesAvailable)
    {
        _isStartupStepComplete = true;
        return;
    }
    Then(_manager->Update(), &DLCSetupStep::OnUpdated);
}

void DLCSetupStep::OnUpdated(const Operation& update)
{
    if (update.Status() == DLCOperationStatus::Failed)
        Log::Error("Update failed: {}", update.ErrorMessage());
    // Set after a failed update too, so that the start goes on with the content it has.
    _isStartupStepComplete = true;
}

void DLCSetupStep::ResumeExecution(ExecutionStepQueue&, const StepMetadata&)
{
    // Lowered on each return, because the flag is still up from the last one and the queue would
    // take the new check as finished.
    _isResumeStepComplete = false;
    // A return can come before the initialization has ended, or after it has failed; then there is
    // nothing to ask, and the step ends at once.
    if (_manager && Has(_manager->CurrentState(), DLCManagerState::Initialized))
        return Then(_manager->CheckForUpdates(), &DLCSetupStep::OnResumeCheckCompleted);
    Log::Warning("DLC Manager hasn't been initialized yet");
    _isResumeStepComplete = true;
}

void DLCSetupStep::OnResumeCheckCompleted(const Operation& check)
{
    if (check.Status() == DLCOperationStatus::Failed)
        Log::Error("Check for updates when returning from background failed: {}", check.ErrorMessage());
    else if (check.Result() == DLCManagerState::UpdatesAvailable)
        Log::Info("There is new content available!");
    _isResumeStepComplete = true;
}

void DLCSetupStep::Then(const DLCStateOperation& operation, void (DLCSetupStep::*next)(const Operation&))
{
    // The operation may end after the step is gone, so the handler holds a Ref and tests it before
    // calling the next link.
    operation->OnCompleted(
        [step = Ref<DLCSetupStep>(this), next](const Operation& ended)
        {
            if (step)
                (step.Get()->*next)(ended);
        });
}
}
