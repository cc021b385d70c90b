#pragma once

#include "ui/menus/DefaultMenu.h"

#include <functional>

class Image;
class Label;

/// The loading screen: what is going on, and how far it has got.
class SceneEnteringMenu : public DefaultMenu
{
public:
    Ref<Image> loadingBar;
    Ref<Label> loadingText;

    Event<> OnIntermediate; // its film has reached the moment at which the level may change

    /// `progress` (0 to 1) fills the bar until it is full; without one there is no bar.
    void ShowLoadingScreen(const std::string& text, std::function<float()> progress = {});
    void IntermediateAction() { OnIntermediate.Raise(); }

    /// It stays as it is, whatever opens above it.
    void SetMenuToBeVisible(bool) override {}

    DESCRIBE(SceneEnteringMenu, (DefaultMenu), (loadingBar, loadingText, IntermediateAction))

private:
    void OnFrame() override;

    std::function<float()> _progress;
};
