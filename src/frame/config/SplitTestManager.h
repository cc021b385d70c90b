#pragma once

#include "engine/content/DataAsset.h"
#include "engine/scene/Component.h"
#include "frame/IManager.h"

#include <map>

class SplitTestData : public DataAsset
{
public:
    struct SplitTestInfo
    {
        std::string splitTestIdentifier;
        int splitTestControlValue = 0;
        int splitTestShardValue = 0;
        int splitTestShardPercentage = 0; // of all devices, that get the shard's value

        DESCRIBE(SplitTestInfo, (),
                 (splitTestIdentifier, splitTestControlValue, splitTestShardValue, splitTestShardPercentage))
    };

    std::vector<SplitTestInfo> splitTests;

    DESCRIBE(SplitTestData, (DataAsset), (splitTests))
};

/// Puts this device, once and for good, into the test group or the control group of each split test.
class SplitTestManager : public Component, public IManager
{
public:
    Ref<SplitTestData> splitTestData;
    std::string splitTestFile = "splitTests.json";

    void Initialize() override { LoadSplitTests(); }
    /// Throws for a test that isn't configured.
    int SplitTestValue(const std::string& splitTestIdentifier) const { return splitTestValues.at(splitTestIdentifier); }
    /// The next start draws anew.
    void ClearSplitTestData();

    DESCRIBE(SplitTestManager, (Component), (splitTestData, splitTestFile))

private:
    void LoadSplitTests();

    std::map<std::string, int> splitTestValues;
};
