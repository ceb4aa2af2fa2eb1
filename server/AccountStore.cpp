/*
 * Keeps accounts, answers, scores and squads in SQLite tables. An account is one JSON text in its
 * row, found by the hash of its token, and the other tables point to it by its number. Statement
 * wraps a query and turns errors into exceptions, and Transaction undoes a change that an
 * exception cuts short. Save and Delete write through both, while the reading methods use a
 * Statement alone.
 */
#include "server/AccountStore.h"

#include <stdexcept>

#include <sqlite3.h>

#include "engine/base/fields/Record.h"
#include "engine/platform/Codec.h"
#include "game/services/local/LocalUserId.h"

namespace {

// The newest 8 answers of a player keep their text, the 992 before them only their request, and
// older ones are deleted. A board lists 100 entries.
constexpr int KeptAnswers = 8, KnownRequests = 1000, ShownScores = 100;

// Run at each opening, so a new table needs its IF NOT EXISTS. AUTOINCREMENT keeps the number of a
// deleted account from going to a new one. A writer waits up to 5000 milliseconds for another
// before it fails.
constexpr const char* Tables = R"(
    PRAGMA busy_timeout = 5000;
    PRAGMA journal_mode = WAL;
    CREATE TABLE IF NOT EXISTS accounts (number INTEGER PRIMARY KEY AUTOINCREMENT, token TEXT UNIQUE, data TEXT);
    CREATE TABLE IF NOT EXISTS answers (number INTEGER PRIMARY KEY, account INTEGER, request TEXT, answer TEXT);
    CREATE INDEX IF NOT EXISTS answers_of ON answers (account);
    CREATE TABLE IF NOT EXISTS scores (board INTEGER, account INTEGER, score INTEGER, PRIMARY KEY (board, account));
    CREATE TABLE IF NOT EXISTS squads (board INTEGER, account INTEGER, squad TEXT, PRIMARY KEY (board, account));
)";

// One statement with its values: Statement(db, "... ?1 ...", value). Next() gives a row after the other.
class Statement {
public:
    template <class... Values>
    Statement(sqlite3* database, const char* sql, const Values&... values) : _database(database) {
        // Values are bound by their order, the first to ?1, while the columns of a row are counted
        // from 0.
        Check(sqlite3_prepare_v2(database, sql, -1, &_statement, nullptr));
        int place = 0;
        (Bind(++place, values), ...);
    }
    ~Statement() { sqlite3_finalize(_statement); }
    // A copy would finalize the same statement twice.
    Statement(const Statement&) = delete;

    // False means that the statement has run to its end; an error throws, so it can't be taken for
    // an empty result.
    bool Next() {
        const int result = sqlite3_step(_statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Check(result);
        return result == SQLITE_ROW;
    }
    int64_t Number(int column) const { return sqlite3_column_int64(_statement, column); }
    std::string Text(int column) const {
        // A NULL column gives an empty string. The text is fetched before its bytes are counted,
        // because fetching may convert the value and change its length.
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
        return {text ? text : "", size_t(sqlite3_column_bytes(_statement, column))};
    }

private:
    void Bind(int place, int64_t value) { Check(sqlite3_bind_int64(_statement, place, value)); }
    void Bind(int place, const std::string& text) {
        // SQLITE_TRANSIENT makes SQLite copy the text. Find needs that: its hash is a temporary
        // that is gone before Next() runs.
        Check(sqlite3_bind_text(_statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT));
    }
    void Check(int result) const {
        if (result != SQLITE_OK) throw std::runtime_error(std::string("accounts: ") + sqlite3_errmsg(_database));
    }
    sqlite3* _database;
    sqlite3_stmt* _statement = nullptr;
};

// One step is enough for a statement that returns no rows, and the statement is finalized before
// the next one runs.
template <class... Values>
void Run(sqlite3* database, const char* sql, const Values&... values) {
    Statement(database, sql, values...).Next();
}

// All or nothing.
class Transaction {
public:
    // IMMEDIATE takes the write lock at the start, so a busy database fails here and not halfway
    // through the changes.
    explicit Transaction(sqlite3* database) : _database(database) { Run(database, "BEGIN IMMEDIATE"); }
    ~Transaction() {
        // The result is ignored, since a destructor that runs during an exception must not throw
        // another.
        if (!_committed) sqlite3_exec(_database, "ROLLBACK", nullptr, nullptr, nullptr);
    }
    void Commit() {
        Run(_database, "COMMIT");
        // Set only after COMMIT has worked, so a failed one is still rolled back.
        _committed = true;
    }

private:
    sqlite3* _database;
    bool _committed = false;
};

// What an earlier version has kept and this one no longer knows is left out.
template <class T>
T ReadStored(const std::string& text) {
    return ParseRecord<T>(text, "accounts", FieldReader::Unknown::Ignore);
}

// ReadEntry reads these four columns by their place, so both must change together. The LEFT JOIN
// keeps a score that has no squad, which then reads as '{}'. The text ends in its WHERE, so
// callers can append a further condition or an order.
const std::string EntriesOfABoard =
    "SELECT token, score, data, coalesce(squad, '{}') FROM scores"
    " LEFT JOIN squads USING (board, account) JOIN accounts ON accounts.number = account WHERE board = ?1";

// Name and portrait come from the account as it is now, not as it was when the score was made.
Change::Ranked ReadEntry(Statement& row) {
    const auto account = ReadStored<Account>(row.Text(2));
    return {{UserIdOfHash(row.Text(0)), account.NickName, uint32_t(row.Number(1)), account.Portrait},
            ReadStored<Change::Squad>(row.Text(3))};
}

// Only a player's best one stays, and with it the squad that made it.
void SaveScore(sqlite3* database, int64_t player, const Change::Score& score) {
    // With 500 stored, a 400 or another 500 changes no row, and the old squad stays as well.
    Run(database,
        "INSERT INTO scores VALUES (?1, ?2, ?3)"
        " ON CONFLICT DO UPDATE SET score = excluded.score WHERE excluded.score > score",
        int64_t(score.Board), player, int64_t(score.Value));
    // Tells whether the statement just above has written anything, so no other write may come
    // between.
    if (sqlite3_changes(database) > 0)
        Run(database, "REPLACE INTO squads VALUES (?1, ?2, ?3)", int64_t(score.Board), player,
            ToJson(score.MadeBy).Write());
}

}  // namespace

AccountStore::AccountStore(const std::filesystem::path& file)
    : _database(nullptr, [](sqlite3* it) { sqlite3_close(it); }) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    sqlite3* database = nullptr;
    const int result = sqlite3_open(file.c_str(), &database);
    // Owned before the result is checked, since a failed opening can also leave a handle that must
    // be closed. The error text below is read while it is still open.
    _database.reset(database);
    if (result != SQLITE_OK || sqlite3_exec(database, Tables, nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error("cannot keep accounts in " + file.string() + ": " + sqlite3_errmsg(database));
}

std::optional<AccountStore::Player> AccountStore::Find(const std::string& token) const {
    Statement row(_database.get(), "SELECT number, data FROM accounts WHERE token = ?1", Sha256::Of(token));
    if (!row.Next()) return std::nullopt;
    return Player{row.Number(0), ReadStored<Account>(row.Text(1))};
}

void AccountStore::Save(const Done& done) {
    sqlite3* database = _database.get();
    Transaction transaction(database);
    // A copy, because Who is const: the caller's Number stays 0 after a first save. Saving that
    // same Player again with its token would throw, as the token is UNIQUE, so it has to be read
    // anew with Find.
    int64_t number = done.Who.Number;
    const std::string data = ToJson(done.Who.Account).Write();
    if (number == 0) {
        Run(database, "INSERT INTO accounts (token, data) VALUES (?1, ?2)", Sha256::Of(done.Token), data);
        // Read at once, for the inserts of scores and answers below would change it.
        number = sqlite3_last_insert_rowid(database);
    } else {
        Run(database, "UPDATE accounts SET data = ?2 WHERE number = ?1", number, data);
    }
    for (const Change::Score& score : done.Scores) SaveScore(database, number, score);
    if (!done.Answer.empty()) {
        Run(database, "INSERT INTO answers (account, request, answer) VALUES (?1, ?2, ?3)", number, done.Request,
            done.Answer);
        // Finds the one row that has just fallen out of the newest ?2. With 9 answers, OFFSET 8
        // gives the oldest of them, and with fewer it gives none. One row is enough because a save
        // adds one at most.
        const std::string soFarBack =
            " (SELECT number FROM answers WHERE account = ?1 ORDER BY number DESC LIMIT 1 OFFSET ?2)";
        // Only the text is emptied. The row stays, so AnswerTo can still tell an old request from
        // one that never came.
        Run(database, ("UPDATE answers SET answer = '' WHERE number =" + soFarBack).c_str(), number,
            int64_t(KeptAnswers));
        Run(database, ("DELETE FROM answers WHERE number =" + soFarBack).c_str(), number, int64_t(KnownRequests));
    }
    transaction.Commit();
}

// The tables have no foreign keys, so each is cleared by hand, and a new table with an account
// column needs its line here. An unknown number deletes nothing and doesn't throw.
void AccountStore::Delete(int64_t player) {
    sqlite3* database = _database.get();
    Transaction transaction(database);
    Run(database, "DELETE FROM accounts WHERE number = ?1", player);
    Run(database, "DELETE FROM answers WHERE account = ?1", player);
    Run(database, "DELETE FROM scores WHERE account = ?1", player);
    Run(database, "DELETE FROM squads WHERE account = ?1", player);
    transaction.Commit();
}

// Nothing means that the request isn't known, an empty text that it was carried out but its answer
// is no longer kept.
std::optional<std::string> AccountStore::AnswerTo(int64_t player, const std::string& request) const {
    Statement row(_database.get(), "SELECT answer FROM answers WHERE account = ?1 AND request = ?2", player,
                  request);
    return row.Next() ? std::optional(row.Text(0)) : std::nullopt;
}

// Players with equal scores come in no fixed order.
std::vector<Change::Ranked> AccountStore::Best(int32_t board) const {
    Statement rows(_database.get(), (EntriesOfABoard + " ORDER BY score DESC LIMIT ?2").c_str(), int64_t(board),
                   int64_t(ShownScores));
    std::vector<Change::Ranked> best;
    while (rows.Next()) best.push_back(ReadEntry(rows));
    return best;
}

// Nothing when the player has no score on this board, however low a score would rank.
std::optional<Change::Ranked> AccountStore::EntryOf(int64_t player, int32_t board) const {
    Statement row(_database.get(), (EntriesOfABoard + " AND account = ?2").c_str(), int64_t(board), player);
    return row.Next() ? std::optional(ReadEntry(row)) : std::nullopt;
}
