/*
 * Picks one recipe out of an appliance's sets and points at its card. Both highlight calls hand a
 * predicate to HighlightFirst, which starts the PointAt routine for the recipe it chose. The
 * routine turns to the right tab, lets a frame pass, finds the view bound to the recipe and, if
 * asked, hangs an arrow on it. The arrow is the one thing remembered between calls, and a new one
 * replaces the old.
 */
#include "kitchen/appliances/menu/ApplianceViewCodeless.h"

#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/appliances/menu/RecipePointer.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "ui/binding/lists/ListView.h"
#include "ui/widgets/TabbedView.h"

REGISTER_TYPE(ApplianceViewCodeless)

const TypeInfo* ApplianceViewCodeless::RequiredType() const
{
    return &TypeInfo::Of<ApplianceScript>();
}

void ApplianceViewCodeless::HighlightRecipe(const Recipe& recipe, bool showArrow)
{
    HighlightFirst([&](const Recipe& other) { return other.Identifier() == recipe.Identifier(); }, showArrow);
}

void ApplianceViewCodeless::HighlightDesiredRecipe()
{
    // Passes no arrow, so only the tab and the list's selection move.
    HighlightFirst([](const Recipe& recipe) { return RecipeInfoExt::MainYieldQuantity(recipe).Item->IsNeeded(); },
                   false);
}

/// The first of the last set that has one.
void ApplianceViewCodeless::HighlightFirst(const std::function<bool(const Recipe&)>& isMeant, bool showArrow)
{
    // A later set overwrites an earlier choice, while within a set the first match counts: with
    // matches B and C in the first set and E in the second, E is chosen. Without a match, tab and
    // arrow stay as they are.
    std::optional<Recipe> chosen;
    for (const auto& set : ManualTarget().As<ApplianceScript>()->RecipeSetInfos())
    {
        const auto recipes = RecipeSetInfoExt::RecipesInfos(set);
        if (const auto found = std::find_if(recipes.begin(), recipes.end(), isMeant); found != recipes.end())
            chosen = *found;
    }
    if (chosen)
        Run(PointAt(*chosen, showArrow));
}

// Takes its own copy of the recipe, because it goes on in a later frame, after the caller's local
// one is gone.
Routine ApplianceViewCodeless::PointAt(Recipe recipe, bool showArrow)
{
    if (tabView)
        tabView->SetCurrentTab(RecipePointer::TabOf(recipe));
    co_await NextFrame(); // the lists fill themselves

    GenericViewBase* view = ViewOf(recipe);
    // In selection mode the card in the list only gets selected, and the arrow moves on to the
    // main view that shows the choice. A card with no list above it is pointed at directly.
    if (auto* list = view && usesRecipeSelection ? view->FindAbove<ListView>() : nullptr)
    {
        list->SetSelectedValue(view->ManualTarget());
        view = RecipeInfoExt::IsSignatureDish(recipe) ? mainSignatureRecipeView : mainRecipeView;
    }
    if (view && showArrow)
        ShowArrow(view->Object());
}

GenericViewBase* ApplianceViewCodeless::ViewOf(const Recipe& recipe) const
{
    // Views bound to something other than an ApplianceRecipe come out of the cast as null and are
    // skipped.
    for (GenericViewBase* view : Object().FindAllBelow<GenericViewBase>())
        if (const auto* shown = view->ManualTarget().As<ApplianceRecipe>();
            shown && shown->RecipeInfo.Identifier() == recipe.Identifier())
            return view;
    return nullptr;
}

void ApplianceViewCodeless::ShowArrow(SceneObject& card)
{
    // The anchor is the button if it can be pressed, else the object with an ObjectUniqueName,
    // else the card itself.
    const Button* button = card.FindBelow<Button>();
    const Component* part = button;
    if (!button || !button->interactable)
        part = card.FindBelow<ObjectUniqueName>();

    SceneObject& target = part ? part->Object() : card;
    ClearActiveCraftButtonPointer();
    _activeCraftButtonPointer = RecipePointer::Show(target, card);
    if (!_activeCraftButtonPointer)
        return;
    // Here it stands still and aslant, with its fingertip in the upper left corner.
    for (const auto& component : _activeCraftButtonPointer->Components())
        if (!dynamic_cast<Graphic*>(component.get()) && !dynamic_cast<UiRect*>(component.get()))
            component->SetEnabled(false);
    _activeCraftButtonPointer->SetLocalRotation(glm::quat(glm::radians(glm::vec3(0, 0, 45))));
    // Measured after Show, which may have scrolled the card. A corner of (100, 200) and a size of
    // (80, 40) put the arrow at (100, 240).
    const UiRect::Area area = target.Rect()->OnScreen();
    _activeCraftButtonPointer->SetPosition({area.corner + glm::vec2(0, area.size.y), 0});
}

void ApplianceViewCodeless::ClearActiveCraftButtonPointer()
{
    // Empties the member in the same step, so a second call can't destroy the same arrow again.
    Destroy(std::exchange(_activeCraftButtonPointer, nullptr));
}
