/*
 * Holds the data of a conversation: characters as assets that pair moods with sprites, and pages
 * that name a character and a mood for each side. A panel reads one page at a time and gets its
 * pictures through the page.
 */
#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Sprite.h"

#include <vector>

enum class CharacterDialogState
{
    Default,
    Jovial,
    Elated,
    Expectant,
    Lovey,
    Sassy,
    Shocked,
    Sly,
    Upset
};
DESCRIBE_ENUM(CharacterDialogState, Default, Jovial, Elated, Expectant, Lovey, Sassy, Shocked, Sly, Upset)

/// Somebody who speaks in dialogs, with a picture for each mood.
class CharacterInfo final : public DataAsset
{
public:
    std::string characterName;
    std::vector<CharacterDialogState> characterStates;
    // The sprite at an index belongs to the state at the same index; entries beyond the shorter
    // list are ignored.
    std::vector<Sprite> characterSprites; // beside them

    Sprite CharacterImageForState(CharacterDialogState state) const;

    DESCRIBE(CharacterInfo, (DataAsset), (characterName, characterStates, characterSprites))
};

/// One page of a dialog. Either side may be empty.
struct CharacterDialog
{
    Ref<CharacterInfo> leftCharacterInfo;
    CharacterDialogState leftCharacterState = CharacterDialogState::Default;
    Ref<CharacterInfo> rightCharacterInfo;
    CharacterDialogState rightCharacterState = CharacterDialogState::Default;
    std::string dialogText;
    // Chooses whose name is the title, which side is dimmed and which way the bubble is turned.
    bool isRightActive = false;

    Sprite LeftCharacterSprite() const;
    Sprite RightCharacterSprite() const;

    DESCRIBE(CharacterDialog, (),
             (leftCharacterInfo, leftCharacterState, rightCharacterInfo, rightCharacterState, dialogText,
              isRightActive))
};
