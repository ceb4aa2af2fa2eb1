/*
 * Takes a request from its path to its answer. Carry finds the kind, brings the account up to
 * date, copies it and runs the handler; a refusal restores the copy, and a success is turned into
 * a reply by comparing the account before and after. The helpers work out the fields that need
 * more than a plain copy: changed map entries, and items and stamina without their rewards.
 * Rewards go out separately, so adding them twice has to be avoided here.
 */
#include "server/Requests.h"

#include <algorithm>

#include "game/data/ItemTable.h"
#include "game/net/PacketTypes.h"
#include "game/player/ContentLocks.h"
#include "game/player/records/Records.h"
#include "server/Calendar.h"
#include "server/PlayerView.h"

namespace {

// The tables of all parts are merged at the first call. If two parts had the same path, emplace
// would keep the first. An unknown path gives null.
const RequestKind* Find(std::string_view path) {
    static const auto all = [] {
        std::map<std::string_view, RequestKind> table;
        for (const auto* part : {&AccountRequests(), &CharacterRequests(), &GearRequests(), &StageRequests(),
                                 &ProgressRequests(), &AcademyRequests(), &ShopRequests(), &PassRequests(),
                                 &GachaRequests(), &EventRequests(), &EventGameRequests()})
            for (const RequestKind& kind : *part) table.emplace(kind.Path, kind);
        return table;
    }();
    const auto found = all.find(path);
    return found == all.end() ? nullptr : &found->second;
}

eErrorCode GeneralError(ePacketType type) {
    // These two have error codes that don't follow the pattern of "Fail" and the packet's name, so
    // they can't be found by name below.
    if (type == ePacketType::TutorialClear) return eErrorCode::FailFailTutorialClear;
    if (type == ePacketType::AccountDelete) return eErrorCode::AccountDelete;
    return EnumFromName<eErrorCode>("Fail" + EnumName(type)).value_or(eErrorCode::DevError);
}

// Two missing values are the same, one missing is not. Values are compared by their written text.
bool Same(const Json* a, const Json* b) { return a == b || (a && b && a->Write() == b->Write()); }

// Of a map the entries that are new or different.
Json ChangedEntries(const Json* before, const Json& after) {
    static const std::vector<Json> none;
    const auto& olds = before ? before->Items() : none;
    Json changed(Json::Kind::Object);
    auto old = olds.begin();  // both are in the order of their keys, but some may have gone
    for (const Json& entry : after.Items()) {
        // Goes through both lists once. With keys 1, 2, 3 before and 1, 3, 4 after, 3 is found
        // beyond 2, and 4 is not found and counts as new. That 2 has gone is not told.
        const auto found = std::ranges::find(old, olds.end(), entry.Name(), &Json::Name);
        if (found != olds.end()) old = found + 1;
        if (found == olds.end() || !Same(&*found, &entry)) changed.Add(entry.Name(), entry);
    }
    return changed;
}

// What was spent. Rewards are told apart from it, and the player's side adds them on top.
Json SpentItems(const Change& change, const std::map<int32_t, ItemServerInfo>& before) {
    // Works on a copy and takes the rewards off again. From 100, with 30 spent and 50 granted, the
    // account holds 120 and 70 is sent. An item that was only granted comes back to its old count
    // and is left out.
    auto counts = change.Account.ItemInfos;
    for (const auto& reward : change.Rewards) {
        const bool isGem = reward.DataIndex == ItemTable::GEMDUPLICATION_INDEX;  // it became material
        const auto item = counts.find(isGem ? ItemTable::GEMLEVELUP_INDEX : reward.DataIndex);
        if (item != counts.end()) item->second.Count -= reward.Count;
    }
    std::erase_if(counts,
                  [&](const auto& item) { return item.second.Count == ValueOf(before, item.first).Count; });
    return ToJson(counts);
}

// What was granted stands among the rewards, as with items.
int32_t SpentStamina(const Change& change) {
    // With 60 left after the cost and 20 granted, the account holds 80 and 60 is sent.
    int32_t stamina = change.Account.Stamina;
    for (const auto& reward : change.Rewards)
        if (reward.DataIndex == ItemTable::STAMINA_INDEX) stamina -= reward.Count;
    return stamina;
}

}  // namespace

Answer RefusalFor(eErrorCode code) {
    SC_Error error;
    error.Error = int32_t(code);
    error.Message = EnumName(code);
    return {ePacketType::Error, ToJson(error), code};
}

Answer Carry(std::string_view path, const Json& body, Change& change) {
    const RequestKind* kind = Find(path);
    if (!kind) return RefusalFor(eErrorCode::DevError);

    // The reply doesn't tell of a new day: the game fetches its whole account when its own clock shows one.
    CatchUp(change);
    // Copied after CatchUp, so a refusal keeps the new day but undoes all that follows, recovered
    // stamina included.
    const Account before = change.Account;
    Json reply;
    try {
        change.RecoverStamina();
        if (kind->Content)
            Change::Require(ContentLocks::IsReached(PlayerView(change.Account, change.Now), *kind->Content));
        reply = kind->Run(change, body);
    } catch (const Refused& refused) {
        // Only the account goes back. The rewards in change are not emptied, so one Change serves
        // one request.
        change.Account = before;
        return RefusalFor(refused.Code == eErrorCode::None ? GeneralError(kind->Type) : refused.Code);
    }
    // Raised only on success, and before the comparison below, so that the reply can show the new
    // number.
    if (kind->IsNumbered) change.Account.PID++;

    // The untouched reply shows which fields the handler has set. One that it set to the default
    // looks untouched, and the account's value is sent if there is one.
    const Json was = ToJson(before), is = ToJson(change.Account), empty = kind->New();
    Json full(Json::Kind::Object);
    // The order of the cases matters: what the handler set wins over the account, and items and
    // stamina must be caught before the general cases.
    for (const FieldInfo& field : kind->Fields().Fields()) {
        const Json* own = reply.Find(field.Name);
        const Json* old = was.Find(field.Name);
        const Json* now = is.Find(field.Name);
        if (field.Name == "RewardInfos")
            full.Add(field.Name, ToJson(change.Rewards));
        else if (!now || !Same(own, empty.Find(field.Name)))
            full.Add(field.Name, *own);  // the request's own word
        else if (field.Name == "ItemInfos")
            full.Add(field.Name, SpentItems(change, before.ItemInfos));
        else if (field.Name == "Stamina")
            full.Add(field.Name, ToJson(SpentStamina(change)));
        else if (dynamic_cast<const MapField*>(field.Type))
            full.Add(field.Name, ChangedEntries(old, *now));
        else if (dynamic_cast<const OptionalField*>(field.Type) && Same(old, now))
            full.Add(field.Name, Json());
        else
            full.Add(field.Name, *now);
    }
    return {kind->Type, std::move(full)};
}
