#pragma once

#include "ui/menus/DefaultMenu.h"

class BaseItemScript;
class Image;
class Label;

/// The screen on which Gorm praises one of his dishes.
class PracticeVideoWindow : public DefaultMenu
{
public:
    float length = 5; // seconds
    std::vector<Ref<BaseItemScript>> dishes;
    std::vector<std::string> lines; // text keys, said one after the other; {0} is the dish
    Ref<Image> dishImage, progressBar;
    Ref<Label> lineText;

    void ShowMoment(float seconds);

    DESCRIBE(PracticeVideoWindow, (DefaultMenu), (length, dishes, lines, dishImage, progressBar, lineText))

private:
    void OnCreated() override;

    Ref<BaseItemScript> _dish;
    const std::string* _line = nullptr;
};
