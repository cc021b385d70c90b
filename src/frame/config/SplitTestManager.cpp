/*
 * Gives each configured test a group and keeps the groups in a file, so that they hold across
 * starts. Loading takes the stored groups, draws for tests that have none, and derives from them
 * the values that SplitTestValue looks up. The file holds groups only; the values come from the
 * configuration at every start.
 */
#include "frame/config/SplitTestManager.h"

#include "engine/core/Files.h"
#include "engine/core/Random.h"
#include "engine/core/Types.h"

namespace
{
struct SplitTestSaveState
{
    std::vector<std::string> splitTestIdentifiers;
    std::vector<bool> splitTestToggles; // beside them: in the test group

    DESCRIBE(SplitTestSaveState, (), (splitTestIdentifiers, splitTestToggles))
};
}

REGISTER_TYPE(SplitTestSaveState)
REGISTER_TYPE(SplitTestData::SplitTestInfo)
REGISTER_TYPE(SplitTestData)
REGISTER_TYPE(SplitTestManager)

namespace
{
/// A damaged file counts as none.
std::map<std::string, bool> GroupsIn(const std::string& text)
{
    std::map<std::string, bool> groups;
    try
    {
        const auto saved = FromJson<SplitTestSaveState>(JsonReader::Parse(text));
        // Index i pairs an identifier with its toggle, so lists of different lengths can't be
        // matched and count as no groups.
        if (saved.splitTestIdentifiers.size() == saved.splitTestToggles.size())
            for (std::size_t i = 0; i < saved.splitTestToggles.size(); ++i)
                groups[saved.splitTestIdentifiers[i]] = saved.splitTestToggles[i];
    }
    catch (const JsonError& damage)
    {
        Log::Info("The split tests are drawn anew: {}", damage.what());
    }
    return groups;
}
}

void SplitTestManager::LoadSplitTests()
{
    const Files::Path file = Files::DataFolder() / splitTestFile;
    const std::optional<std::string> stored = Files::Read(file);
    std::map<std::string, bool> splitTestEnabled;
    if (stored)
        splitTestEnabled = GroupsIn(*stored);

    SplitTestSaveState state;
    for (const SplitTestData::SplitTestInfo& test : splitTestData->splitTests)
    {
        const std::string& id = test.splitTestIdentifier;
        // A stored group wins: a changed percentage affects only devices that have yet to draw.
        if (!splitTestEnabled.contains(id))
            splitTestEnabled[id] = Random::Range(0, 100) < test.splitTestShardPercentage;
        splitTestValues[id] = splitTestEnabled[id] ? test.splitTestShardValue : test.splitTestControlValue;
        // Built from the configured tests alone, so the group of a removed test drops out of the
        // file.
        state.splitTestIdentifiers.push_back(id);
        state.splitTestToggles.push_back(splitTestEnabled[id]);
    }
    // Without a file, it writes only if there are tests; with one, only if the text differs.
    if (const std::string text = ToJson(state).dump(); stored ? text != *stored : !splitTestValues.empty())
        Files::Write(file, text);
}

void SplitTestManager::ClearSplitTestData()
{
    // Values already loaded stay in force until then. A missing file is no error here.
    std::filesystem::remove(Files::DataFolder() / splitTestFile);
}
