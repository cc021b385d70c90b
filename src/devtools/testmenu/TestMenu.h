#pragma once

#include "devtools/testmenu/TestMenuObject.h"
#include "ui/menus/DefaultMenu.h"

#include <glm/vec2.hpp>

class Label;
class UiRect;

/// Facts about the build and buttons that try things out, in as many columns as it takes to show them all.
/// In the players' game it stays empty.
class TestMenu : public DefaultMenu
{
public:
    struct Layout
    {
        int columns = 0, perColumn = 0;
        int fontSize = 0;

        bool operator==(const Layout&) const = default;
    };
    static Layout LayoutFor(glm::vec2 area, int entries);

    Ref<UiRect> TestMenuArea;
    Ref<SceneObject> labelTemplate, buttonTemplate; // each with a label somewhere below

    std::vector<TestMenuObject> TestMenuObjects;

    DESCRIBE(TestMenu, (DefaultMenu), (TestMenuArea, labelTemplate, buttonTemplate))

private:
    static constexpr int _kMaxLabelSizeInChars = 40;
    static constexpr double _kAverageFontWidthToHeightRatio = 0.6;

    static int AutoSizedColumnWidth(glm::vec2 area, int entries);
    void OnFrame() override;
    void MakeRows();

    glm::vec2 _filledArea{0};
    std::vector<Ref<Label>> _labels; // beside the entries
};

/// With the main entries when none are given.
DefaultMenu* ShowTestMenu(const std::vector<TestMenuObject>* entries = nullptr);
