/*
 * Declares the notification settings. Texts come in pairs: the Localized method gives what the
 * player reads, the LocalizationKey method gives the key that it was looked up with.
 */
#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct LocalNotificationParameters;
}

/// When the game may remind the player, and how.
class LocalNotificationParameters : public ParameterRecord<Tables::LocalNotificationParameters>
{
public:
    using ParameterRecord::ParameterRecord;

    // In seconds, as the name of the table's field says too.
    int MinTimerSecondsBeforeAskingUser() const;
    std::string LocalizedRequestAuthorizationTitle() const;
    // Use this where the key is wanted, for instance to check that a translation exists; passing
    // it to a label would show the key.
    std::string RequestAuthorizationTitleLocalizationKey() const;
    std::string LocalizedRequestAuthorizationQuestion() const;
    std::string RequestAuthorizationQuestionLocalizationKey() const;
    std::string LocalizedChangeDeviceTitle() const;
    std::string ChangeDeviceTitleLocalizationKey() const;
    std::string LocalizedChangeDeviceInstruction() const;
    std::string ChangeDeviceInstructionLocalizationKey() const;
    std::string LocalizedFullEnergyMessage() const;
    std::string FullEnergyMessageLocalizationKey() const;
    std::string LocalizedNotPlayedOneDayMessage() const;
    std::string NotPlayedOneDayMessageLocalizationKey() const;
    std::string LocalizedNotPlayedTwoDaysMessage() const;
    // A new text needs both methods of its pair, with the Localized one built on the key one.
    std::string NotPlayedTwoDaysMessageLocalizationKey() const;
};
}
