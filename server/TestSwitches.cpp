/*
 * Bends the running server for tests: how it answers, what time it shows and what an account
 * receives. Set stores a switch and wakes the threads that wait; Intercept and WaitToSend look at
 * the condition while requests are served, and Now prefers the stored clock to the real one.
 * Progress, gifts and mails lie here until GiveProgress or DeliverMail takes them out with an
 * exchange, so each is handed over once. One mutex guards all of this state, and the private
 * helpers that Set calls count on its being held already.
 */
#include "server/TestSwitches.h"

#include <httplib.h>

#include <ranges>

#include "engine/base/Services.h"
#include "engine/platform/Files.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/EventTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/StageTables.h"
#include "game/data/TutorialType.h"
#include "game/net/PacketTypes.h"
#include "server/Events.h"
#include "server/Requests.h"

namespace {

void ClearTutorials(Change& change) {
    for (const TutorialData& row : Service<TutorialTable>())
        if (!row.IsKeptOnDevice()) change.ClearTutorial(row);
}

// Who has come so far has had the guides before it and those that its steps ask for.
void TakeOnBoardingSteps(Change& change, int32_t steps) {
    // An index without a row is passed over, so the steps below can hand in both of their values
    // without checking that each names a tutorial.
    const auto clear = [&change](int32_t tutorial) {
        if (const TutorialData* row = Service<TutorialTable>().Find(tutorial)) change.ClearTutorial(*row);
    };
    clear(int32_t(eTutorialType::StartOnBoarding));
    // The steps come from the first row of the table, which therefore has to exist.
    const auto& achievements = Service<EventOnBoardingTable>().begin()->Achievements;
    // With steps at 3 the first three achievements are looked at, and those that aren't about a
    // tutorial clear nothing. A number beyond the end of the list just takes the whole list.
    for (const int32_t index : achievements | std::views::take(steps)) {
        const AchievementData& step = *Service<AchievementTable>().Find(index);
        if (step.MissionType != eAchievementMissionType::IsClearTutorial) continue;
        clear(step.TypeValue);
        clear(step.TypeValue2);
        // The one walk that goes on as another.
        if (step.TypeValue2 == int32_t(eTutorialType::WeaponGemNext))
            clear(int32_t(eTutorialType::WeaponGemNext2));
    }
    BeginOnBoardingStep(change.Account, steps);
}

// Grants only the points that are missing: with a PreExp of 500 and 120 in hand it grants 380. An
// account that has enough keeps what it has, and a rank without a row changes nothing.
void ReachRank(Change& change, int32_t rank) {
    const AcademyExpData* row = Service<AcademyExpTable>().Find(rank);
    const int32_t missing = row ? int32_t(row->PreExp) - change.CountOf(ItemTable::ACADEMYPOINT_INDEX) : 0;
    if (missing > 0) change.Grant(ItemTable::ACADEMYPOINT_INDEX, missing);
}

// Turns texts into items by the same cell reader that tables use. A text that names no item is
// reported to the reader, and AddMail asks the reader before it keeps the mail.
std::vector<ItemInfo> ReadGifts(const std::vector<std::string>& texts, FieldReader& reader) {
    std::vector<ItemInfo> gifts;
    for (const std::string& text : texts) {
        ItemInfo& gift = gifts.emplace_back();
        TypeOfField<ItemInfo>::Get().ReadCell(&gift, text, reader);
        if (!Service<ItemTable>().Find(gift.DataIndex)) reader.Fault("there is no item " + text);
    }
    return gifts;
}

// Looks only at the folder itself and doesn't go down into others, so the content has to lie flat
// in it.
int64_t SizeOfAllIn(const std::filesystem::path& folder) {
    int64_t size = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder)) size += int64_t(file.file_size());
    return size;
}

// Sends a real purchase through Carry, on a second Change over the same account, so the shop's own
// rules apply. The receipt is numbered by those the account holds: with two of them it reads "test
// 2". A refusal throws, so that a tour doesn't go on without its goods.
void Buy(const Change& change, int32_t row) {
    Json body(Json::Kind::Object);
    body.Add("Index", ToJson(row));
    body.Add("Receipts", ToJson("test " + std::to_string(change.Account.Receipts.size())));
    Change purchase(change.Account, change.Now);
    if (Carry("IAPPurchase/Purchase", body, purchase).Error != eErrorCode::None)
        throw std::runtime_error("row " + std::to_string(row) + " of the shop can't be bought");
}

}  // namespace

bool TestSwitches::Set(std::string_view name, const Json& body, FieldReader& reader) {
    std::lock_guard lock(_mutex);
    if (name == "condition") {
        // Both counters belong to one condition. Starting them anew gives a new stall its whole
        // share to send, and makes the third connection from now the first to break.
        _sent = 0;
        _asked = 0;
        // Assigning the defaults first drops the share and error of the earlier condition. Clock
        // and progress are read over what is there instead.
        ReadJson(_condition = {}, body, reader);
    } else if (name == "clock")
        ReadJson(_clock, body, reader);
    else if (name == "account")
        AddProgress(body, reader);
    else if (name == "mail")
        AddMail(body, reader);
    else
        return false;
    _changed.notify_all();
    return true;
}

void TestSwitches::AddProgress(const Json& body, FieldReader& reader) {
    ReadJson(_progress, body, reader);
    // The texts are taken out of the progress as they become items, so a second call before the
    // account is fetched adds its own gifts and doesn't repeat the first ones.
    std::ranges::move(ReadGifts(std::exchange(_progress.Gives, {}), reader), std::back_inserter(_gifts));
}

void TestSwitches::AddMail(const Json& body, FieldReader& reader) {
    MailToSend mail;
    ReadJson(mail, body, reader);
    auto gifts = ReadGifts(mail.Gives, reader);
    if (reader.Ok()) _mails.emplace_back(std::move(mail), std::move(gifts));
}

void TestSwitches::PassTime(int64_t milliseconds) {
    // Now locks the same mutex, which one thread can't lock twice, so it has to be asked before
    // the lock below. The clock stands still afterwards, even if it was running before.
    const int64_t later = Now() + milliseconds;
    std::lock_guard lock(_mutex);
    _clock.Now = later;
}

void TestSwitches::LetAllGo() {
    std::lock_guard lock(_mutex);
    // The default condition ends both kinds of waiting: Intercept waits only while it is Slow, and
    // WaitToSend no longer holds to a share.
    _condition = {};
    _changed.notify_all();
}

bool TestSwitches::Intercept(const httplib::Request& request, httplib::Response& response,
                             const std::filesystem::path& content) {
    // The switches themselves must get through in every condition, or nobody could end a Slow one.
    if (request.path.starts_with("/test/")) return false;
    std::unique_lock lock(_mutex);
    // The wait gives up the mutex, so Set can get in and change the condition. What follows reads
    // the new one: a request held by Slow is broken if Down comes next.
    _changed.wait(lock, [this] { return _condition.Is != eCondition::Slow; });
    // The count goes up only while Breaking, since the other side of the && isn't reached
    // otherwise. Requests 3, 6, 9 and so on are the ones that break.
    if (_condition.Is == eCondition::Down || (_condition.Is == eCondition::Breaking && ++_asked % 3 == 0)) {
        const_cast<httplib::Ranges&>(request.ranges).clear();  // or who asks for a later part gets an empty one
        // One byte is promised and the provider fails at once, which makes httplib drop the
        // connection instead of finishing the answer.
        response.set_content_provider(1, "text/plain", [](size_t, size_t, httplib::DataSink&) { return false; });
        return true;
    }
    // Only the last part of the path counts, so a bundle is found whatever folders the request
    // names before it. One that doesn't exist is left to the usual handling.
    const std::filesystem::path file = content / std::filesystem::path(request.path).filename();
    if (_condition.Is != eCondition::Stalling || file.extension() != ".bundle" || !exists(file)) return false;
    SendStalling(file, response);
    return true;
}

// Only sets up the answer, with the mutex held by Intercept. The provider runs after Intercept has
// returned and let go of it, so WaitToSend can lock it again. It keeps a pointer to this object,
// which has to outlive the download.
void TestSwitches::SendStalling(const std::filesystem::path& file, httplib::Response& response) {
    const auto send = [this, file, all = SizeOfAllIn(file.parent_path())](size_t from, size_t wanted,
                                                                          httplib::DataSink& sink) {
        const auto bytes = ReadPart(file, int64_t(from), int64_t(WaitToSend(wanted, all)));
        // Nothing read means that WaitToSend gave 0 or the file has no more, and the false breaks
        // the connection.
        return !bytes.empty() && sink.write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    };
    response.set_content_provider(file_size(file), "application/octet-stream", send);
}

// How many of these bytes may go now; none when the connection breaks.
size_t TestSwitches::WaitToSend(size_t wanted, int64_t all) {
    std::unique_lock lock(_mutex);
    // The share is of the whole content and all downloads draw on it together. With 1000 bytes, a
    // share of 0.5 and 400 sent, 100 are left: a piece of 300 is cut to 100, and the next one
    // waits. In any other condition the full size counts as left, which lets waiting downloads go
    // on.
    const auto left = [&] {
        return _condition.Is == eCondition::Stalling ? int64_t(double(all) * _condition.Share) - _sent : all;
    };
    _changed.wait(lock, [&] { return left() > 0; });
    if (_condition.Is == eCondition::Down) return 0;
    const size_t size = std::min(wanted, size_t(left()));
    _sent += int64_t(size);
    return size;
}

std::optional<eErrorCode> TestSwitches::Refusal() const {
    std::lock_guard lock(_mutex);
    return _condition.Is == eCondition::Refusing ? std::optional(_condition.Error) : std::nullopt;
}

int64_t TestSwitches::Now() const {
    std::lock_guard lock(_mutex);
    // A stored 0 means that no time has been set.
    return _clock.Now ? _clock.Now : DateTime::UtcNow().Milliseconds;
}

// Applies what waits and leaves the defaults behind, so the next account gets none of it. Gifts
// are granted before the purchase, which can thus be paid for with them.
void TestSwitches::GiveProgress(Change& change) {
    std::lock_guard lock(_mutex);
    const AccountProgress progress = std::exchange(_progress, {});
    for (int32_t stage = 1; stage <= progress.Stages; stage++)
        if (auto& info = change.Account.StageInfos[stage]; !info.ClearCount) info.ClearCount = 1;
    if (progress.Tutorials) ClearTutorials(change);
    if (progress.Rank) ReachRank(change, progress.Rank);
    change.Grant(std::exchange(_gifts, {}));
    if (progress.Buys) Buy(change, progress.Buys);
    if (progress.Born) change.Account.BirthDay = std::to_string(progress.Born);
    // An optional, because 0 steps is a request too: it still clears the starting tutorial and
    // begins the first step.
    if (progress.Oriented) TakeOnBoardingSteps(change, *progress.Oriented);
    for (const auto& [name, mission] : EnumOf<eAchievementMissionType>().Entries())
        change.Count(eAchievementMissionType(mission), progress.Deeds);
    // Without a ban in the switch the account keeps the one it has.
    change.Account.Ban = progress.Ban.value_or(change.Account.Ban);
}

void TestSwitches::DeliverMail(Change& change) {
    std::lock_guard lock(_mutex);
    for (const auto& [mail, gifts] : std::exchange(_mails, {})) {
        std::vector<ItemServerFullInfo> items;
        for (const ItemInfo& gift : gifts) items.push_back({gift.DataIndex, gift.Value1, {}, gift.Count});
        // Rounded only after scaling, so that parts of a second count in the time a mail lasts.
        change.SendMail(mail.Message, std::llround(mail.Seconds * OneSecond), std::move(items));
    }
}
