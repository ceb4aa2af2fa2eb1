#pragma once

#include <map>
#include <string_view>

#include "game/data/ContentsType.h"
#include "server/Change.h"

// The body of a request. A key that is missing or holds something else refuses the request:
//
//     const int32_t group = body["Group"];
class Body {
public:
    explicit Body(const Json& json) : _json(json) {}

    class Value {
    public:
        explicit Value(const Json* json) : _json(json) {}
        template <class T>
            requires std::is_arithmetic_v<T>
        operator T() const {  // NOLINT: it becomes what is asked for
            return As<T>();
        }
        template <class T>
        T As() const {
            T value{};
            FieldReader reader;
            Change::Require(_json);
            ReadJson(value, *_json, reader);
            Change::Require(reader.Ok());
            return value;
        }

    private:
        const Json* _json;
    };
    Value operator[](std::string_view key) const { return Value(_json.Find(key)); }
    Value Whole() const { return Value(&_json); }

private:
    const Json& _json;
};

// One request: what it does to an account, and the reply that tells of it. A function does the work and fills in
// what the account itself doesn't show; the rest of the reply is made from what has changed.
struct RequestKind {
    ePacketType Type;
    const ClassFields& (*Fields)();
    Json (*New)();  // the reply as it is before anything was filled in
    Json (*Run)(Change& change, const Body& body);
    std::optional<eContentsType> Content;  // which the player must have come far enough to open

    template <class SC>
    static constexpr RequestKind Of(void (*)(Change&, const Body&, SC&), Json (*run)(Change&, const Body&)) {
        return {SC::Type, &ClassOf<SC>, [] { return ToJson(SC()); }, run};
    }
    template <class SC>
    static Json RunWith(void (*work)(Change&, const Body&, SC&), Change& change, const Body& body) {
        SC reply;
        work(change, body, reply);
        return ToJson(reply);
    }
};
template <auto Work>
RequestKind On(std::optional<eContentsType> content = {}) {
    RequestKind kind = RequestKind::Of(
        Work, [](Change& change, const Body& body) { return RequestKind::RunWith(Work, change, body); });
    kind.Content = content;
    return kind;
}

using RequestTable = std::map<std::string_view, RequestKind>;  // by path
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
