/*
 * Declares a result window whose texts and stars are set through SetResult. That method isn't
 * among the described members, while the button's handler is.
 */
#pragma once

#include "world/legacy/WindowScript.h"

#include <vector>

class Image;
class Label;

/// How a battle has ended.
class ResultWindowScript : public WindowScript
{
public:
    Ref<Label> resultText, firstCounter, secondCounter;
    std::vector<Ref<Image>> stars;

    void SetResult(bool isVictory, int firstUnits, int secondUnits);
    void OnClickReturnButton();

    DESCRIBE(ResultWindowScript, (WindowScript), (resultText, firstCounter, secondCounter, stars, OnClickReturnButton))
};
