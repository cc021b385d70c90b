/*
 * Runs the compendium window: a main view with tabs, the recipes of one appliance, and a page for
 * one item. RenderMainView is the common ground that the other views start from or return to, and
 * the visible back button marks that one of them is open. Lines on an item's page lead on to
 * further items or out into town. The search methods go through the tabs for a cell that passes a
 * test, then select its tab and scroll to it.
 */
#include "progression/compendium/CompendiumMenu.h"

#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "frame/AppInterface.h"
#include "frame/util/TransformUtil.h"
#include "items/info/CraftingItemView.h"
#include "items/info/MissingItemWindow.h"
#include "items/info/ObtainUseViewText.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/info/WayToItem.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "progression/ProgressionWindows.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/compendium/CompendiumPage.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/NumberReadoutScript.h"
#include "ui/widgets/Show.h"
#include "ui/widgets/TabbedView.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(CompendiumMenu)

CompendiumMenu* CompendiumMenu::Open(bool backCloses)
{
    // Null if the window that opened is of another type.
    return dynamic_cast<CompendiumMenu*>(ShowCompendiumMenu(backCloses));
}

// ---- Life

void CompendiumMenu::OnCreated()
{
    RenderMainView();
    // Appliances are read from the ground of the current level, so without a level their list
    // stays empty.
    if (GameLevel::Current)
        ListAppliances();
}

void CompendiumMenu::OnStart()
{
    // The readouts start at the displayed amounts directly; afterwards OnLateFrame keeps feeding
    // them the values that the doobers show.
    goldReadout->SetValueDirectly(AppInterface::DooberManager->Gold->DisplayedValue());
    gemsReadout->SetValueDirectly(AppInterface::DooberManager->Gems->DisplayedValue());
    if (scrollToClaimable && itemCraftingTabView->CurrentTab() >= 0)
        ScrollToClaimableItem(true);
    // Subscribing comes after the first scrolling, so the tab change that it may cause doesn't run
    // TabChanged.
    itemCraftingTabView->TabChanged.Add(this, &CompendiumMenu::TabChanged);
}

void CompendiumMenu::OnLateFrame()
{
    goldReadout->value = AppInterface::DooberManager->Gold->DisplayedValue();
    gemsReadout->value = AppInterface::DooberManager->Gems->DisplayedValue();
}

void CompendiumMenu::TabChanged()
{
    // A visible back button means that a page with recipes or an item covers the main view, so a
    // change of tab leaves that page first.
    if (BackButton->IsActive())
        RenderMainView();
    // False keeps the search on the tab just chosen; a search through all of them could pull the
    // player away from it.
    ScrollToClaimableItem(false);
}

void CompendiumMenu::OnClickBackButton()
{
    if (backButtonClose)
        CloseMenuWithSound();
    else
        RenderMainView();
}

bool CompendiumMenu::HandleAndroidBackNavigation()
{
    // The main view, and a window whose back button closes it, leave the key to the base class.
    // Otherwise the key goes one step back, and true tells that it has been handled.
    if (!BackButton->IsActive() || backButtonClose)
        return DefaultMenu::HandleAndroidBackNavigation();
    RenderMainView();
    return true;
}

void CompendiumMenu::OnClickTabButton()
{
    SoundManager::Play(&SoundManager::MenuTapSmall);
}

// ---- The pages

void CompendiumMenu::RenderMainView()
{
    // Each part is set explicitly, since this is called from any of the views. Hiding the button
    // also tells TabChanged that no page is open.
    Show(BackButton, false);
    Show(appliancesList, true);
    Show(recipesScrollView, false);
    Show(recipesList, false);
    Show(itemCraftingTabView, true);
    Show(itemView, false);
}

void CompendiumMenu::RenderRibbons()
{
    DontAutoSwitchTabs();
    itemCraftingTabView->SetCurrentTab(RibbonsTab);
}

void CompendiumMenu::ListAppliances()
{
    const GroundManager& ground = *GameLevel::Current->Ground;
    for (BaseItemScript* item : ground.GetAllItems())
    {
        // The click handler keeps this reference and checks it again, as the appliance may be gone
        // by the time the button is pressed.
        const Ref<ApplianceScript> appliance = item->Find<ApplianceScript>();
        // Only appliances on ground that the player can interact with get a button.
        if (!appliance || !ground.IsPositionInteractable(item->GetGridPoint()))
            continue;
        CraftingItemView& button = Instantiate(*applianceButtonPrefab, appliancesList);
        button.Populate(item, 1, true, false);
        button.Clicked.Add(this,
                           [this, appliance](BaseItemScript*)
                           {
                               if (appliance)
                                   RenderAppliance(*appliance);
                           });
    }
}

void CompendiumMenu::RenderAppliance(const ApplianceScript& appliance)
{
    DontAutoSwitchTabs();
    // Resets what an item page may have hidden, such as the tabs, before the recipes are laid over
    // the main view.
    RenderMainView();
    itemCraftingTabView->SetCurrentTab(RecipesTab);
    Show(BackButton, true); // only now, or the change of the tab would lead back
    Show(appliancesList, false);
    Show(recipesScrollView, true);
    Show(recipesList, true);

    // The cards of the appliance shown before go first, or its recipes would stay in the list.
    DestroyChildren(*recipesList);
    for (const auto& set : appliance.RecipeSetInfos())
        for (const auto& recipe : RecipeSetInfoExt::RecipesInfos(set))
        {
            CraftingRecipeView& card = Instantiate(*recipeViewPrefab, recipesList);
            card.PopulateCrafting(recipe, nullptr, true, false);
            card.InvalidCraftClick.Add(this, &CompendiumMenu::ShowMissingItem);
        }
}

void CompendiumMenu::ShowMissingItem(BaseItemScript* item)
{
    // Without an item no window is created, and the same check covers a creation that yields null.
    if (MissingItemWindow* window =
            item ? AppInterface::UIManager->CreateAndAddMenu(*missingItemWindowPrefab) : nullptr)
        window->Populate(*item, this);
}

// ---- One item

void CompendiumMenu::RenderItem(BaseItemScript& item)
{
    DontAutoSwitchTabs();
    Show(BackButton, true);
    // The item page takes the place of the tabs, whereas the recipes of an appliance appear with
    // them still visible.
    Show(itemCraftingTabView, false);
    Show(itemView, true);
    // Both lists are emptied because one item page can lead straight to the next without passing
    // through the main view.
    DestroyChildren(*itemViewObtaining);
    DestroyChildren(*itemViewUsages);

    itemViewItem->Populate(&item, 1, true, false);
    itemTitle->SetText(StringExtensions::GetLocalizedString(item.displayName));
    itemDescription->SetText(StringExtensions::GetLocalizedString(item.itemDescription));
    // An item without this component still gets its picture and texts; both lists stay empty and
    // are hidden below.
    if (const ObtainingAndUsageInfo* info = item.ObtainingUsage())
    {
        ListUsages(item, *info);
        ListObtaining(item, *info);
    }
    else
        Log::Error("Item {0} needs a {1} component!", item.Name(), "ObtainingAndUsageInfo");
    // The parent is hidden and not just the list, so an empty section disappears together with
    // whatever else the parent holds.
    for (const SceneObject* list : {itemViewObtaining.Get(), itemViewUsages.Get()})
        Show(list->Parent(), !list->Children().empty());
}

void CompendiumMenu::ListUsages(BaseItemScript& item, const ObtainingAndUsageInfo& info)
{
    // Every call creates a line, so it must be called only when there is something to fill it
    // with.
    const auto line = [this] { return &AddLine(*itemViewUsages); };
    // The null second argument stands where ListObtaining passes the item itself as the result.
    if (info.MergeableTo)
        line()->PopulateMerge(item, nullptr);
    if (info.HarvestableTo)
        line()->PopulateHarvest(item, nullptr);
    for (const auto& recipe : RecipeInfoExt::DeduplicateRecipeInfosForTooltip(info.GetCraftableToRecipeInfos()))
        line()->PopulateCrafting(recipe);
    if (!info.CollectableTo.empty())
        line()->PopulateConsume(item, nullptr);
}

void CompendiumMenu::ListObtaining(BaseItemScript& item, const ObtainingAndUsageInfo& info)
{
    const auto line = [this] { return &AddLine(*itemViewObtaining); };
    // Here the sources come first and the item is what they yield, the reverse of ListUsages.
    for (const auto& root : info.BaseMergeItems())
        line()->PopulateMerge(*root, &item);
    for (const auto& producer : info.HarvestableFrom)
        line()->PopulateHarvest(*producer, &item);
    for (const auto& recipe : info.GetCraftableFromRecipeInfos())
        line()->PopulateCrafting(recipe);
    for (const auto& container : info.CollectableFrom)
        line()->PopulateConsume(*container, &item);
    for (const std::string& text : info.additionalObtainingText)
    {
        ObtainUseViewText& words = Instantiate(*itemViewObtainUsePrefab, itemViewObtaining);
        words.PopulateText(text);
        words.next = &item;
        // A plain text is built without AddLine because following it leads to ShowOffer and not to
        // FollowLine.
        words.Followed.Add(this, WayToItem::ShowOffer);
    }
}

ObtainUseViewText& CompendiumMenu::AddLine(SceneObject& list)
{
    ObtainUseViewText& line = Instantiate(*itemViewObtainUsePrefab, &list);
    line.Followed.Add(this, &CompendiumMenu::FollowLine);
    return line;
}

/// To what stands in town, or one page on.
void CompendiumMenu::FollowLine(BaseItemScript& next)
{
    SoundManager::Play(&SoundManager::MenuTap);
    // A line that points to the item already shown would only open the same page again, so it
    // leads to the item itself. For another item its producer is tried first, and its page opens
    // only if that fails.
    if (next.uniqueId == itemViewItem->item->uniqueId)
        WayToItem::Show(next);
    else if (!WayToItem::ShowProducer(next))
        RenderItem(next);
}

// ---- Finding an item

void CompendiumMenu::ScrollToItem(BaseItemScript& targetItem)
{
    DontAutoSwitchTabs();
    // An item outside the chains has no cell to scroll to, so it gets its own page instead.
    if (!AppInterface::CompendiumManager->IsItemInCompendium(targetItem.uniqueId))
        return RenderItem(targetItem);
    // The tabs must be visible again before the search, as an item page hides them.
    RenderMainView();
    ScrollToFirst([&](const BaseItemScript& item) { return item.uniqueId == targetItem.uniqueId; });
}

void CompendiumMenu::ScrollToClaimableItem(bool changeTab)
{
    const ItemTest isClaimable = [](const BaseItemScript& item)
    { return AppInterface::CompendiumManager->IsItemRewardClaimable(item.uniqueId); };
    // Without any claimable item the search would go through every cell for nothing.
    if (!AppInterface::CompendiumManager->HasUnlockableItems())
        return;
    if (changeTab)
        ScrollToFirst(isClaimable);
    else
        ScrollToItem(isClaimable, itemCraftingTabView->CurrentTab());
}

void CompendiumMenu::ScrollToFirst(const ItemTest& isWanted)
{
    // Tabs are tried from left to right by index and the first match wins; if there is none, the
    // current tab stays.
    for (int tab = 0; tab < int(itemCraftingTabView->tabs.size()); ++tab)
        if (ScrollToItem(isWanted, tab))
            return;
}

bool CompendiumMenu::ScrollToItem(const ItemTest& isWanted, int tabIndex)
{
    constexpr float spacing = 150;
    // The recipes are no such page: a skillet is found in its chain, where its reward is.
    auto* page = itemCraftingTabView->tabs.at(std::size_t(tabIndex))->Find<CompendiumPage>();
    auto* scrollView = page ? page->FindBelow<ScrollView>() : nullptr;
    // A tab without a page or scroll view counts as not found, so that ScrollToFirst moves on to
    // the next.
    if (!scrollView)
        return false;
    // The page is initialized before its cells are gathered, since the search may reach a tab that
    // the player hasn't opened yet.
    page->Initialize();
    for (CraftingItemView* cell : page->Object().FindAllBelow<CraftingItemView>())
        if (cell->item && isWanted(*cell->item))
        {
            // The tab changes only after a match, so a failed search leaves the view untouched. It
            // comes before the scrolling, so that the cell's page is the current one.
            itemCraftingTabView->SetCurrentTab(tabIndex);
            TransformUtil::ScrollTo(*scrollView, cell->Object(), spacing);
            // A cell found before already has the component; reusing it avoids adding a second
            // one.
            auto* name = cell->Find<ObjectUniqueName>();
            (name ? *name : cell->Object().Add<ObjectUniqueName>()).SetUniqueName("SelectedCompendiumItem");
            return true;
        }
    return false;
}
