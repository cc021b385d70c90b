/*
 * Checks helpers of the frame around the game: names of servers, cleaning of typed numbers, choice
 * of quality rules, the list of licences and what a save keeps. Most tests call one function with
 * a table of inputs and expected results. The licence test reads the list of packages from disk,
 * and the last test builds an object from a template, saves, restarts and builds it again.
 */
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/ui/Button.h"
#include "frame/SaveTest.h"
#include "frame/config/BuildTexts.h"
#include "frame/config/GameConfig.h"
#include "frame/quality/DeviceQuality.h"
#include "frame/save/PersistedHideable.h"
#include "frame/util/Utilities.h"

using namespace SaveTests;

TEST(GameConfig, ServersAreNamedAfterTheBuild)
{
    GameConfig config;
    config.MorvoAppId = "abc";
    config.MorvoUseProductionServer = true;
    // The name is the app id, the version with dashes and an ending for the kind of server. A
    // custom version takes the place of id and version together, and the ending is still added.
    EXPECT_EQ(config.MorvoServerVersion(), "abc1-0-0.prod");
    config.MorvoCustomServerVersion = "qa";
    config.MorvoUseProductionServer = false;
    EXPECT_EQ(config.MorvoServerVersion(), "qa.test");
}

TEST(Utilities, ClockwiseAngles)
{
    // Measures from the direction of (1, 0) around the origin, with y pointing up. So (0, -1) is a
    // quarter turn clockwise, and (0, 1) is three quarters. The starting direction itself gives 0
    // and not 360.
    const auto angle = [](glm::vec2 c) { return TV::Utilities::ClockwiseAngleOf3Points({1, 0}, {0, 0}, c); };
    EXPECT_FLOAT_EQ(angle({0, 1}), 270);
    EXPECT_FLOAT_EQ(angle({0, -1}), 90);
    EXPECT_FLOAT_EQ(angle({-1, 0}), 180);
    EXPECT_FLOAT_EQ(angle({1, 0}), 0);
}

TEST(Utilities, TypedNumbers)
{
    struct
    {
        // The two columns differ on purpose in some rows: a lone minus is kept for a real number
        // and becomes 0 for a whole one, while 12abc becomes 0 for a real number and stays as
        // typed for a whole one.
        const char *typed, *real, *whole;
    } const cases[] = {{"", "", ""},    {"-12", "-12", "-12"},   {"1.5", "1.5", "1.5"}, {"1.2.3", "0", "1.2.3"},
                       {"-", "-", "0"}, {"12abc", "0", "12abc"}, {"abc", "0", "0"},     {"1-2", "0", "1-2"}};
    for (const auto& [typed, real, whole] : cases)
    {
        EXPECT_EQ(TV::Utilities::CleanStringForFloat(typed), real) << typed;
        EXPECT_EQ(TV::Utilities::CleanStringForInt(typed), whole) << typed;
    }
    // Halves go to the even neighbour: 12.5 becomes 12 and 37.5 becomes 38, just as 1.5 and 2.5
    // both become 2.
    EXPECT_EQ(TV::Utilities::ToPercent(0.125f), 12);
    EXPECT_EQ(TV::Utilities::ToPercent(0.375f), 38);
    EXPECT_EQ(TV::Utilities::ToPercent(0.015f), 2);
    EXPECT_EQ(TV::Utilities::ToPercent(0.025f), 2);
}

TEST(DeviceQuality, TheFirstFittingRuleDecides)
{
    AndroidQualitySettingsData rules;
    // Returns a reference into the list, so a record is filled before the next one is added, which
    // might move it.
    const auto add = [&](RuleTypes type) -> AndroidQualitySettingsRecords&
    {
        rules.QualitySettingsRecords.emplace_back().RuleType = type;
        return rules.QualitySettingsRecords.back();
    };
    add(RuleTypes::SystemMemory).SystemMemory = 3072;
    add(RuleTypes::MinGPUDevice).GPUVersion = "Adreno 530";
    auto& mali = add(RuleTypes::MinGPUDevice);
    mali.GPUSeries = AndroidGPUSeries::MaliG;
    mali.GPUVersion = "Mali-G76";

    // Gives the index of the rule that fits, counted in the order of adding, or nothing if none
    // does.
    const auto rule = [&](int memory, const char* graphics)
    {
        SystemInfo device;
        device.memoryMb = memory;
        device.graphicsName = graphics;
        return rules.FindRule(device);
    };
    // The memory is a lower limit with a little slack: 3071 still fits the rule for 3072, and 2048
    // does not. The devices below have 2048 so that the first rule lets them pass on to those
    // about graphics.
    EXPECT_EQ(rule(3071, ""), 0u);
    EXPECT_EQ(rule(2048, "Adreno (TM) 540"), 1u);
    // An Adreno has to be above the number in the rule, so 530 itself does not fit; a Mali-G76
    // does fit the rule that names it.
    EXPECT_EQ(rule(2048, "Adreno (TM) 530"), std::nullopt);
    EXPECT_EQ(rule(2048, "Mali-G76 MP10"), 2u);
    EXPECT_EQ(rule(2048, "Mali-G72"), std::nullopt);
}

TEST(Licences, NameEveryLibraryThatTheGameIsBuiltWith)
{
    // What a package is called there; the last ones are only for tests and the build.
    const std::map<std::string, std::string> names{{"libasound2-dev", "ALSA"},
                                                   {"libsdl2-dev", "SDL2"},
                                                   {"libsdl2-mixer-dev", "SDL2_mixer"},
                                                   {"libpango1.0-dev", "Pango"},
                                                   {"libcairo2-dev", "Cairo"},
                                                   {"libpixman-1-dev", "pixman"},
                                                   {"libboost1.81-dev", "Boost"},
                                                   {"nlohmann-json3-dev", "JSON for Modern C++"},
                                                   {"libjavascriptcoregtk-4.1-dev", "JavaScriptCore"},
                                                   {"libsqlite3-dev", "SQLite"},
                                                   {"libcurl4-openssl-dev", "curl"},
                                                   {"libssl-dev", "OpenSSL"},
                                                   {"libflatbuffers-dev", "FlatBuffers"},
                                                   {"libbrotli-dev", "Brotli"},
                                                   {"zlib1g-dev", "zlib"},
                                                   {"libexpat1-dev", "Expat"},
                                                   {"libfmt-dev", "{fmt}"},
                                                   {"libglm-dev", "GLM"},
                                                   {"libclang-rt-16-dev", ""},
                                                   {"libgtest-dev", ""},
                                                   {"libgmock-dev", ""}};
    const std::string licences = LicensesUtil::BundleLicenses();
    // The list lies beside the content folder. A missing file cannot be passed over, as the result
    // is used without a check.
    std::istringstream packages(*Files::Read(Content::Folder().parent_path() / "packages.txt"));
    for (std::string package; std::getline(packages, package);)
        if (package.ends_with("-dev"))
        {
            // Has to stop the test, since names.at would throw for a package that is not in the
            // map. Whoever adds a -dev package has to add it here as well, even one that is just
            // for tests.
            ASSERT_TRUE(names.contains(package)) << "What is the licence of " << package << "?";
            EXPECT_THAT(licences, testing::HasSubstr(names.at(package)));
        }
}

TEST_F(SaveTest, WhatIsHiddenAtFirstStaysShownOnceItWasShown)
{
    const Json button = Json::parse(R"({
      "components": ["ObjectUniqueName", "Button", { "UIDisabledOverlay": { "lockIcon": "@./Lock" } },
                     { "PersistedHideable": { "objectToHide": "@./Stalls" } }],
      "children": { "Lock": {}, "Stalls": {} } })");
    // Builds the same template under the same name each time, so the object made after the restart
    // can be matched with the one that was saved.
    const auto make = [&]() -> PersistedHideable&
    { return *Instantiate(TemplateReader::Read("Tests/Market", "Market", button)).Find<PersistedHideable>(); };
    // Waits a few frames first, so that the components have acted on the change. The stalls, the
    // button and the lock have to agree: the lock shows exactly while the stalls are hidden and
    // the button is off.
    const auto expectShown = [](const PersistedHideable& hideable, bool isShown)
    {
        Frames(0.1f);
        EXPECT_EQ(hideable.objectToHide->IsActive(), isShown);
        EXPECT_EQ(hideable.Find<Button>()->interactable, isShown);
        EXPECT_EQ(hideable.Object().FindChild("Lock")->IsActive(), !isShown);
    };
    PersistedHideable& market = make();
    expectShown(market, false);
    market.Show();
    expectShown(market, true);
    // Show changes the running game; the save has to be written before Restart for the change to
    // be there afterwards. The old object is not used again, a new one is made.
    save->DoSave();
    Restart();
    expectShown(make(), true);
}
