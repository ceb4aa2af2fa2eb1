#pragma once

#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <optional>

#include "engine/base/fields/Fields.h"
#include "game/data/ItemInfo.h"
#include "game/net/PacketTypes.h"

class Change;
namespace httplib {
struct Request;
struct Response;
}  // namespace httplib

ENUM(eCondition, int32_t, Well = 0,
     Down,      // every connection breaks
     Breaking,  // each third one does, at once
     Slow,      // every answer waits for another condition
     Stalling,  // downloads go up to a share of the content, and wait there for another condition
     Refusing)  // requests of the game get an error

// "/test/condition": how the server is from now on.
struct ServerCondition {
    eCondition Is = eCondition::Well;
    double Share = 0.5;                       // for Stalling
    eErrorCode Error = eErrorCode::DevError;  // for Refusing
    FIELDS(Is, Share, Error)
};

// "/test/clock": the server's clock stands at this moment until it is set again.
struct ServerClock {
    int64_t Now = 0;  // milliseconds since 1970
    FIELDS(Now)
};

// "/test/account": what the account has that is fetched next, as if it had been played for.
struct AccountProgress {
    int32_t Stages = 0;  // cleared from the first on
    bool Tutorials = false;
    int32_t Rank = 0;  // of the academy, at least
    std::optional<int32_t> Ban;
    std::vector<std::string> Gives;   // items, as tables write them: "2:5000", "11:1:10501"
    int32_t Buys = 0;                 // a row of the shop, as if it had been paid for
    int32_t Born = 0;                 // yyyyMMdd
    std::optional<int32_t> Oriented;  // steps of the orientation that are taken
    int32_t Deeds = 0;                // added to every counter of missions
    FIELDS(Stages, Tutorials, Rank, Ban, Gives, Buys, Born, Oriented, Deeds)
};

// "/test/mail": a mail for whoever next fetches the account or the mail. The clock lets it expire.
struct MailToSend {
    std::string Message;
    double Seconds = 3600;           // from its delivery
    std::vector<std::string> Gives;  // as above
    FIELDS(Message, Seconds, Gives)
};

// What tours do to the server: its condition, its clock, an account's progress and mail. Any thread may call.
class TestSwitches {
public:
    // False when there is no switch of that name.
    bool Set(std::string_view name, const Json& body, FieldReader& reader);
    void PassTime(int64_t milliseconds);
    void LetAllGo();

    // Comes before anything else sees a request. True when it has been answered here.
    bool Intercept(const httplib::Request& request, httplib::Response& response,
                   const std::filesystem::path& content);
    std::optional<eErrorCode> Refusal() const;
    int64_t Now() const;
    void GiveProgress(Change& change);
    void DeliverMail(Change& change);

private:
    void AddProgress(const Json& body, FieldReader& reader);
    void AddMail(const Json& body, FieldReader& reader);
    void SendStalling(const std::filesystem::path& file, httplib::Response& response);
    size_t WaitToSend(size_t wanted, int64_t all);

    mutable std::mutex _mutex;
    std::condition_variable _changed;
    ServerCondition _condition;
    int64_t _sent = 0;  // bytes of the content, in this condition
    int _asked = 0;     // how often, in this condition
    ServerClock _clock;
    AccountProgress _progress;
    std::vector<ItemInfo> _gifts;
    std::vector<std::pair<MailToSend, std::vector<ItemInfo>>> _mails;
};
