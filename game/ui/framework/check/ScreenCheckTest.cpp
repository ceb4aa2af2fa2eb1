/*
 * Plants faults in a running test game and reads what the screen check says about them. Each case
 * is a scrap of JSON that one helper sets on a page, lets run for half a second, hands to the
 * check and takes away again. The first test looks for an expected phrase in the report, the
 * second wants an empty one. The cases of a test share one game, so what one leaves behind would
 * show up in the next.
 */
#include "game/ui/framework/check/ScreenCheck.h"

#include "engine/scene/SceneObject.h"
#include "game/testing/TestGame.h"

namespace {

// What the check says about these objects on a sheet of paper.
std::string FaultsOnPaper(TestGame& game, const std::string& children,
                          const std::string& paper = R"({"Anchor": "Fill"})") {
    // Both arguments are pasted in as they stand: paper is a whole JSON object, children a list
    // without its brackets, so an empty string gives a page without children. Later children lie
    // in front.
    SceneObject& page = game.PlaceText(R"({"name": "Page", "Rect": )" + paper +
                                       R"(, "Image": {"Tint": "Paper"}, "children": [)" + children + "]}");
    game.Run(0.5);
    std::string faults;
    // A line break ends each fault, so a sound sheet gives exactly the empty string that the
    // second test compares with.
    for (const std::string& fault : FaultsOfScreen()) faults += fault + "\n";
    page.Parent()->Destroy();
    game.Run();
    return faults;
}

}  // namespace

TEST(ScreenCheck, NamesOnePlantedFaultOfEachKind) {
    // The phrase need only occur somewhere in the report. Its numbers follow from the layout: of
    // two buttons 88 wide, the second shifted by 64, the first spans -44 to 44 and the other 20 to
    // 108, which leaves the first 64 from -44 to 20. Half scale brings text of size 26 down to 13.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"name": "A", "Rect": {"Size": [60, 40]}, "Text": {"Text": "Far too long", "Wrap": false, "Shrink": 1}})",
         "Page/A runs out of its rectangle"},
        {R"({"name": "A", "Rect": {"Size": [102, 40]}, "Text": {"Text": "A little long", "Wrap": false}})",
         "Page/A is too small"},
        {R"({"name": "A", "scale": [0.5, 0.5, 1], "Text": {"Text": "Scaled"}})", "Page/A is too small, size 13"},
        {R"({"name": "A", "Text": {"Key": "UI_No_Such_Row"}})", "Page/A lacks its words"},
        {R"({"name": "A", "Text": {"Text": "Snow ☃ and ক"}})", "Page/A lacks a sign"},
        {R"({"name": "A", "Rect": {"Size": [90, 40]}, "Text": {"Key": "UI_Lobby_Notice", "Size": 24, "Wrap": false, "Shrink": 1}})",
         "(Japanese, "},
        {R"({"name": "A", "Text": {"Text": "One"}}, {"name": "B", "Text": {"Text": "Two"}})",
         "Page/A lies under the text"},
        {R"({"name": "A", "Text": {"Text": "Hidden"}}, {"name": "B", "Rect": {"Size": [40, 40]}, "Image": {}})",
         "Page/A lies under the picture"},
        {R"({"name": "A", "Rect": {"Size": [200, 64]}, "Image": {}, "Button": {}})",
         "Page/A takes a finger on only 88 x 64"},
        {R"({"name": "A", "Rect": {"Size": [88, 88]}, "Image": {}, "Button": {}}, {"Rect": {"At": [64, 0], "Size": [88, 88]}, "Image": {}, "Button": {}})",
         "Page/A takes a finger on only 64 x 88"},
        {R"({"name": "A", "Rect": {"Anchor": "Left", "At": [8, 0]}, "Text": {"Text": "Near"}})",
         "Page/A is too near the edge"},
        {R"({"name": "A", "Rect": {"Size": [600, 1400]}, "Image": {}, "PopIn": {}})", "Page/A leaves the screen"},
        {R"({"name": "A", "Text": {"Text": "Pale", "Tint": "Gold"}})", "Page/A has a contrast of only 1.4"},
        {R"({"name": "A", "Rect": {"Size": [90, 90]}, "Image": {}})", "Page/A is a white area"},
        // What holds on to the upper edge meets the middle's text only on a tall phone.
        {R"({"name": "A", "Rect": {"At": [0, 400]}, "Text": {"Text": "Hidden"}}, {"Rect": {"Anchor": "Top", "At": [0, -380], "Size": [200, 40]}, "Image": {}})",
         "(English, 720 x 1600)"},
        {R"({"Rect": {"Anchor": "Top", "At": [0, -380], "Size": [200, 40]}, "Image": {"Tint": "Ink"}}, {"name": "A", "Rect": {"At": [0, 400]}, "Text": {"Text": "Dark"}})",
         "Page/A has a contrast of only 1.0 (English, 720 x 1600)"},
    };
    TestGame game;
    for (const auto& [children, fault] : cases) {
        const std::string faults = FaultsOnPaper(game, children);
        EXPECT_TRUE(faults.contains(fault)) << fault << " is not among\n" << faults;
    }
    // This paper keeps its 960 x 1280 instead of stretching with the screen, so a tall one stays
    // bare beyond it.
    const std::string onTallPhone = FaultsOnPaper(game, "", R"({"Size": [960, 1280]})");
    EXPECT_TRUE(onTallPhone.contains("is not painted") && onTallPhone.contains("720 x 1600")) << onTallPhone;
}

// The button of 48 gains 20 on each side by its negative margin: 48 + 2 x 20 = 88. The small print
// is excused by its parent, as what is meant there holds for all below it.
TEST(ScreenCheck, LetsPassWhatIsSoundOrMeant) {
    TestGame game;
    for (const char* children : {
             R"({"Rect": {"Size": [48, 48]}, "Image": {"Tint": "Sky", "TapMargin": -20}, "Button": {}})",
             R"({"Text": {"Text": "Outlined", "Style": "OnPicture"}})",
             R"({"Text": {"Text": "Veiled"}}, {"Image": {"Tint": [1, 1, 1, 0.2]}})",
             R"({"OnPurpose": {"Breaks": ["Size"]}, "children": [{"Text": {"Text": "Small print", "Size": 14}}]})",
         })
        EXPECT_EQ(FaultsOnPaper(game, children), "") << children;
    // A seam where a coarse drawing has its pixels, and one of half size has none.
    const char* other =
        R"({"Rect": {"Anchor": "FillRight", "At": [701, 0], "Width": 700}, "Image": {"Tint": "Sky"}})";
    EXPECT_EQ(FaultsOnPaper(game, other, R"({"Anchor": "FillLeft", "Width": 349.5})"), "");
}
