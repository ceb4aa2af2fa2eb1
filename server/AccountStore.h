#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "server/Change.h"

struct sqlite3;

// The accounts on disk, in one SQLite file. Tokens are kept as their hash.
class AccountStore {
public:
    explicit AccountStore(const std::filesystem::path& file);

    struct Player {
        int64_t Number = 0;  // 0 until it was saved for the first time
        ::Account Account;
    };
    std::optional<Player> Find(const std::string& token) const;

    // What a request has done, all of it or nothing. An answer that is kept can be given again.
    struct Done {
        const Player& Who;
        const std::string& Token;
        const std::vector<Change::Score>& Scores;
        std::string Request, Answer;  // empty when it need not be kept
    };
    void Save(const Done& done);
    void Delete(int64_t player);

    // The answer to the same request of the same sign-in. It is empty when too many others have come since.
    std::optional<std::string> AnswerTo(int64_t player, const std::string& request) const;

    std::vector<Change::Ranked> Best(int32_t board) const;
    std::optional<Change::Ranked> EntryOf(int64_t player, int32_t board) const;

private:
    std::unique_ptr<sqlite3, void (*)(sqlite3*)> _database;
};
