#pragma once

#include "engine/base/fields/Fields.h"

// A row whose stored form goes on after its fields, by what they say:
//
//     void ReadTail(ByteReader& from);
//     void WriteTail(ByteWriter& to) const;
template <class Row>
concept TailedRow = HasFields<Row> && requires(Row& row, const Row& stored, ByteReader& from, ByteWriter& to) {
    row.ReadTail(from);
    stored.WriteTail(to);
};

template <TailedRow Row>
class TailedRowField final : public RecordField {
public:
    TailedRowField() : RecordField(&ClassOf<Row>) {}
    using RecordField::Read, RecordField::Write;
    void Read(void* row, ByteReader& from) const override {
        RecordField::Read(row, from);
        static_cast<Row*>(row)->ReadTail(from);
    }
    void Write(const void* row, ByteWriter& to) const override {
        RecordField::Write(row, to);
        static_cast<const Row*>(row)->WriteTail(to);
    }
};
template <TailedRow Row>
struct TypeOfField<Row> {
    static const FieldType& Get() {
        static const TailedRowField<Row> type;
        return type;
    }
};
