/*
 * Shows a text and, if the caller can measure progress, a bar that is polled in each frame until
 * it is full.
 */
#include "frame/levels/SceneEnteringMenu.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(SceneEnteringMenu)

void SceneEnteringMenu::ShowLoadingScreen(const std::string& text, std::function<float()> progress)
{
    loadingText->SetText(StringExtensions::GetLocalizedString(text));
    _progress = std::move(progress);
    // Without a progress function an existing bar is hidden.
    if (loadingBar)
        loadingBar->Object().SetActive(bool(_progress));
    // Fills the bar at once, so that it doesn't show the value of an earlier journey for a frame.
    OnFrame();
}

void SceneEnteringMenu::OnFrame()
{
    if (!_progress || !loadingBar)
        return;
    loadingBar->fillAmount = _progress();
    // The function is let go at 1 and not called again; the full bar stays visible.
    if (loadingBar->fillAmount >= 1)
        _progress = nullptr;
}
