#include <fstream>

TEST(Storeys, NoRoomIncludesWhatStandsAboveIt)
{
    const std::map<std::string, int> storeys{{"engine", 0},      {"backend", 1},  {"params", 1}, {"frame", 1},
                                             {"ui", 1},          {"world", 2},    {"items", 2},  {"hud", 2},
                                             {"kitchen", 2},     {"quests", 2},   {"store", 2},  {"reports", 2},
                                             {"progression", 2}, {"devtools", 2}, {"app", 3}};
    const std::string include = "#include \"";
    for (const auto& file : std::filesystem::recursive_directory_iterator("src"))
    {
        const std::filesystem::path path = file.path().lexically_relative("src");
        if (!file.is_regular_file() || !path.has_parent_path())
            continue;
        std::ifstream text(file.path());
        for (std::string line; std::getline(text, line);)
            if (line.starts_with(include) && line.find('/') != line.npos)
            {
                const std::string room = line.substr(include.size(), line.find('/') - include.size());
                EXPECT_LE(storeys.at(room), storeys.at(*path.begin())) << path << ": " << line;
            }
    }
}
