#pragma once

#include "params/records/RecipeInfo.h"
#include "ui/binding/GenericView.h"

class ApplianceScript;
class TabbedView;

/// The root of an appliance window that is bound to the appliance's recipe lists. It does what bindings can't: point at
/// one recipe.
class ApplianceViewCodeless : public GenericView
{
public:
    using Recipe = PryxParameters::RecipeInfo;

    Ref<TabbedView> tabView;          // may be missing
    bool usesRecipeSelection = false; // its lists only choose what these two show
    Ref<GenericViewBase> mainRecipeView, mainSignatureRecipeView;

    void HighlightRecipe(const Recipe& recipe, bool showArrow);
    /// One that somebody waits for.
    void HighlightDesiredRecipe();
    void ClearActiveCraftButtonPointer();

    const TypeInfo* RequiredType() const override;

    DESCRIBE(ApplianceViewCodeless, (GenericView),
             (tabView, usesRecipeSelection, mainRecipeView, mainSignatureRecipeView))

private:
    void HighlightFirst(const std::function<bool(const Recipe&)>& isMeant, bool showArrow);
    Routine PointAt(Recipe recipe, bool showArrow);
    GenericViewBase* ViewOf(const Recipe& recipe) const;
    void ShowArrow(SceneObject& card);

    Ref<SceneObject> _activeCraftButtonPointer;
};
