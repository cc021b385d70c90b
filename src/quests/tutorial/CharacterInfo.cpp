/*
 * Finds the picture for a character's mood, and lets a dialog page ask for either side without
 * checking whether anybody stands there.
 */
#include "quests/tutorial/CharacterInfo.h"

#include "engine/core/EnumName.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"

REGISTER_TYPE(CharacterInfo)
REGISTER_TYPE(CharacterDialog)

Sprite CharacterInfo::CharacterImageForState(CharacterDialogState state) const
{
    // Runs from the back, so the last of several equal states wins. With 3 states and 2 sprites it
    // looks at index 1, then 0.
    for (std::size_t i = std::min(characterStates.size(), characterSprites.size()); i-- > 0;)
        if (characterStates[i] == state)
            return characterSprites[i];
    Log::Error("Cannot find sprite for state: {} in CharacterInfo: {}", EnumName(state), Name());
    return {};
}

Sprite CharacterDialog::LeftCharacterSprite() const
{
    return leftCharacterInfo ? leftCharacterInfo->CharacterImageForState(leftCharacterState) : Sprite();
}

Sprite CharacterDialog::RightCharacterSprite() const
{
    return rightCharacterInfo ? rightCharacterInfo->CharacterImageForState(rightCharacterState) : Sprite();
}
