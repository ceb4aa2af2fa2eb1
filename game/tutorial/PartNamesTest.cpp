/*
 * Searches the source text of the tutorial scripts for pairs such as {"UILobby", "ButtonMail"},
 * places the view that each pair names and asks it for the part. A misspelt or renamed part is
 * thus reported with its file, without playing the script.
 */
#include <filesystem>
#include <regex>

#include "engine/base/TestPaths.h"
#include "engine/platform/Files.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// Of all that a text names as {"UILobby", "ButtonMail"}.
std::vector<std::string> MissingParts(TestGame& game, const std::string& code) {
    static const std::regex named(R"re(\{"(UI\w+)",\s*"([^"]+)"\})re");
    std::vector<std::string> missing;
    for (std::sregex_iterator it(code.begin(), code.end(), named), end; it != end; ++it) {
        const std::string view = it->str(1) + "View", part = it->str(2);
        SceneObject& copy = game.Place(view);
        if (!copy.Get<UIView>()->Part(part)) missing.push_back(view + " has no " + part);
        copy.Destroy();
    }
    return missing;
}

using PartNames = GameTest;

}  // namespace

TEST_F(PartNames, OfScriptsAreInTheirTemplates) {
    // Tests the search itself first: a pattern that matched nothing would let every script pass.
    const std::string slip = R"(Box({"UILobby", "ButtonMail"}); Box({"UILobby", "ButtonMale"});)";
    ASSERT_EQ(MissingParts(*Game, slip), std::vector<std::string>{"UILobbyView has no ButtonMale"});

    for (const char* folder : {"game/tutorial", "game/battle/modes/tutorial"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(SourceDir() / folder)) {
            // Tests are left out by their stem, or the ButtonMale above would be reported as a
            // slip.
            if (!file.is_regular_file() || file.path().stem().string().ends_with("Test")) continue;
            for (const std::string& part : MissingParts(*Game, ReadFile(file.path()).value()))
                ADD_FAILURE() << file.path().filename().string() << ": " << part;
        }
}
