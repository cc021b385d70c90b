#pragma once

#include "ui/menus/DefaultMenu.h"

#include <functional>

class ApplianceScript;
class BaseItemScript;
class CraftingItemView;
class CraftingRecipeView;
class Label;
class MissingItemWindow;
class NumberReadoutScript;
class ObtainUseViewText;
class ObtainingAndUsageInfo;
class TabbedView;

/// The collection's window: pages of merge chains, recipes and ribbons, and over them the page of one item. Unless its
/// opener asks for something else, it begins at the first discovery whose reward waits.
class CompendiumMenu : public DefaultMenu
{
public:
    static constexpr int RecipesTab = 1, RibbonsTab = 3;

    // Templates
    Ref<CraftingItemView> applianceButtonPrefab;
    Ref<CraftingRecipeView> recipeViewPrefab;
    Ref<ObtainUseViewText> itemViewObtainUsePrefab;
    Ref<MissingItemWindow> missingItemWindowPrefab;

    Ref<SceneObject> BackButton;
    Ref<NumberReadoutScript> goldReadout, gemsReadout;
    Ref<TabbedView> itemCraftingTabView;
    Ref<SceneObject> appliancesList, recipesList, recipesScrollView;

    // The page of one item. The parent of each list is hidden while the list is empty.
    Ref<SceneObject> itemView, itemViewObtaining, itemViewUsages;
    Ref<CraftingItemView> itemViewItem;
    Ref<Label> itemTitle, itemDescription;

    /// None when it could not be made.
    static CompendiumMenu* Open(bool backCloses);
    void CloseOnBackButton() { backButtonClose = true; }
    void DontAutoSwitchTabs() { scrollToClaimable = false; }

    /// In its chain or, if it has none, on a page of its own.
    void ScrollToItem(BaseItemScript& targetItem);
    void RenderMainView();
    void RenderItem(BaseItemScript& item);
    void RenderAppliance(const ApplianceScript& appliance);
    void RenderRibbons();
    void ShowMissingItem(BaseItemScript* item);

    void OnClickBackButton();
    void OnClickCloseButton() { CloseMenuWithSound(); }
    bool HandleAndroidBackNavigation() override;
    void OnClickTabButton();

    DESCRIBE(CompendiumMenu, (DefaultMenu),
             (applianceButtonPrefab, recipeViewPrefab, itemViewObtainUsePrefab, missingItemWindowPrefab, BackButton,
              goldReadout, gemsReadout, itemCraftingTabView, appliancesList, recipesList, recipesScrollView, itemView,
              itemViewObtaining, itemViewUsages, itemViewItem, itemTitle, itemDescription, OnClickBackButton,
              OnClickCloseButton, OnClickTabButton))

private:
    using ItemTest = std::function<bool(const BaseItemScript&)>;

    void OnCreated() override;
    void OnStart() override;
    void OnLateFrame() override;
    void TabChanged();

    void ListAppliances();
    void ListObtaining(BaseItemScript& item, const ObtainingAndUsageInfo& info);
    void ListUsages(BaseItemScript& item, const ObtainingAndUsageInfo& info);
    ObtainUseViewText& AddLine(SceneObject& list);
    void FollowLine(BaseItemScript& next);

    void ScrollToClaimableItem(bool changeTab);
    void ScrollToFirst(const ItemTest& isWanted);
    /// False when that page has no such item.
    bool ScrollToItem(const ItemTest& isWanted, int tabIndex);

    bool backButtonClose = false;
    bool scrollToClaimable = true;
};
