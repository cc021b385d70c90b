/*
 * Checks how templates are filled with values, how a key becomes a translation and how labels
 * follow the language; a second group compares the German tables in the content with their English
 * keys. In the first group Speak registers a small German table, creates the localization manager
 * and selects the locale. Both groups call Engine::Reset when a test ends, one from TearDown and
 * the other from its destructor.
 */
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "quests/tutorial/CharacterInfo.h"
#include "ui/binding/StringExtensions.h"
#include "ui/binding/ZimbrelLocalizationManager.h"
#include "ui/binding/texts/TextFormat.h"
#include "ui/binding/texts/TextTables.h"

#include <gtest/gtest.h>

namespace
{
class TextTest : public testing::Test
{
protected:
    void TearDown() override { Engine::Reset(); }

    // A code that no supported locale has leaves the active locale as it was.
    static void Choose(ILocalizationManager& manager, const std::string& code)
    {
        for (const auto& locale : manager.GetSupportedLocales())
            if (locale->Code() == code)
                manager.SetActiveLocale(locale);
    }
    // The table goes into the content before the manager is created and initialized, and German is
    // chosen after one frame.
    static std::shared_ptr<ZimbrelLocalizationManager> Speak(std::map<std::string, std::string> german)
    {
        auto table = std::make_unique<TextTable>();
        table->texts = std::move(german);
        Content::Add("Texts/de/Windows", std::move(table));
        auto manager = ZimbrelLocalizationManager::Create();
        manager->Initialize();
        Engine::Step(0.1f);
        Choose(*manager, "de");
        return manager;
    }
};
}

TEST_F(TextTest, ValuesFillATemplate)
{
    // 2.5 without decimals gives 3 and 3.25 with one gives 3.3, so halves round away from zero. A
    // # drops a zero, which leaves nothing before the colon, while 00 pads 7 to 07.
    struct
    {
        const char* text;
        std::vector<Value> values;
        const char* filled;
    } const cases[] = {{"{0} {0:item|items}", {1}, "1 item"},
                       {"{0} {0:item|items}", {0}, "0 items"},
                       {"{0:customer|customers}", {2}, "customers"},
                       {"{0:#}:{1:00}", {0, 7}, ":07"},
                       {"{0:0}", {2.5f}, "3"},
                       {"{0:0.0} {0:0,0#} {1:0,##} {1:0.0#}", {3.25, 10}, "3.3 3,25 10 10.0"},
                       {"{{{0}}}", {"a"}, "{a}"}};
    for (const auto& [text, values, filled] : cases)
        EXPECT_EQ(TextFormat::Fill(text, values), filled);
    EXPECT_EQ(TextFormat::Fill("{0:item|items}", {1}, TextFormat::Plurals::Keep), "item|items");
    // With one value given, {1} is out of range. A broken template gives no result rather than a
    // half-filled text.
    for (const char* broken : {"{0", "{1}", "{x}", "}"})
        EXPECT_EQ(TextFormat::Fill(broken, {1}), std::nullopt) << broken;
}

TEST_F(TextTest, TheKeyIsTheTextUntilThereIsATranslation)
{
    EXPECT_EQ(StringExtensions::GetLocalizedString(" Yes "), " Yes ");
    const auto manager = Speak({{"Yes", "Ja"},
                                {"Yes\t", "Tab"},
                                {"Juggle {0} {0:item|items}.", "Mach {0} {0:Ding|Dinge}."},
                                {"Broken {0}", "Kaputt {7}"}});
    EXPECT_EQ(StringExtensions::GetLocalizedString("  Yes\n"), "Ja");
    // The exact key goes before the trimmed one, which would have found "Ja".
    EXPECT_EQ(StringExtensions::GetLocalizedString("Yes\t"), "Tab");
    EXPECT_EQ(StringExtensions::GetLocalizedString("{name}"), "{name}");
    EXPECT_EQ(StringExtensions::GetLocalizedString("Juggle {0} {0:item|items}.", 2), "Mach 2 Dinge.");
    // The translation wants a value 7 that isn't there, so the key itself is filled instead.
    EXPECT_EQ(StringExtensions::GetLocalizedString("Broken {0}", 3), "Broken 3");
    Choose(*manager, "en");
    EXPECT_EQ(StringExtensions::GetLocalizedString("Yes"), "Yes");
}

TEST_F(TextTest, LabelsOnTheScreenFollowTheLanguage)
{
    SceneObject& label = Instantiate(
        TemplateReader::Read("Tests/Label", "Label",
                             Json::parse(R"({ "components": [ { "Label": { "text": "Yes" } }, "Localize_Text" ] })")));
    const Label& shown = *label.Find<Label>();
    // Until a manager exists the label is empty and doesn't show its key.
    EXPECT_EQ(shown.text, "");
    const auto manager = Speak({{"Yes", "Ja"}});
    EXPECT_EQ(shown.text, "Ja");
    Choose(*manager, "en");
    EXPECT_EQ(shown.text, "Yes");
}

namespace
{
class Translations : public testing::Test
{
protected:
    Translations()
    {
        english.Select("en");
        german.Select("de");
        // Insert keeps the first entry, so a key found in two tables has the translation of the
        // earlier one.
        for (const TextTable* table : Content::AllAssets<TextTable>("Texts/de"))
            texts.insert(table->texts.begin(), table->texts.end());
    }
    ~Translations() override { Engine::Reset(); }

    TextTables english, german;
    std::map<std::string, std::string> texts;
};
}

TEST_F(Translations, CallEverybodyByOneName)
{
    for (const CharacterInfo* character : Content::AllAssets<CharacterInfo>("Story/Characters"))
        for (const auto& [text, translation] : texts)
            if (text.find(character->characterName) != std::string::npos)
                EXPECT_THAT(translation, testing::HasSubstr(german.Find(character->characterName)));
}

TEST_F(Translations, TellOneFromMany)
{
    // A bar in the English text separates forms for one and many. The German needs its own bar or
    // a "-mal", which reads the same for both.
    for (const auto& [text, translation] : texts)
        if (english.Find(text).find('|') != std::string::npos)
            EXPECT_THAT(translation, testing::ContainsRegex("[|]|-mal")) << text;
}
