// Whatever the player reads is there in each language.
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/core/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialStep.h"
#include "ui/binding/Localize_Text.h"
#include "ui/binding/texts/TextTables.h"

#include <boost/algorithm/string/replace.hpp>
#include <nlohmann/json.hpp>

namespace
{
/// All texts that must be translated, by their English.
class Texts : public testing::Test
{
protected:
    ~Texts() override { Engine::Reset(); }

    void AddTextsOfTemplate(const SceneObject& root)
    {
        // A label without a key of its own is looked up by the text it shows, so that text is the
        // key. Empty ones are taken out again in the test.
        for (const Localize_Text* text : root.FindAllBelow<Localize_Text>())
            texts.insert(text->_localizationKey.empty() ? text->_text->text : text->_localizationKey);
        for (const TutorialCondition* condition : root.FindAllBelow<TutorialCondition>())
            texts.insert(condition->customDescription);
        for (const TutorialStep* step : root.FindAllBelow<TutorialStep>())
            texts.insert(step->overrideText.begin(), step->overrideText.end());
    }

    /// Those that a source translates or asks the player, each in one piece: Localized("Claim").
    void AddLiterals(const std::string& source)
    {
        // A plain search in the source, not a parser: a mark counts just as it is spelled here,
        // blank included.
        for (const std::string mark :
             {"GetLocalizedString(", "Localized(", "QuestionWindow(", "AlertWindow(", "_Text =", "_Title ="})
            for (std::size_t at = 0; (at = source.find(mark, at)) != source.npos;)
            {
                // For QuestionWindow("A" "B", "C") the inner loop joins the neighbouring literals
                // to AB, and the comma leads on to C. The first argument that isn't a literal ends
                // the walk; it adds an empty text, which the test erases later.
                at += mark.size();
                do
                {
                    std::string text;
                    while (source[at = source.find_first_not_of(" \n", at)] == '"')
                    {
                        const std::size_t end = source.find('"', at + 1);
                        text += source.substr(at + 1, end - at - 1);
                        at = end + 1;
                    }
                    // The source has a backslash and an n where the running game, and so the key
                    // in the tables, has a line break.
                    texts.insert(boost::replace_all_copy(text, "\\n", "\n"));
                } while (source[at++] == ',');
            }
    }

    /// The fields that a source translates: Localized(guest.greeting) wants each "greeting" in the content translated.
    void AddFields(const std::string& source)
    {
        // The same calls as for the literals, but here the argument is an expression.
        for (const std::string mark : {"GetLocalizedString(", "Localized("})
            for (std::size_t at = 0; (at = source.find(mark, at)) != source.npos;)
            {
                at = source.find_first_not_of(" \n", at + mark.size());
                std::size_t end = at;
                while (std::isalnum(static_cast<unsigned char>(source[end])) || std::strchr("_.->", source[end]))
                    ++end;
                const std::string argument = source.substr(at, end - at);
                // For guest.greeting or guest->greeting this leaves "greeting". Without a dot or
                // arrow find_last_of gives npos, and adding 1 wraps it to 0, so the whole name
                // stays.
                fields.insert(argument.substr(argument.find_last_of(".>") + 1));
            }
    }

    void AddTextsOfFields(const std::string& path)
    {
        // Flattened, the file is a list of paths with plain values, such as /Guest/greetings/0, so
        // nesting needs no recursion.
        const Json file = Content::ReadJsonFile(path + ".json").flatten();
        for (const auto& [place, value] : file.items())
        {
            // The entries of a list go by the name of their field: /Guest/greetings/0 is cut to
            // /Guest/greetings, and its last part is looked up.
            std::string field = place;
            while (std::isdigit(static_cast<unsigned char>(field.back()))) // in a list
                field.resize(field.rfind('/'));
            const std::string text = value.is_string() ? value.get<std::string>() : "";
            if (fields.contains(field.substr(field.rfind('/') + 1)) && HasWords(text))
                texts.insert(text);
        }
    }

    std::set<std::string> texts, fields;

private:
    /// No reference or colour, and more than placeholders and pictures.
    static bool HasWords(const std::string& text)
    {
        // Letters count outside of tags and braces: "<b>{0}</b>" has none and "x{0}" has one, so
        // neither is taken as words, while "OK" with two is.
        int letters = 0, depth = 0;
        for (const char c : text)
        {
            // The depth changes before the letter is judged, so the opening sign already shuts out
            // what follows it.
            depth += (c == '<' || c == '{') - (c == '>' || c == '}');
            letters += depth == 0 && std::isalpha(static_cast<unsigned char>(c));
        }
        return letters > 1 && !text.starts_with('@') && !text.starts_with('#');
    }
};
}

TEST_F(Texts, AreTranslated)
{
    // The sources come first: AddTextsOfFields below compares with the field names collected here.
    // The developer tools are left out, so their texts need no translation.
    for (const auto& file : std::filesystem::recursive_directory_iterator(Content::Folder().parent_path() / "src"))
        if (file.is_regular_file() && file.path().string().find("/devtools/") == std::string::npos)
        {
            const std::string source = Files::Read(file).value_or("");
            AddLiterals(source);
            AddFields(source);
        }
    fields.erase("text"); // a label's may be a stand-in: Localize_Text says which are not
    for (const char* folder : {"Collection", "Competitions", "Draws", "Events", "Items", "Levels", "MenuPrefabs",
                               "Pets", "Quests", "Scenes", "Store", "Story", "UI", "World"})
        for (const std::string& path : Content::List(folder))
        {
            AddTextsOfFields(path);
            // Content that is no template of an object gives null; its fields were searched
            // already.
            if (const SceneObject* root = Content::FindTemplate(path))
                AddTextsOfTemplate(*root);
        }
    // The tables are searched by table and column instead, since fields such as "name" needn't
    // appear in a call that translates.
    const Json tables = Content::ReadJsonFile("Tables/Parameter.json");
    for (const auto& [table, rows] : tables.items())
        for (const Json& row : rows)
            for (const auto& [column, text] : row.items())
                if (text.is_string() && (table == "local_notification_parameters" ||
                                         column == "signature_dish_effect" || column.ends_with("name")))
                    texts.insert(text);
    // Comes from labels without text, steps without a description and calls without a literal.
    texts.erase("");
    texts.erase("Gorm's truck"); // a film's note for designers

    const auto& languages = Content::Asset<TextLanguages>("Texts/Languages").languages;
    for (std::size_t i = 1; i < languages.size(); ++i) // the first one is that of the keys
    {
        // Gathered over the language's tables together, so a key that stands in two of them is
        // found as well as one missing from them all. Translations that no text asks for are not
        // reported.
        std::set<std::string> known;
        for (const TextTable* table : Content::AllAssets<TextTable>("Texts/" + languages[i].code))
            for (const auto& [key, translation] : table->texts)
                EXPECT_TRUE(known.insert(key).second) << languages[i].name << " has two texts for " << key;
        for (const std::string& text : texts)
            EXPECT_TRUE(known.contains(text)) << languages[i].name << " lacks: " << text;
    }
}
