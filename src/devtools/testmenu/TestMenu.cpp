/*
 * Opens a test menu and lays its entries out in a grid that fits the area. ShowTestMenu sets the
 * entries after the menu is created, and OnFrame makes the rows once the area has a size. Later
 * frames only refresh the texts of live entries, unless the size changes and the rows are made
 * anew.
 */
#include "devtools/testmenu/TestMenu.h"

#include "devtools/testmenu/TestMenuObjectsFactory.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(TestMenu)

DefaultMenu* ShowTestMenu(const std::vector<TestMenuObject>* entries)
{
    auto* menu = AppInterface::UIManager->CreateAndAddMenuFromResource<TestMenu>("TestMenu");
    if (menu)
        menu->TestMenuObjects = entries ? *entries : TestMenuObjectsFactory::MainTestMenuObjects();
    return menu;
}

// An entry is reckoned as 24 letters wide and 4 high.
int TestMenu::AutoSizedColumnWidth(glm::vec2 area, int entries)
{
    return std::max(1, int(std::sqrt(area.x * area.y / float(entries) / 96))) * 24;
}

TestMenu::Layout TestMenu::LayoutFor(glm::vec2 area, int entries)
{
    // Avoids a division by zero. MakeRows then has no entries to place and never divides by the
    // empty layout's zeros.
    if (entries == 0)
        return {};
    // Ten entries in 960 by 400 give a column width of 480, so 960 / 480 + 1 = 3 columns, 10 / 3 +
    // 1 = 4 rows and a font size of 13.
    const int columns = int(area.x) / AutoSizedColumnWidth(area, entries) + 1;
    return {.columns = columns,
            .perColumn = entries / columns + 1,
            .fontSize = int(double(area.x) / columns / _kMaxLabelSizeInChars / _kAverageFontWidthToHeightRatio)};
}

void TestMenu::OnFrame()
{
    if (!ShouldBeVisible() || AppInterface::Config->IsProduction())
        return;
    // The exchange stores the new size and yields the old one, so rows are made only when they
    // differ.
    if (std::exchange(_filledArea, TestMenuArea->Size()) != TestMenuArea->Size())
        MakeRows();
    for (std::size_t i = 0; i < _labels.size(); ++i)
        if (TestMenuObjects[i].IsLive())
            _labels[i]->SetText(TestMenuObjects[i].Name());
}

void TestMenu::MakeRows()
{
    DestroyChildren(TestMenuArea->Object());
    _labels.clear();
    const Layout layout = LayoutFor(_filledArea, int(TestMenuObjects.size()));
    const float letter = float(layout.fontSize);
    for (int i = 0; const TestMenuObject& entry : TestMenuObjects)
    {
        const glm::vec2 cell{_filledArea.x / float(layout.columns),
                             std::min(4 * letter, _filledArea.y / float(layout.perColumn))};
        SceneObject& row =
            Instantiate(entry.IsExecutableTest() ? *buttonTemplate : *labelTemplate, &TestMenuArea->Object());
        row.Rect()->position =
            cell * glm::vec2(i / layout.perColumn, -(i % layout.perColumn)) + glm::vec2(letter / 2, 0);
        row.Rect()->SetSize(cell - letter);

        Label& label = *row.FindBelow<Label>();
        label.size = letter;
        label.SetText(entry.Name());
        _labels.emplace_back(&label);
        if (auto* button = row.Find<Button>())
            button->onClick.Raised.Add(this, [entry] { entry.ExecuteTest(); });
        ++i;
    }
}
