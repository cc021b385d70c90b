#pragma once

#include "Logged.h"
#include "app/KeptTown.h"
#include "app/WaitUntil.h"
#include "backend/BackendServer.h"
#include "backend/services/SdkNames.h"
#include "engine/content/Content.h"
#include "frame/config/GameConfig.h"
#include "reports/crashes/CrashReportFiles.h"

/// A town whose configuration a test may change, with a backend to log in at if it wants one.
class ReportingTown : public KeptTown
{
protected:
    ~ReportingTown() override
    {
        game.reset();
        MorvoConfigs::Change([](MorvoConfigs& configs) { configs = {}; });
    }

    /// The game stands before its terms, or goes on into the town if they were accepted.
    void Start(const std::function<void(GameConfig&)>& configure = {})
    {
        game.reset();
        if (backend)
            MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.serviceURL = backend->Url(); });
        auto& config = Content::Asset<GameConfig>("Config/Players");
        if (backend)
            config.QSModuleVersion = "12";
        if (configure)
            configure(config);
        game.emplace(Launch{.dataFolder = folder});
        Renderer::Close();
        game->Wait(1);
    }

    /// Those whose message has this in it, the oldest first.
    std::vector<Json> CrashReports(std::string_view part = {}) const
    {
        std::map<Files::Path, Json> byName;
        for (const auto& file : std::filesystem::directory_iterator(folder / "CrashReports"))
            if (file.path().extension() == ".json")
                byName[file.path()] = Json::parse(*Files::Read(file.path()));
        std::vector<Json> reports;
        for (auto& [name, report] : byName)
            if (report["errors"][0]["message"].get<std::string>().find(part) != std::string::npos)
                reports.push_back(report);
        return reports;
    }

    std::optional<BackendServer> backend;
};
