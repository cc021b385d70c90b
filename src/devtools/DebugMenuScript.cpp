/*
 * Connects the developer menu's windows with the commands behind its buttons. OnStart builds the
 * pages and subscribes to the menu, the item picker and the name field; OnFrame listens for the
 * menu key and, in fast mode, merges the board at intervals. Commands such as PowerMerge and
 * SkipTime hand their work to BoardCheats or a manager. A picked item goes to whatever function
 * ToggleItemPicker was last given.
 */
#include "devtools/DebugMenuScript.h"

#include "devtools/BoardCheats.h"
#include "devtools/ManualSaves.h"
#include "devtools/paged/DebugMenu.h"
#include "devtools/pages/DebugPages.h"
#include "devtools/picker/DebugMenuItemList.h"
#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/scene/Message.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/TextField.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/time/VirtualTimeManager.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/events/TimedEventManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"

REGISTER_TYPE(DebugMenuScript)

void DebugMenuScript::OnStart()
{
    LoadDebugMenuPageData();
    debugMenu->OnClose.Add(this, &DebugMenuScript::CloseAuxiliaryWindows);
    itemList->ItemClicked.Add(this, &DebugMenuScript::ItemList_ButtonClicked);
    inputField->onSubmit.Raised.Add(this,
                                    [this]
                                    {
                                        if (Input::KeyWentDown(Key::Enter)) // a click elsewhere is no yes
                                            SaveGameState();
                                    });
}

void DebugMenuScript::OnFrame()
{
    if (Input::KeyWentDown(Key::DeveloperMenu))
        debugMenu->OpenOrClose();

    // With an interval of 1 and the last merge at 10.0, nothing happens at 11.0, but the next
    // frame after it merges.
    if (!IsFastMode || Clock::time - lastFastModeMerge <= fastModeMergeInterval || !GameLevel::Current)
        return;
    BoardCheats::_MergeAllItems();
    AppInterface::CompendiumManager->DEBUG_ClaimAllUnlockedRewards();
    lastFastModeMerge = Clock::time;
}

// ---- Its windows

void DebugMenuScript::LoadDebugMenuPageData()
{
    debugMenu->InitializeHomePage({"DEBUG", DebugPages(*this).MainDebugItems()});
}

void DebugMenuScript::CloseAuxiliaryWindows()
{
    Show(itemList, false);
    Show(inputField, false);
}

void DebugMenuScript::ToggleItemPicker(std::function<void(BaseItemScript&)> picked)
{
    Show(itemList, !itemList->Object().IsActive());
    // The function is replaced even when this call hides the picker.
    _freeItemClicked = std::move(picked);
}

void DebugMenuScript::ItemList_ButtonClicked(BaseItemScript& item)
{
    // Calling an empty std::function would throw std::bad_function_call, so a click before any
    // function is set does nothing.
    if (_freeItemClicked)
        _freeItemClicked(item);
}

// ---- Commands

void DebugMenuScript::ToggleFastMode()
{
    IsFastMode = !IsFastMode;
    Show(fastModeObject, IsFastMode);
    // Counting from now makes the first merge wait a full interval after switching on.
    if (IsFastMode)
        lastFastModeMerge = Clock::time;
    // Raised after the flag is set, so that a listener who asks Says gets the new value.
    FastModeUpdated.Raise(IsFastMode);
}

void DebugMenuScript::PowerMerge()
{
    Run(BoardCheats::PowerMerge());
}

void DebugMenuScript::AddRemoveCurrency(int amount)
{
    AppInterface::CurrencyManager->DebugAddGold(amount);
}

void DebugMenuScript::AddRemoveGems(int amount)
{
    AppInterface::CurrencyManager->DebugAddGems(amount);
}

void DebugMenuScript::AddRemoveEnergy(int amount)
{
    // ConsumeEnergy gets the amount without its sign: -5 consumes 5. Zero goes that way too, as
    // consuming 0.
    if (amount > 0)
        AppInterface::EnergyManager->AddEnergy(amount);
    else
        AppInterface::EnergyManager->ConsumeEnergy(-amount);
}

void DebugMenuScript::AddEventPoints(int points)
{
    AppInterface::TimedEventManager->AddPoints(points, nullptr, {}, TimedEvent::EventType::Debug);
}

void DebugMenuScript::SkipTime(int minutes)
{
    AppInterface::VirtualTimeManager->SkipTime(TimeSpan::FromMinutes(minutes));
}

void DebugMenuScript::UnlockFeatureNode(const std::string& featureNodeName)
{
    const SceneObject* node = ObjectUniqueName::GetObject(featureNodeName);
    if (!node)
        return;
    bool wasHeard = false;
    // The |= tells every component, even after one has heard; a short-circuiting || would stop at
    // the first.
    for (Component* component : node->FindAll<Component>())
        wasHeard |= TryTell(*component, "Unhide");
    if (!wasHeard)
        Log::Error("No component of {} can Unhide.", featureNodeName);
}

void DebugMenuScript::SaveGameState()
{
    const std::string file = inputField->text;
    // Submitting an empty name closes the field without saving.
    if (file.empty())
        return Show(inputField, false);
    // A refused name and a failed save both return before the pages are rebuilt, which leaves the
    // field open for another try.
    if (!ManualSaves::MayBeNamed(file))
        return AppInterface::UIManager->SpawnFadingAlertLabel("That is no name for a save");
    if (!AppInterface::PersistenceManager->DoSave(file))
        return;
    Log::Info("Saved file: {}", file);
    LoadDebugMenuPageData();
}
