#include "Logged.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Speaker.h"
#include "engine/content/Content.h"

#include <cstdlib>
#include <gtest/gtest.h>

/// On a sound card that is only pretended.
TEST(Speaker, PlaysEverySoundFile)
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const Logged logged;
    Speaker::Open();
    int last = 0;
    for (const std::string& file : Content::ListFiles("Sounds"))
    {
        SCOPED_TRACE(file);
        const AudioClip clip{std::filesystem::path(file).stem().string()};
        EXPECT_GT(clip.Seconds(), 0);
        const int playing = Speaker::Play(clip.name, 0.5f, false);
        EXPECT_GT(playing, last);
        last = playing;
    }
    EXPECT_GT(last, 32) << "more sounds than there were channels at first";
    Speaker::Stop(last);
    Speaker::Close();
    EXPECT_EQ(logged.Text(), "");
    EXPECT_EQ(Speaker::Play("Collect", 1, false), 0) << "a closed speaker is silent";
}
