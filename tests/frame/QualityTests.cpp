/*
 * Checks how the quality settings follow the device and what they change: the pace of frames, the
 * number of particles and the mist over the town. Most tests build a QualitySettingsManager from a
 * small template, hand it an invented device through ChooseFor and read the level it chose. The
 * last one starts a kept town twice and counts pictures.
 */
#include "Logged.h"
#include "app/KeptTown.h"
#include "engine/Engine.h"
#include "engine/content/TemplateReader.h"
#include "engine/platform/FramePace.h"
#include "engine/scene/SceneSearch.h"
#include "engine/view/Picture.h"
#include "engine/view/QualityLevels.h"
#include "frame/quality/QualitySettingsManager.h"

#include <unistd.h>

using namespace std::chrono_literals;

namespace
{
class Quality : public testing::Test
{
protected:
    ~Quality() override { Engine::Reset(); }

    // The fields are put in ahead of the last one, so they have to end with a comma or the text is
    // no valid JSON.
    static QualitySettingsManager& Start(const std::string& fields = {})
    {
        const Json json = Json::parse(R"({ "components": [ { "QualitySettingsManager": {)" + fields +
                                      R"("androidQualitySettings": "@Config/Quality" } } ] })");
        return *Instantiate(TemplateReader::Read("Tests/Quality", "Quality", json)).Find<QualitySettingsManager>();
    }
};
}

TEST_F(Quality, ACapHoldsFramesBackOnceTheGameHasLoaded)
{
    // Without a cap the shortest frame is 0, a 60th of a second or, with false as the second
    // argument, a 15th. A cap of 25 frames gives 1000 / 25 = 40 ms.
    EXPECT_EQ(FramePace::ShortestFrame(true), 0us);
    EXPECT_EQ(FramePace::ShortestFrame(false), 16'666us);
    EXPECT_EQ(FramePace::ShortestFrame(true, false), 66'666us) << "the player is elsewhere";
    const Logged logged(LogLevel::Info);
    Start(R"("ForceMaxFrameRate": true, "MaxFrameRate": 25,)");
    EXPECT_TRUE(logged.Has("Forcing Frame Rate to 25 fps"));
    EXPECT_EQ(FramePace::ShortestFrame(true), 40ms);
    // While loading has high priority, no frame is held back, not even with the player elsewhere.
    FramePace::loadingPriority = FramePace::LoadingPriority::High;
    EXPECT_EQ(FramePace::ShortestFrame(true, false), 0us);
}

TEST_F(Quality, AWeakDeviceGetsFewerParticles)
{
    QualitySettingsManager& manager = Start();
    SystemInfo device;
    device.memoryMb = 1024;
    manager.ChooseFor(device);
    EXPECT_EQ(QualityLevels::CurrentName(), "Low_Android");
    // Half of 12 is 6, but a single particle stays one, so that a small effect does not vanish.
    EXPECT_EQ(QualityLevels::Current().Particles(12), 6);
    EXPECT_EQ(QualityLevels::Current().Particles(1), 1);
    device.memoryMb = 8000;
    manager.ChooseFor(device);
    EXPECT_EQ(QualityLevels::Current().Particles(12), 12);
}

TEST_F(Quality, TheDevicesMemoryIsToldInItsUnit)
{
    const std::string told = Start().GetDeviceInfo(false, false), label = "Memory (MB): ";
    // Works the memory out from pages and their size, independently of the manager. One hundredth
    // is allowed for rounding, while a wrong unit would be off by about a thousand times.
    const double megabytes = double(sysconf(_SC_PHYS_PAGES)) * double(sysconf(_SC_PAGESIZE)) / 1024 / 1024;
    EXPECT_NEAR(std::stod(told.substr(told.find(label) + label.size())), megabytes, megabytes / 100);
}

TEST_F(Quality, ModelsOfTheOtherPlatformAreToldByFamilyAndNumbers)
{
    iOSQualitySettingsData rules;
    rules.QualitySettingsRecords = {{"", "iPhone12,1", iOSQualitySettings::High_iOS},
                                    {"", "iPad7,3", iOSQualitySettings::Medium_iOS},
                                    {"", "iPhone8,1", iOSQualitySettings::Low_iOS}};
    QualitySettingsManager& manager = Start();
    manager.iOSQualitySettings = &rules;
    const struct
    {
        const char* model;
        int rule, quality;
    } cases[] = {
        {"iPhone13,2", 0, 30}, {"iPhone9,1", 2, 10}, {"iPad13,4", 1, 20}, {"iPad13,1", 2, -1}, {"iPod9,1", -1, -1}};
    // The family has to be the same and each number is compared by itself. iPhone9,1 is below 12,1
    // but above 8,1, so the last rule takes it. iPad13,1 has the higher first number than iPad7,3
    // but the lower second one, so it gets no quality.
    for (const auto& [model, rule, quality] : cases)
    {
        SystemInfo device;
        device.platform = RuntimePlatform::iOS;
        device.deviceModel = model;
        // Cleared for each model, as otherwise one that no rule fits could show the result of the
        // model before.
        manager.CurrentQualityIndex = manager.CurrentPlatformQualityIndex = -1;
        manager.ChooseFor(device);
        EXPECT_EQ(std::pair(manager.CurrentQualityIndex, manager.CurrentPlatformQualityIndex), std::pair(rule, quality))
            << model;
    }
}

TEST_F(KeptTown, NoMistDriftsOverThePlainestOne)
{
    const auto wispsAt = [this](const char* quality)
    {
        // The earlier game has to be gone before another starts on the same folder; both runs then
        // begin with the same town.
        game.reset();
        game.emplace(Launch{.dataFolder = folder});
        Renderer::Close();
        QualitySettingsManager::Main->SetQualitySetting(quality);
        // Gives the wisps two seconds to appear. They are counted by their sprite, whichever
        // object holds them.
        game->Wait(2);
        return std::ranges::count(Scene::FindAll<Picture>(), Sprite{"Wisp"}, &Picture::sprite);
    };
    Found();
    EXPECT_GT(wispsAt("High_Android"), 0);
    EXPECT_EQ(wispsAt("BELOW_MIN_SPEC"), 0);
}
