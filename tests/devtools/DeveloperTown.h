/*
 * Starts a developers' game, enters the town and gives tests the means to work the debug menu
 * there. Press walks along the texts of buttons from the home page, clicking each one; Trail, Page
 * and Reads then tell what the menu and the rest of the screen show. They reach the menu through
 * DebugMenuScript::Instance and read what stands there at that moment, so nothing is remembered
 * between two calls.
 */
#pragma once

#include "Logged.h"
#include "Purse.h"
#include "app/KeptTown.h"
#include "devtools/DebugMenuScript.h"
#include "devtools/paged/DebugMenu.h"
#include "devtools/paged/DebugMenuItem.h"
#include "devtools/paged/DebugMenuTab.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListLayout.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "ui/menus/UIManager.h"

/// A new town in the developers' game.
class DeveloperTown : public KeptTown
{
protected:
    using Names = std::vector<std::string>;
    using PageButton = Tindlevark::Debug::DebugMenuItem;

    DeveloperTown()
    {
        game.emplace(Launch{.isForDevelopers = true, .dataFolder = folder});
        Renderer::Close();
        game->Wait(2);
        Gallery::EnterTown(*game);
    }

    static DebugMenuScript& Menu() { return *DebugMenuScript::Instance; }
    static std::vector<PageButton*> Buttons() { return Menu().Object().FindAllBelow<PageButton>(); }
    static Names TextsBelow(const SceneObject& object)
    {
        Names texts;
        for (const Label* label : object.FindAllBelow<Label>(false))
            texts.push_back(label->text);
        return texts;
    }
    static Names Trail() { return TextsBelow(*Menu().debugMenu->debugMenuTabParent); }
    static Names Page()
    {
        Names texts;
        for (const PageButton* button : Buttons())
            texts.push_back(button->Data().ButtonText);
        return texts;
    }
    /// Somewhere on the screen, outside of the menu.
    static bool Reads(std::string_view part)
    {
        // Labels that lie within a menu button are passed over, so the text of the button that was
        // pressed can't count as its result.
        return std::ranges::any_of(AppInterface::UIManager->Object().FindAllBelow<Label>(false), [&](const Label* label)
                                   { return !label->FindAbove<PageButton>() && label->text.find(part) != part.npos; });
    }

    /// Button after button, from the home page on: "Gimme/Money/+ 1000".
    void Press(const std::string& path)
    {
        Menu().debugMenu->CloseAll();
        Menu().debugMenu->OpenOrClose();
        std::istringstream steps(path);
        for (std::string text; std::getline(steps, text, '/');)
        {
            // The page is read again at each step, since a click may put other buttons there. Page
            // lists the texts in the order of Buttons, so one index serves both. A text that isn't
            // there gives page.size(), and the ASSERT then leaves Press, though the test that
            // called it goes on.
            const Names page = Page();
            const auto index = std::size_t(std::ranges::find(page, text) - page.begin());
            ASSERT_LT(index, page.size()) << path << " has no " << text;
            Buttons()[index]->Find<Button>()->Click();
        }
        game->Wait(0.1f);
    }
};
