// Picking the ingredients of a competition's dish. Nothing here changes the game state.

#include "items/storage/StoredItemManager.h"
#include "progression/competition/ActiveCompetitionIngredientInfo.h"
#include "progression/competition/CreativeCookingManager.h"
#include "ui/binding/StringExtensions.h"

using namespace CreativeCooking;
using Managers::CreativeCookingManager;

void CreativeCookingManager::SelectDish(std::shared_ptr<DishInfo> dish)
{
    _selectedDish = std::move(dish);
    // Has no notice of its own here; the general one raised at the end of SelectCategory covers
    // it.
    _isViewingPreviousAttempts = false;
    // Picks are kept in the category infos, so rebuilding these drops them, even when the same
    // dish is selected again.
    _categories.clear();
    if (_selectedDish)
        for (const auto& category : _selectedDish->Dish->ingredientCategories)
        {
            const auto info = std::make_shared<CategoryInfo>();
            info->CategoryIndex = int(_categories.size());
            info->Category = category;
            _categories.push_back(info);
        }
    // Comes last: it empties the ingredient list and tells the views, which must find the new
    // categories in place.
    DeselectCategory();
}

void CreativeCookingManager::SelectCategory(std::shared_ptr<CategoryInfo> category)
{
    _selectedCategory = std::move(category);
    CreateIngredientInfos();
    RaisePropertyChanged();
}

bool CreativeCookingManager::IsDishCategorySelected(int categoryIndex) const
{
    return _selectedCategory && _selectedCategory->CategoryIndex == categoryIndex;
}

void CreativeCookingManager::CreateIngredientInfos()
{
    _ingredients.clear();
    if (!_selectedCategory)
        return;
    for (const auto& ingredient : _selectedCategory->Category->validIngredients)
    {
        // The quantity is what remains beside the picks: 3 in store with 1 picked shows 2. With 0
        // in store and 1 picked the difference is -1, shown as 0.
        const auto info = std::make_shared<IngredientInfo>();
        info->Ingredient = ingredient;
        // A pick stays while its item is used up elsewhere.
        info->QuantityOwned =
            std::max(0, ingredient->StoredQuantity() - SimilarIngredientCountAlreadyInDish(*ingredient));
        _ingredients.push_back(info);
    }
    // Ingredients that can be selected come first, then the display name decides. Equal names keep
    // their configured order because the sort is stable.
    std::stable_sort(_ingredients.begin(), _ingredients.end(),
                     [](const auto& a, const auto& b)
                     {
                         if (a->CanSelect() != b->CanSelect())
                             return a->CanSelect();
                         return a->Ingredient->displayName < b->Ingredient->displayName;
                     });
}

void CreativeCookingManager::SelectIngredient(BaseItemScript& ingredient)
{
    if (!_selectedCategory)
        return;
    _selectedCategory->SetSelectedIngredient(&ingredient);
    // Closes only the list of ingredients. The pick stays, since _categories is left alone.
    DeselectCategory();
}

void CreativeCookingManager::RecountPantry()
{
    // The count is taken anew for each category, so no more picks are dropped than needed. With
    // one item in store and picked in two categories, the first has 1 < 2 and loses its pick; the
    // second has 1 < 1 and keeps it.
    for (const auto& category : _categories)
        if (const BaseItemScript* pick = category->SelectedIngredient();
            pick && pick->StoredQuantity() < SimilarIngredientCountAlreadyInDish(*pick))
            category->SetSelectedIngredient(nullptr);
    // Selecting the same category again rebuilds its ingredients with the new quantities and
    // raises the notice, even if no pick was dropped.
    SelectCategory(_selectedCategory);
}

Ingredients CreativeCookingManager::SelectedIngredients() const
{
    // Categories without a pick are skipped, so a position in the result is not a category index.
    Ingredients picks;
    for (const auto& category : _categories)
        if (category->HasSelectedIngredient())
            picks.emplace_back(category->SelectedIngredient());
    return picks;
}

int CreativeCookingManager::SimilarIngredientCountAlreadyInDish(const BaseItemScript& ingredient) const
{
    const Ingredients picks = SelectedIngredients();
    // Compares ids and not addresses, and looks at the picks of all categories, since one item may
    // be valid in several.
    return int(std::count_if(picks.begin(), picks.end(),
                             [&](const auto& pick) { return pick->uniqueId == ingredient.uniqueId; }));
}

bool CreativeCookingManager::CanCookSelectedDish() const
{
    // Only a required category without a pick prevents cooking; an optional one may stay empty.
    return std::all_of(_categories.begin(), _categories.end(),
                       [](const auto& info) { return info->Category->isOptional || info->HasSelectedIngredient(); });
}

std::string CreativeCookingManager::CurrentHint() const
{
    const Ingredients picks = SelectedIngredients();
    if (picks.empty())
        return StringExtensions::GetLocalizedString("Pick some ingredients to get started!");
    // Picks exist only in the categories of a selected dish, so having passed the test above means
    // that _selectedDish is set.
    const CompetitionDish& dish = *_selectedDish->Dish;
    return dish.HintForNetFlavorPoints(dish.NetFlavorPoints(picks));
}

void CreativeCookingManager::SetViewingPreviousAttempts(bool isViewing)
{
    _isViewingPreviousAttempts = isViewing;
    RaisePropertyChanged("IsViewingPreviousAttempts");
}

std::vector<PreviousDishAttempt> CreativeCookingManager::SelectedDishPreviousAttempts() const
{
    return _selectedDish ? _selectedDish->State().previousAttempts : std::vector<PreviousDishAttempt>();
}
