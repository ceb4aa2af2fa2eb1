#pragma once

#include <algorithm>
#include <type_traits>

#include "engine/base/fields/Fields.h"

// What requests and replies are made of. Those of the game stand together in game/net/requests:
//
//     struct SC_ComicsBuy : Reply<ePacketType::ComicsBuy, WithPID, WithItems, WithRewards, WithComics> {};
//     struct CS_ComicsBuy : Request<"Comics/Buy", SC_ComicsBuy> {
//         int32_t Index = 0;
//         FIELDS(Index)
//     };

// What a reply is: a list in PacketTypes.h, for those who name one.
enum class ePacketType : int32_t;

// What every reply says: 0 for success, else a code of eErrorCode.
struct ISC_Common {
    int32_t Error = 0;
    bool IsOutdated = false;  // the account had this change, or a later one: the reply has changed nothing
    virtual ~ISC_Common() = default;
};

// A reply is a list of parts, each an area of the account that the request has changed. They are applied in the
// order of the list; what else a reply does stands in game/player/ReplyHandlers.cpp.
template <ePacketType Kind, class... Parts>
struct Reply : ISC_Common, Parts... {
    static constexpr ePacketType Type = Kind;

    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        visitor.Visit("Error", Error);
        (Parts::VisitFields(visitor), ...);
    }
};

// The number of the change that the request made. A reply whose number is not newer than the account's is not
// applied: it came twice, or after a newer one.
struct WithPID {
    int32_t PID = 0;
    FIELDS(PID)
};

// The parts that tell of belongings (ReplyParts.h).
struct WithCostumes;
struct WithItems;
struct WithRewards;

// What it means for a request when no answer comes.
enum class eSend {
    Resend,  // the player is told and sends it again: whoever asked hears only of an answer
    Once,    // whoever asked is told
    // The same, and nobody has to be signed in. Its fields aren't sent, and it is refused while another request is
    // under way.
    Get,
};

// A text as an argument of a template.
template <size_t Size>
struct RequestPath {
    char Text[Size];
    consteval RequestPath(const char (&text)[Size]) { std::ranges::copy(text, Text); }  // NOLINT: it is that text
};

// A request: where it goes, what answers it, and as fields the keys of its body.
template <RequestPath Place, class SC, eSend Way = eSend::Resend>
struct Request {
    using Reply = SC;
    static constexpr const char* Path = Place.Text;
    static constexpr eSend How = Way;
    // The body then begins with the number that the change will have, as "PID". Whoever sends it once more gets
    // the first answer again, so that nothing is done twice.
    static constexpr bool IsNumbered = std::is_base_of_v<WithPID, SC>;
    // The server may have carried it out when its answer is lost, so the account is fetched.
    static constexpr bool LeavesDoubt = true;
    // By it the player gives or gets something, as the reply tells, and should know what there is.
    static constexpr bool SpendsOrClaims() {
        return std::is_base_of_v<WithItems, SC> || std::is_base_of_v<WithRewards, SC> ||
               std::is_base_of_v<WithCostumes, SC>;
    }

    FIELDS()
    auto& Body(this auto& self) { return self; }
};

// A request that changes nothing: when its answer is lost, the account is as sure as before.
template <RequestPath Place, class SC, eSend Way = eSend::Once>
struct Query : Request<Place, SC, Way> {
    static constexpr bool LeavesDoubt = false;
};
