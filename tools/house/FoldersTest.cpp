#include <filesystem>
#include <fstream>
#include <regex>

#include <gtest/gtest.h>

namespace {

// The folders in the order of CMakeLists.txt, which is the order of what may know whom.
std::vector<std::string> Folders() {
    std::ifstream file(SOURCE_DIR "/CMakeLists.txt");
    std::vector<std::string> folders;
    const std::regex module(R"(^module\(([\w/]+))");
    std::smatch match;
    for (std::string line; std::getline(file, line);)
        if (std::regex_search(line, match, module)) folders.push_back(match[1]);
    return folders;
}

int PlaceOf(const std::string& path, const std::vector<std::string>& folders) {
    for (int i = 0; i < int(folders.size()); i++)
        if (path.starts_with(folders[size_t(i)] + "/")) return i;
    return -1;
}

}  // namespace

TEST(Folders, IncludeOnlyWhatStandsBelowThem) {
    const auto folders = Folders();
    ASSERT_GT(folders.size(), 15u);
    std::string wrong;
    for (const std::string& folder : folders) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/" + folder)) {
            const std::string extension = entry.path().extension();
            if (extension != ".h" && extension != ".cpp") continue;
            const std::string path = std::filesystem::relative(entry.path(), SOURCE_DIR);
            std::ifstream file(entry.path());
            for (std::string line; std::getline(file, line);) {
                if (!line.starts_with("#include \"")) continue;
                const std::string included = line.substr(10, line.rfind('"') - 10);
                if (PlaceOf(included, folders) > PlaceOf(path, folders))
                    wrong += path + " includes " + included + "\n";
            }
        }
    }
    EXPECT_EQ(wrong, "");
}
