#pragma once

#include "items/model/BaseItemTappableUI.h"
#include "items/model/PersistedItemComponent.h"

class DefaultMenu;
class ItemTapMenu;

/// An item that answers a tap with a window about itself.
class TapToOpenMenu : public ItemComponent, public BaseItemTappableUI
{
public:
    template<class T>
    class Persisted;

    Ref<ItemTapMenu> menuTemplate;

    void DidTapItemUi() override;
    /// The window of the latest tap, for as long as it exists.
    ItemTapMenu* CreatedMenu() const { return _createdMenu; }

    DESCRIBE(TapToOpenMenu, (ItemComponent), (menuTemplate))

private:
    static Ref<DefaultMenu> OpenAbout(ItemComponent& subject, const DefaultMenu& menuTemplate);

    Ref<ItemTapMenu> _createdMenu;
};

/// The same for something that remembers, and without a sound. A bound view at the window's root gets this component
/// to show; otherwise an ItemTapMenu gets the item.
///
///     class ApplianceScript : public TapToOpenMenu::Persisted<ApplianceState>
///         DESCRIBE(ApplianceScript, (ItemComponent), (menuTemplate))
template<class T>
class TapToOpenMenu::Persisted : public PersistedItemComponent<T>, public BaseItemTappableUI
{
public:
    Ref<DefaultMenu> menuTemplate;

    void DidTapItemUi() override { _createdMenu = OpenAbout(*this, *menuTemplate); }
    /// The window of the latest tap, for as long as it exists.
    DefaultMenu* CreatedMenu() const { return _createdMenu; }

private:
    Ref<DefaultMenu> _createdMenu;
};
