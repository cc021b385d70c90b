/*
 * Mirrors the manager's running offers as HUD buttons. At the start it subscribes to the manager's
 * events and then adds the offers that are already running; from then on the events add and remove
 * buttons.
 */
#include "store/packs/ValuePackHUDButton.h"
#include "store/packs/ValuePackManager.h"

namespace
{
/// Keeps one button on the HUD for each pack that is on offer.
class ValuePackHUDList : public Component
{
public:
    Ref<SceneObject> buttonParent;
    Ref<ValuePackHUDButton> buttonPrefab;

    DESCRIBE(ValuePackHUDList, (Component), (buttonParent, buttonPrefab))

private:
    void OnStart() override;
    void AddButton(ValuePackManager::Pack& pack, DateTime offerTime);
    void RemoveButton(ValuePackManager::Pack& pack);

    // Keyed by pack name, so a pack has one button at most.
    std::map<std::string, Ref<ValuePackHUDButton>> _buttons;
};
REGISTER_TYPE(ValuePackHUDList)

void ValuePackHUDList::OnStart()
{
    ValuePackManager* packs = AppInterface::ValuePackManager;
    if (!packs)
        return;
    packs->PackAdded.Add(this, &ValuePackHUDList::AddButton);
    packs->PackRemoved.Add(this, &ValuePackHUDList::RemoveButton);
    for (const ActivePackState& active : packs->ActivePacks())
        if (auto* pack = active.CachedPackReference())
            AddButton(*pack, active.packOfferStart());
}

void ValuePackHUDList::AddButton(ValuePackManager::Pack& pack, DateTime)
{
    // An unknown name gets an empty slot here, filled below. A filled slot means that the event
    // came again for a running offer.
    Ref<ValuePackHUDButton>& button = _buttons[pack.Name()];
    if (button)
        return;
    button = &Instantiate(*buttonPrefab, buttonParent);
    button->Object().SetName(pack.Name());
    button->Populate(pack);
}

void ValuePackHUDList::RemoveButton(ValuePackManager::Pack& pack)
{
    // Taking the entry out as well lets a later offer of the same pack get a new button.
    if (const auto button = _buttons.extract(pack.Name()); button && button.mapped())
        Destroy(&button.mapped()->Object());
}
}
