/*
 * Serves the notification settings: one number of seconds and seven texts. For each text the table
 * holds a localization key, not the wording, and two methods share the work. The one ending in
 * LocalizationKey reads the field through Text, and its Localized partner passes that key to
 * ParameterLocalizationHandler. The translation is looked up on each call and not kept here.
 */
#include "params/records/LocalNotificationParameters.h"

#include "params/ParameterFields.h"
#include "params/ParameterLocalizationHandler.h"

namespace PryxParameters
{
// A plain count of seconds, handed on as stored; comparing it with a timer is up to the caller.
int LocalNotificationParameters::MinTimerSecondsBeforeAskingUser() const
{
    return _table->min_timer_seconds_before_asking_user();
}
// Goes through the key method instead of the table, so the field is read in one place only.
std::string LocalNotificationParameters::LocalizedRequestAuthorizationTitle() const
{
    return ParameterLocalizationHandler::GetTranslation(RequestAuthorizationTitleLocalizationKey());
}
std::string LocalNotificationParameters::RequestAuthorizationTitleLocalizationKey() const
{
    return Text(_table->request_authorization_title());
}
std::string LocalNotificationParameters::LocalizedRequestAuthorizationQuestion() const
{
    return ParameterLocalizationHandler::GetTranslation(RequestAuthorizationQuestionLocalizationKey());
}
// Returns the key itself, which is not meant for display.
std::string LocalNotificationParameters::RequestAuthorizationQuestionLocalizationKey() const
{
    return Text(_table->request_authorization_question());
}
std::string LocalNotificationParameters::LocalizedChangeDeviceTitle() const
{
    return ParameterLocalizationHandler::GetTranslation(ChangeDeviceTitleLocalizationKey());
}
std::string LocalNotificationParameters::ChangeDeviceTitleLocalizationKey() const
{
    return Text(_table->change_device_title());
}
std::string LocalNotificationParameters::LocalizedChangeDeviceInstruction() const
{
    return ParameterLocalizationHandler::GetTranslation(ChangeDeviceInstructionLocalizationKey());
}
std::string LocalNotificationParameters::ChangeDeviceInstructionLocalizationKey() const
{
    return Text(_table->change_device_instruction());
}
// Returns a finished string, so a caller that holds on to it keeps the wording of the moment of
// the call.
std::string LocalNotificationParameters::LocalizedFullEnergyMessage() const
{
    return ParameterLocalizationHandler::GetTranslation(FullEnergyMessageLocalizationKey());
}
std::string LocalNotificationParameters::FullEnergyMessageLocalizationKey() const
{
    return Text(_table->full_energy_message());
}
std::string LocalNotificationParameters::LocalizedNotPlayedOneDayMessage() const
{
    return ParameterLocalizationHandler::GetTranslation(NotPlayedOneDayMessageLocalizationKey());
}
std::string LocalNotificationParameters::NotPlayedOneDayMessageLocalizationKey() const
{
    return Text(_table->not_played_one_day_message());
}
std::string LocalNotificationParameters::LocalizedNotPlayedTwoDaysMessage() const
{
    return ParameterLocalizationHandler::GetTranslation(NotPlayedTwoDaysMessageLocalizationKey());
}
// A field of its own, apart from the one-day message; neither stands in for the other here.
std::string LocalNotificationParameters::NotPlayedTwoDaysMessageLocalizationKey() const
{
    return Text(_table->not_played_two_days_message());
}
}
