/*
 * Reads the source tree as text and enforces rules of the house that a compiler doesn't check:
 * which folder may include which, that readmes name existing files, that services get their needs
 * through constructors, and that class names are unique. The searches go line by line with regular
 * expressions, so they rely on how the code is laid out, such as definitions starting in the first
 * column. Where a broken search would find nothing and pass, a minimum count guards against it.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include <gtest/gtest.h>

#include "engine/base/TestPaths.h"

namespace {

// The folders in the order of CMakeLists.txt, which is the order of what may know whom.
std::vector<std::string> Folders() {
    std::ifstream file(SourceDir() / "CMakeLists.txt");
    std::vector<std::string> folders;
    // Only a call at the start of a line counts: "module(engine/base" gives "engine/base". If the
    // file can't be read the list is empty, which the test's minimum of folders catches.
    const std::regex module(R"(^module\(([\w/]+))");
    std::smatch match;
    for (std::string line; std::getline(file, line);)
        if (std::regex_search(line, match, module)) folders.push_back(match[1]);
    return folders;
}

int PlaceOf(const std::string& path, const std::vector<std::string>& folders) {
    // The slash keeps "engine/ui" from claiming a file in "engine/uikit". The first match in the
    // list wins, and -1 means that the path belongs to no module.
    for (int i = 0; i < int(folders.size()); i++)
        if (path.starts_with(folders[size_t(i)] + "/")) return i;
    return -1;
}

bool IsTest(const std::string& path) { return path.ends_with("Test.cpp") || path.ends_with("Bench.cpp"); }

// Skills don't know the course of a battle, so that they also run in the lobby's.
bool IsSkillCode(const std::string& path, const std::vector<std::string>& folders) {
    const int place = PlaceOf(path, folders);
    // The names end in a slash because PlaceOf looks for a folder followed by one; without it they
    // would not be found. Whatever the list has between these two counts as skill code as well.
    return place >= PlaceOf("game/battle/upkeep/", folders) && place <= PlaceOf("game/battle/heroes/", folders) &&
           !IsTest(path);
}

}  // namespace

TEST(Folders, IncludeOnlyWhatStandsBelowThem) {
    const auto folders = Folders();
    ASSERT_GT(folders.size(), 15u);
    std::string wrong;
    for (const std::string& folder : folders) {
        if (!std::filesystem::exists(SourceDir() / folder)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(SourceDir() / folder)) {
            const std::string extension = entry.path().extension();
            if (extension != ".h" && extension != ".cpp") continue;
            const std::string path = std::filesystem::relative(entry.path(), SourceDir());
            std::ifstream file(entry.path());
            for (std::string line; std::getline(file, line);) {
                // In a batch it would hold for the sources after this one too.
                if ((line.starts_with("using enum") || line.starts_with("using namespace")) && !IsTest(path))
                    wrong += path + " says for the whole file: " + line + "\n";
                if (!line.starts_with("#include \"")) continue;
                // The text up to the first quote is 10 characters long, so "#include
                // "engine/base/Log.h"" leaves engine/base/Log.h.
                const std::string included = line.substr(10, line.rfind('"') - 10);
                // Tests may use the testing helpers wherever those stand in the order.
                if (IsTest(path) && included.starts_with("game/testing/")) continue;
                const bool knowsCourse = included.starts_with("game/battle/flow/") && IsSkillCode(path, folders);
                // A later place in the list is higher up. Files of the same folder have equal
                // places and may include each other, and a path outside the modules has -1 and
                // passes. The rule on the course of a battle is checked apart, since the order
                // alone may allow it.
                if (knowsCourse || PlaceOf(included, folders) > PlaceOf(path, folders))
                    wrong += path + " includes " + included + "\n";
            }
        }
    }
    EXPECT_EQ(wrong, "");
}

TEST(Folders, ReadmesNameFilesThatAreThere) {
    const auto& root = SourceDir();
    std::vector<std::filesystem::path> readmes{root / "README.md"};
    std::vector<std::string> files;
    for (const char* top : {"content", "docs", "engine", "game", "server", "tools", "tours"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / top)) {
            files.push_back(entry.path());
            if (entry.path().extension() == ".md") readmes.push_back(entry.path());
        }
    // A link target ends at a bracket or #, so "page.md#part" is checked as page.md; a colon rules
    // out web addresses. The second expression finds file names between backticks, with or without
    // folders.
    const std::regex link(R"(\]\(([^)#:]+)[)#])"), file(R"(`((?:[\w.]+/)*\w+\.(?:cpp|h|md))`)");
    // Beside the page, or at the end of some path.
    const auto isThere = [&files](const std::filesystem::path& readme, const std::string& name) {
        return std::filesystem::exists(readme.parent_path() / name) ||
               std::ranges::any_of(files, [&name](const auto& path) { return path.ends_with("/" + name); });
    };
    for (const auto& readme : readmes) {
        std::ifstream stream(readme);
        std::smatch found;
        for (std::string line; std::getline(stream, line);) {
            // A line may hold several links, so the search goes on in what follows each hit.
            for (std::string rest = line; std::regex_search(rest, found, link); rest = found.suffix())
                EXPECT_TRUE(std::filesystem::exists(readme.parent_path() / found[1].str()))
                    << readme << ": " << found[1];
            for (std::string rest = line; std::regex_search(rest, found, file); rest = found.suffix())
                EXPECT_TRUE(isThere(readme, found[1])) << readme << ": " << found[1];
        }
    }
}

// Whoever reads its constructor knows what a service needs. Tables are for everybody, and game/app sees
// everything.
TEST(Services, TakeWhatTheyNeedInTheirConstructor) {
    std::vector<std::filesystem::path> sources;
    std::set<std::string> services;
    std::smatch found;
    // The first pass learns the names of the services from where they are added; the second looks
    // for functions of those classes that fetch another service themselves.
    const std::regex added(R"(services\.Add<(\w+))");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SourceDir() / "game")) {
        if (entry.path().extension() != ".cpp" || IsTest(entry.path())) continue;
        sources.push_back(entry.path());
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            if (std::regex_search(line, found, added)) services.insert(found[1]);
    }
    ASSERT_GT(services.size(), 100u);

    const std::regex function(R"(\b(\w+)::~?(\w+)\()"), asked(R"(Service<(\w+)>\(\))");
    for (const auto& source : sources) {
        if (source.string().contains("/game/app/")) continue;
        std::stringstream header;
        header << std::ifstream(std::filesystem::path(source).replace_extension(".h")).rdbuf();
        bool isOfService = false;
        std::ifstream file(source);
        for (std::string line; std::getline(file, line);) {
            // A line that starts in the first column decides whose code the indented lines below
            // it are. "void Shop::Buy(" gives the class Shop and the function Buy, and a closing
            // brace ends it. Static functions, found by name in the header, are let off, as they
            // have no object that could keep a service.
            if (!line.empty() && !std::isspace(uint8_t(line[0])))
                isOfService =
                    std::regex_search(line, found, function) && services.contains(found[1]) &&
                    !std::regex_search(header.str(), std::regex("static [^;]*\\b" + found.str(2) + "\\("));
            if (isOfService && std::regex_search(line, found, asked) && !found.str(1).ends_with("Table"))
                ADD_FAILURE() << source << " should take it in its constructor: " << line;
        }
    }
}

// Two classes of one name link without a word, and then one is destroyed as the other.
TEST(Folders, NameNoClassTwice) {
    // A forward declaration ends in a semicolon and doesn't match, nor does an indented nested
    // class. Namespaces aren't looked at, so one name in two of them counts as twice.
    const std::regex definition(R"(^(?:struct|class) (\w+)(?: final)? [:{].*)");
    std::map<std::string, std::string> headers;
    for (const char* top : {"engine", "game", "server"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(SourceDir() / top)) {
            if (entry.path().extension() != ".h") continue;
            std::ifstream file(entry.path());
            std::smatch found;
            for (std::string line; std::getline(file, line);) {
                if (!std::regex_match(line, found, definition)) continue;
                // If the name is known, emplace leaves the first entry as it was, so the message
                // can name both headers.
                const auto [first, isNew] = headers.emplace(found[1], entry.path());
                EXPECT_TRUE(isNew) << found[1] << " is in " << first->second << " and in " << entry.path();
            }
        }
    EXPECT_GT(headers.size(), 500u);
}
