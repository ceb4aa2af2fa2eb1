#pragma once

#include "engine/base/fields/Fields.h"

// A whole record from its text, or BadData with the first thing that is wrong.
template <class T>
T ParseRecord(std::string_view json, std::string place,
              FieldReader::Unknown unknown = FieldReader::Unknown::Fault) {
    std::string fault;
    const auto parsed = Json::Parse(json, &fault);
    if (!parsed) throw BadData(place + ": " + fault);
    if (!parsed->IsObject()) throw BadData(place + ": this is no object with named members");
    T record;
    FieldReader reader(std::move(place), unknown);
    ReadJson(record, *parsed, reader);
    if (!reader.Ok()) throw BadData(reader.Faults().front());
    return record;
}
