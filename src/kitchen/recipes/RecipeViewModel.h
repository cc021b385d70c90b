/*
 * Wraps one recipe for binding to the UI: the recipe is held by value, and each described property
 * is worked out from it when read.
 */
#pragma once

#include "items/model/ItemQuantity.h"
#include "params/records/RecipeInfo.h"
#include "ui/binding/ObservableObjectBase.h"

/// A recipe as a list shows it.
class RecipeViewModel : public ObservableObjectBase
{
public:
    explicit RecipeViewModel(PryxParameters::RecipeInfo recipe) : RecipeInfo(std::move(recipe)) {}

    // Const, so a view model cannot be assigned another recipe; a different one needs a new view
    // model.
    const PryxParameters::RecipeInfo RecipeInfo;

    std::string LocalizedName() const { return RecipeInfo.LocalizedName(); }
    bool IsUnlocked() const;
    ItemQuantity MainYieldQuantity() const;
    int UnlockGemsReward() const { return RecipeInfo.UnlockGemsReward(); }
    bool PaysGems() const { return UnlockGemsReward() > 0; }

    DESCRIBE(RecipeViewModel, (ObservableObjectBase),
             (LocalizedName, IsUnlocked, MainYieldQuantity, UnlockGemsReward, PaysGems))
};
