/*
 * Checks that stored accounts and squads can still be read when they hold a field that the code
 * doesn't know.
 */
#include "server/AccountStore.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include "engine/base/TestFolder.h"

// A player would be kept out by a fact that the game has dropped since.
TEST(AccountStore, ReadsWhatAnEarlierVersionHasKept) {
    const auto file = TestFolder() / "accounts.db";
    AccountStore store(file);
    AccountStore::Player player;
    player.Account.NickName = "Darer";
    store.Save({.Who = player, .Token = "token", .Scores = {{.Board = 1, .Value = 5, .MadeBy = {{0, {}}}}}});

    // A second connection changes the stored JSON directly, as the store itself can't write an
    // unknown field.
    sqlite3* database = nullptr;
    sqlite3_open(file.c_str(), &database);
    constexpr const char* age =
        "UPDATE accounts SET data = json_set(data, '$.Dropped', 1);"
        "UPDATE squads SET squad = json_set(squad, '$.0.Dropped', 1)";
    EXPECT_EQ(sqlite3_exec(database, age, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
    sqlite3_close(database);

    EXPECT_EQ(store.Find("token")->Account.NickName, "Darer");
    // Best reads both the account and the squad, so this covers the field added to each.
    EXPECT_EQ(store.Best(1).size(), 1u);
}
