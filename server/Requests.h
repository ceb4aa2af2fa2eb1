#pragma once

#include <string_view>
#include <vector>

#include "game/data/ContentsType.h"
#include "game/net/PacketTypes.h"
#include "game/net/Packets.h"
#include "server/Change.h"

// One request: what it does to an account, and the reply that tells of it. A function does the work and fills in
// what the account itself doesn't show; the rest of the reply is made from what has changed.
struct RequestKind {
    std::string_view Path;
    ePacketType Type;
    bool IsNumbered;
    const ClassFields& (*Fields)();
    Json (*New)();  // the reply as it is before anything was filled in
    Json (*Run)(Change& change, const Json& body);
    std::optional<eContentsType> Content;  // which the player must have come far enough to open

    template <class CS, class SC>
    static constexpr RequestKind Of(void (*)(Change&, const CS&, SC&), Json (*run)(Change&, const Json&)) {
        static_assert(std::is_same_v<SC, typename CS::Reply>);
        return {CS::Path, SC::Type, CS::IsNumbered, &ClassOf<SC>, [] { return ToJson(SC()); }, run};
    }
    // A key that is missing has its default; one that holds something else refuses the request.
    template <class CS, class SC>
    static Json RunWith(void (*work)(Change&, const CS&, SC&), Change& change, const Json& body) {
        CS request;
        FieldReader reader;
        ReadJson(request.Body(), body, reader);
        Change::Require(reader.Ok());
        SC reply;
        work(change, request, reply);
        return ToJson(reply);
    }
};
template <auto Work>
RequestKind On(std::optional<eContentsType> content = {}) {
    RequestKind kind = RequestKind::Of(
        Work, [](Change& change, const Json& body) { return RequestKind::RunWith(Work, change, body); });
    kind.Content = content;
    return kind;
}

using RequestTable = std::vector<RequestKind>;
const RequestTable& AccountRequests();
const RequestTable& CharacterRequests();
const RequestTable& GearRequests();
const RequestTable& StageRequests();
const RequestTable& ProgressRequests();
const RequestTable& AcademyRequests();
const RequestTable& ShopRequests();
const RequestTable& PassRequests();
const RequestTable& GachaRequests();
const RequestTable& EventRequests();
const RequestTable& EventGameRequests();

// Carries out a request. The account is changed only when the reply is no error.
struct Answer {
    ePacketType Type = ePacketType::Error;
    Json Reply;
    eErrorCode Error = eErrorCode::None;
};
Answer RefusalFor(eErrorCode code);
Answer Carry(std::string_view path, const Json& body, Change& change);
