/*
 * Follows TextTable::Get through its sources: the built-in list while the table is empty, then a
 * loaded table with the list behind it. The helper sets the global language for one lookup and
 * puts English back, so the checks don't depend on each other.
 */
#include "game/data/TextTable.h"

#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "game/core/Language.h"

TEST(TextTable, AnswersInTheLanguageOfTheMoment) {
    Services services;
    services.Add<TextTable>();
    const auto text = [](eSystemLanguage language, const char* key) {
        CurrentLanguage = language;
        auto found = TextTable::Get(key);
        CurrentLanguage = eSystemLanguage::English;
        return found;
    };
    // Before anything is loaded, and after a load that failed.
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(text(eSystemLanguage::Korean, "UI_Confirm"), "확인");
        EXPECT_EQ(text(eSystemLanguage::French, "UI_Confirm"), "");
        // The switch has no case for 21, so English answers.
        EXPECT_EQ(text(eSystemLanguage(21), "UI_Confirm"), "Confirm");
        EXPECT_EQ(text(eSystemLanguage::English, "UI_Cancel"), "[UI_Cancel]");
        // No bytes hold not even a count, so this load fails, and the second round looks up after
        // that failure.
        EXPECT_FALSE(services.Get<TextTable>().LoadDataFromByteArray({}));
    }
    ASSERT_TRUE(services.Get<TextTable>()
                    .LoadSource("Text.tsv",
                                "Index\ten\tsc\ttc\tjp\n"
                                "UI_Confirm\tOK\t好\t好的\tはい\n"
                                "Long\t one\\ntwo \n")
                    .empty());
    EXPECT_EQ(text(eSystemLanguage::English, "UI_Confirm"), "OK");
    EXPECT_EQ(text(eSystemLanguage::Chinese, "UI_Confirm"), "好");
    EXPECT_EQ(text(eSystemLanguage::ChineseTraditional, "UI_Confirm"), "好的");
    // The spaces around the cell are dropped, and the typed backslash and n become a line break.
    EXPECT_EQ(text(eSystemLanguage::English, "Long"), "one\ntwo");
    EXPECT_EQ(text(eSystemLanguage::English, "login_title"), "Login");
    EXPECT_EQ(TextTable::Get(""), "[]");
}
