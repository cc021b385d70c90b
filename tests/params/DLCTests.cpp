/*
 * Drives the DLC manager from configuration to update without a network, then checks the
 * configurations and the operation class alone. The scripted asset system and web answer at once,
 * so results can be read right after a call. The order matters: Configure(), Initialize(), then
 * the catalog paths must pass through internalIdTransform before CheckForUpdates() has hashes to
 * compare, and Update() needs a check that found something. Tests steer this through the fields of
 * the two scripts and a hash file on disk.
 */
#include "engine/content/AssetSystem.h"
#include "engine/core/Files.h"
#include "params/dlc/DLCConfigFactory.h"
#include "params/dlc/DLCConfigs.h"
#include "params/dlc/DLCManager.h"

#include <deque>
#include <gtest/gtest.h>
#include <map>

namespace
{
struct ScriptedAssetSystem : AssetSystem
{
    Catalogs changed;
    bool updateFails = false;

    Task<Catalogs> CheckForCatalogUpdates() override { return Task<Catalogs>::Done(changed); }
    Task<Catalogs> UpdateCatalogs() override
    {
        if (!updateFails)
            return Task<Catalogs>::Done();
        // The failure travels inside the task and isn't thrown here; the manager has to turn it
        // into the operation's error message.
        Task<Catalogs> failed;
        failed.Fail(std::make_exception_ptr(std::runtime_error("host is gone")));
        return failed;
    }
};

/// Answers at once: status and text for each attempt.
struct ScriptedWeb : IWebRequest
{
    std::deque<std::pair<int, std::string>> answers;
    int asked = 0;

    std::shared_ptr<DLCOperation<WebResponse>> ExecuteRequest(WebRequestMethod, const std::string& url) override
    {
        ++asked;
        // A test must queue one answer for each request, retries included, as front() may not be
        // called on an empty queue. The operation succeeds even for status 0 or 404, so the
        // manager has to judge the status itself.
        const auto [status, text] = answers.front();
        answers.pop_front();
        return DLCOperationFactory::CreateSuccessOperation(WebResponse{url, url, text, status, ""});
    }
};

struct DLC : testing::Test
{
    std::shared_ptr<ScriptedAssetSystem> assets = std::make_shared<ScriptedAssetSystem>();
    std::shared_ptr<ScriptedWeb> web = std::make_shared<ScriptedWeb>();
    // The two scripts must be declared above, since members are built in this order and the
    // manager takes both.
    std::shared_ptr<DLCManager> manager = std::make_shared<DLCManager>(assets, web);
    std::filesystem::path localHash = Files::DataFolder() / "catalog_2.hash";

    void StartRemote()
    {
        manager->Configure(std::make_shared<RemoteDLCConfig>("https://host.invalid/live"));
        manager->Initialize();
    }
    // The manager learns where both hashes lie from the paths it is asked to transform, first the
    // remote one, then the local one. Without this a check ends with the message about missing
    // catalog files.
    void MeetCatalog()
    {
        EXPECT_EQ(assets->internalIdTransform("DLC_PLACEHOLDER/catalog_2.hash"),
                  "https://host.invalid/live/catalog_2.hash");
        assets->internalIdTransform(localHash.string());
    }
    // The next test must not find this hash. Removing a file that isn't there is no error.
    ~DLC() override { std::filesystem::remove(localHash); }
};
}

TEST_F(DLC, LocalContentIsAlwaysUpToDate)
{
    // Failing for lack of a configuration doesn't use up the one initialization: the call after
    // Configure() works, and only the one after that is refused.
    EXPECT_EQ(manager->Initialize()->ErrorMessage(), "DLC Manager hasn't been configured yet");
    manager->Configure(std::make_shared<LocalDLCConfig>());
    manager->Initialize();
    EXPECT_EQ(int(manager->CurrentState()), 11);
    EXPECT_EQ(manager->Initialize()->ErrorMessage(), "DLC Manager can only be initialized once");
    EXPECT_EQ(manager->CheckForUpdates()->Status(), DLCOperationStatus::Success);
    EXPECT_EQ(manager->Update()->ErrorMessage(), "There are no updates available");
    EXPECT_EQ(assets->internalIdTransform("Levels/Home"), "Levels/Home");
}

TEST_F(DLC, RemoteContentIsCheckedAndUpdated)
{
    StartRemote();
    EXPECT_EQ(int(manager->CurrentState()), 3);
    EXPECT_EQ(manager->CheckForUpdates()->ErrorMessage(),
              "Missing Catalog files. Please make sure you are using the correct configuration.");
    EXPECT_EQ(int(manager->CurrentState()), 3);
    MeetCatalog();

    Files::Write(localHash, "v1");
    web->answers = {{200, "v1"}};
    EXPECT_EQ(manager->CheckForUpdates()->Result(), DLCManagerState::None);
    EXPECT_EQ(int(manager->CurrentState()), 11);

    // The first attempt fails with status 0 and is repeated; then "v2" differs from the "v1" on
    // disk.
    web->answers = {{0, ""}, {200, "v2"}};
    EXPECT_EQ(manager->CheckForUpdates()->Result(), DLCManagerState::UpdatesAvailable);
    EXPECT_EQ(int(manager->CurrentState()), 7);

    // A failed update keeps state 7, so Update() can be called again without a new check.
    assets->updateFails = true;
    EXPECT_EQ(manager->Update()->ErrorMessage(), "host is gone");
    EXPECT_EQ(int(manager->CurrentState()), 7);
    assets->updateFails = false;
    manager->Update();
    EXPECT_EQ(int(manager->CurrentState()), 11);

    // A changed catalog is enough by itself: the count of requests stays at 1 + 2 = 3, so this
    // check asks the web nothing.
    assets->changed = {"levels"};
    manager->CheckForUpdates();
    EXPECT_EQ(int(manager->CurrentState()), 7);
    EXPECT_EQ(web->asked, 3);
}

TEST_F(DLC, AHashThatNeverArrivesIsReportedAfterThreeAttempts)
{
    StartRemote();
    MeetCatalog();
    // A fourth attempt would find the queue empty.
    web->answers = {{404, ""}, {404, ""}, {404, ""}};
    const auto check = manager->CheckForUpdates();
    EXPECT_EQ(check->Status(), DLCOperationStatus::Failed);
    EXPECT_EQ(check->ErrorMessage(), "Failed to get remote file with server status:\n - Retries: 3\n - Status:  404\n"
                                     " - URL:     https://host.invalid/live/catalog_2.hash\n - Error:   \n"
                                     "Missing remote information: [RemoteHash ]");
    EXPECT_EQ(int(manager->CurrentState()), 3);
}

TEST(DLCConfiguration, AddressesAndVersions)
{
    const auto delivery = [](const char* target)
    {
        // The object is left open so that target can add fields before the brace that closes it.
        return DLCConfigFactory::CreateZimbrelCloudContentDeliveryConfiguration(
            std::string(R"({"ProjectID": "p", "BucketID": "b", "Stage": 2, "Extra": 1)") + target + "}");
    };
    const auto live = delivery(R"(, "TargetMethod": 2, "TargetSpecifier": "live")");
    EXPECT_EQ(live->Version(), "live");
    EXPECT_EQ(live->Stage(), DLCStage::Production);
    EXPECT_TRUE(
        live->FullBaseURI().ends_with("/client_api/v1/buckets/b/release_by_badge/live/entry_by_path/content/?path="));
    EXPECT_TRUE(delivery("")->FullBaseURI().ends_with("/buckets/b/entry_by_path/content/?path="));
    // Bad input ends in two ways: a target without its specifier throws, while the two calls after
    // it give no configuration at all.
    EXPECT_THROW(delivery(R"(, "TargetMethod": 1)"), MissingArgumentException);
    EXPECT_FALSE(delivery(R"(, "Platform": 1)"));
    EXPECT_FALSE(DLCConfigFactory::CreateGoogleCloudStorageConfiguration(""));

    const auto storage =
        DLCConfigFactory::CreateGoogleCloudStorageConfiguration(R"({"BucketName": "assets", "Version": "1_4_0"})");
    EXPECT_TRUE(storage->FullBaseURI().ends_with("/assets/1_4_0"));
    for (const char* wrong : {"", "ftp://host/x", "host/x"})
        EXPECT_THROW(RemoteDLCConfig{wrong}, std::invalid_argument) << wrong;
}

TEST(DLCConfiguration, EachClassWantsItsOwnKindOfParameter)
{
    EXPECT_EQ(DLCConfigFactory::CreateConfiguration<RemoteDLCConfig>(std::string("https://a.invalid"))->FullBaseURI(),
              "https://a.invalid");
    EXPECT_THROW(DLCConfigFactory::CreateConfiguration<RemoteDLCConfig>(), MissingArgumentException);
    EXPECT_THROW(DLCConfigFactory::CreateConfiguration<ZimbrelCCDDLCConfig>(GoogleCloudStorageDLCConfigInfo()),
                 std::invalid_argument);
    // std::invalid_argument is a std::logic_error too, so this check would accept either.
    EXPECT_THROW(DLCConfigFactory::CreateConfiguration<IDLCConfig>(), std::logic_error);
}

TEST(DLCOperation, ProgressOnlyGrowsAndARemovedHandlerHearsNothing)
{
    DLCOperation<int> operation;
    std::string heard;
    const int first = operation.OnCompleted([&](const auto&) { heard += "first"; });
    operation.OnCompleted([&](const auto&) { heard += "second"; });
    operation.RemoveCompleted(first);
    operation.SetProgress(0.5f);
    // Progress can't pass 1 and may not fall: after 0.5, 1.5 is out of range and 0.25 is a step
    // back. The refused calls don't keep the operation from completing.
    EXPECT_THROW(operation.SetProgress(1.5f), std::out_of_range);
    EXPECT_THROW(operation.SetProgress(0.25f), std::logic_error);
    operation.SetStatus(DLCOperationStatus::Success);
    operation.MarkOperationAsComplete();
    EXPECT_EQ(heard, "second");
}
