/*
 * Moves the fields of objects between memory and three forms: JSON, stored bytes and cells of
 * table sources. ClassFields goes through the fields of a class and hands each to its FieldType,
 * and records, lists, maps and optional values go on to the types of their parts. Problems in JSON
 * and cells are collected in the FieldReader with the path to their place, and reading goes on;
 * broken bytes throw BadData. Field types are shared objects made at first use, and the names of
 * colours are one map for the whole program.
 */
#include "engine/base/fields/Fields.h"

#include <cassert>
#include <charconv>
#include <ranges>

#include "engine/base/ColorText.h"
#include "engine/base/Listed.h"
#include "engine/base/Text.h"
#include "engine/base/fields/NamedLengths.h"
#include "engine/base/math/Numbers.h"

namespace {

// Tries the text as exactly this type first, which keeps large whole numbers precise. On failure
// the value is left as it was.
template <class T>
bool ReadNumber(std::string_view digits, T& value) {
    if (const auto number = ParseNumber<T>(digits)) {
        value = *number;
        return true;
    }
    if constexpr (std::is_integral_v<T>) {
        // 12.0 and 1e3 are whole numbers too.
        const auto real = ParseNumber<double>(digits);
        // From 2^53 on a double no longer holds every whole number. Below that the number has to
        // survive the way there and back: "1e3" gives 1000, while 12.5 comes back as 12 and is
        // refused, as is 300 for eight bits.
        if (!real || std::abs(*real) >= 0x1p53 || double(ToWhole<T>(*real)) != *real) return false;
        value = ToWhole<T>(*real);
        return true;
    }
    return false;
}

// One class for all arithmetic types, bool included. The field is a bare pointer and has to point
// to a T.
template <class T>
class NumberField final : public PlainField<T> {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        const auto kind = from.Type();
        // Only float fields know named lengths, and these come before the digits.
        if (std::is_same_v<T, float> && kind == Json::Kind::Text)
            if (const auto length = FindLength(from.Text())) {
                *static_cast<T*>(field) = T(*length);
                return;
            }
        // A number takes true as 1 and false as 0.
        if (kind == Json::Kind::True || kind == Json::Kind::False) {
            *static_cast<T*>(field) = T(kind == Json::Kind::True);
        } else if ((kind != Json::Kind::Number && kind != Json::Kind::Text) || !Parse(field, from.Text())) {
            // A null leaves the field as it was and is no fault. A bad value leaves it too, but is
            // reported.
            if (!from.IsNull()) reader.Fault("'" + from.Write() + "' is no " + Title());
        }
    }
    void Write(const void* field, Json& to) const override {
        const T value = *static_cast<const T*>(field);
        if constexpr (std::is_same_v<T, bool>) {
            to = Json(value ? Json::Kind::True : Json::Kind::False);
        } else {
            char digits[64];
            // Without a precision to_chars writes the fewest digits that read back as the same
            // value, so 0.1f gives 0.1.
            const auto end = std::to_chars(digits, digits + sizeof digits, value).ptr;
            to = Json(Json::Kind::Number, std::string(digits, end));
        }
    }
    void Read(void* field, ByteReader& from) const override { *static_cast<T*>(field) = from.Read<T>(); }
    void Write(const void* field, ByteWriter& to) const override { to.Write(*static_cast<const T*>(field)); }
    // An empty cell sets the field to zero, unlike a null in JSON, which keeps what was there.
    void ReadCell(void* field, std::string_view cell, FieldReader& reader) const override {
        if (Trim(cell).empty())
            *static_cast<T*>(field) = T();
        else if (!Parse(field, cell))
            reader.Fault("'" + std::string(cell) + "' is no " + Title());
    }

private:
    static std::string Title() {
        if constexpr (std::is_same_v<T, bool>) return "yes or no (true, false)";
        if constexpr (std::is_floating_point_v<T>) return "number";
        return "whole number that fits here";
    }
    static bool Parse(void* field, std::string_view text) {
        if constexpr (std::is_same_v<T, bool>) {
            text = Trim(text);
            const auto is = [text](std::string_view word) {
                // In ASCII, setting bit 32 makes a capital letter small, so "TRUE" and "True"
                // match as well. The word to compare with has to be in small letters.
                return std::ranges::equal(text, word, [](char a, char b) { return (a | 32) == b; });
            };
            if (is("true") || is("false")) {
                *static_cast<bool*>(field) = is("true");
                return true;
            }
            int number = 0;
            // Numbers are read as an int, so 2 is true and 0.0 is false, while 0.5 is refused.
            if (!ReadNumber(text, number)) return false;
            *static_cast<bool*>(field) = number != 0;
            return true;
        } else {
            return ReadNumber(text, *static_cast<T*>(field));
        }
    }
};

class TextField final : public PlainField<std::string> {
public:
    // A null empties the text, where numbers keep their value. A number is accepted as its digits.
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        auto& text = *static_cast<std::string*>(field);
        if (from.IsNull())
            text.clear();
        else if (from.Type() == Json::Kind::Text || from.Type() == Json::Kind::Number)
            text = from.Text();
        else
            reader.Fault("'" + from.Write() + "' is no text");
    }
    void Write(const void* field, Json& to) const override {
        to = Json(Json::Kind::Text, *static_cast<const std::string*>(field));
    }
    void Read(void* field, ByteReader& from) const override {
        *static_cast<std::string*>(field) = from.TextView();
    }
    void Write(const void* field, ByteWriter& to) const override {
        to.Text(*static_cast<const std::string*>(field));
    }
    // A backslash followed by an n stands for a line break, as a cell is read as one line of text.
    void ReadCell(void* field, std::string_view cell, FieldReader&) const override {
        *static_cast<std::string*>(field) = ReplaceText(std::string(Trim(cell)), "\\n", "\n");
    }
};

// Vectors and colours: a list of numbers; what is missing keeps its default.
template <class T, size_t N>
class FloatsField final : public PlainField<T> {
public:
    // All access goes through a float pointer, so T has to consist of exactly N floats, one behind
    // the other, with nothing before them.
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        if constexpr (std::is_same_v<T, Color>) {
            // A plain "red" is for texts alone.
            const bool mayBeOne = from.Text().starts_with('#') || FindColor(from.Text());
            if (const auto color = mayBeOne ? ReadColor(from.Text()) : std::nullopt) {
                *static_cast<Color*>(field) = *color;
                return;
            }
        }
        // Too many numbers are refused before the first is written. With fewer, the others keep
        // their values.
        if (!from.IsList() || from.Items().size() > N) {
            reader.Fault("'" + from.Write() + "' is no list of up to " + std::to_string(N) + " numbers" +
                         (std::is_same_v<T, Color> ? ", no #RRGGBB and no colour's name" : ""));
            return;
        }
        for (size_t i = 0; i < from.Items().size(); i++) {
            // The step adds the index to the path for as long as it lives, so a fault names the
            // very number, as in "Position[1]".
            FieldReader::Step step(reader, i);
            TypeOfField<float>::Get().Read(static_cast<float*>(field) + i, from.Items()[i], reader);
        }
    }
    void Write(const void* field, Json& to) const override {
        to = Json(Json::Kind::List);
        for (size_t i = 0; i < N; i++)
            TypeOfField<float>::Get().Write(static_cast<const float*>(field) + i, to.Add(Json()));
    }
    // No count is stored: reading and writing both rely on exactly N floats.
    void Read(void* field, ByteReader& from) const override {
        for (size_t i = 0; i < N; i++) static_cast<float*>(field)[i] = from.Read<float>();
    }
    void Write(const void* field, ByteWriter& to) const override {
        for (size_t i = 0; i < N; i++) to.Write(static_cast<const float*>(field)[i]);
    }
    // The default is set first, so an empty cell resets the field and missing pieces have a known
    // value.
    void ReadCell(void* field, std::string_view cell, FieldReader& reader) const override {
        *static_cast<T*>(field) = T();
        if (Trim(cell).empty()) return;
        const auto pieces = SplitText(cell, ",");
        // Three or more pieces for a pair leave the default and report nothing.
        if (N == 2 && pieces.size() > 2) return;
        // Colours in tables carry no transparency.
        const size_t most = std::is_same_v<T, Color> ? 3 : N;
        // The first three parts start from zero rather than from the default: "1,0.5" gives 1, 0.5
        // and 0. The fourth keeps its default.
        if (std::is_same_v<T, Color>) std::fill_n(static_cast<float*>(field), 3, 0.f);
        for (size_t i = 0; i < std::min(pieces.size(), most); i++)
            TypeOfField<float>::Get().ReadCell(static_cast<float*>(field) + i, pieces[i], reader);
    }
};

// Filled by NameColors and read by FindColor. The open comparison allows a search by string_view
// without making a string.
std::map<std::string, Color, std::less<>> colors;

// One object for each type, made at first use and kept to the end of the program, so that a
// FieldInfo can hold its address.
template <class T>
const FieldType& Shared() {
    static const T type;
    return type;
}

}  // namespace

// Replaces all names at once. Pointers that FindColor gave before are no longer valid.
void NameColors(std::map<std::string, Color, std::less<>> names) { colors = std::move(names); }
const Color* FindColor(std::string_view name) {
    const auto it = colors.find(name);
    return it == colors.end() ? nullptr : &it->second;
}

template <class T>
    requires std::is_arithmetic_v<T>
const FieldType& TypeOfField<T>::Get() {
    return Shared<NumberField<T>>();
}
// Get is defined in this source alone, so each arithmetic type that fields use has to be listed
// here; one that is missing fails when linking.
template struct TypeOfField<bool>;
template struct TypeOfField<int8_t>;
template struct TypeOfField<uint8_t>;
template struct TypeOfField<int16_t>;
template struct TypeOfField<uint16_t>;
template struct TypeOfField<int32_t>;
template struct TypeOfField<uint32_t>;
template struct TypeOfField<int64_t>;
template struct TypeOfField<uint64_t>;
template struct TypeOfField<float>;
template struct TypeOfField<double>;

const FieldType& TypeOfField<std::string>::Get() { return Shared<TextField>(); }
const FieldType& TypeOfField<Vec2>::Get() { return Shared<FloatsField<Vec2, 2>>(); }
const FieldType& TypeOfField<Vec3>::Get() { return Shared<FloatsField<Vec3, 3>>(); }
const FieldType& TypeOfField<Color>::Get() { return Shared<FloatsField<Color, 4>>(); }

// Walks from the innermost step outwards and puts each in front. The steps Skills, 2 and Name grow
// from ".Name" over "[2].Name" to "Skills[2].Name". The outermost name gets no point, and a place
// that was given stands before it with a colon.
std::string FieldReader::Place() const {
    std::string path;
    for (const Step* step = _step; step; step = step->_outer)
        path = step->_index >= 0 ? "[" + std::to_string(step->_index) + "]" + path
                                 : (step->_outer ? "." : "") + std::string(step->_name) + path;
    return _place.empty() || path.empty() ? _place + path : _place + ": " + path;
}

// Compares addresses: the member that Find gives for this name passes, another of the same name is
// a repetition. So the member has to be a reference into the object, not a copy. A reader that
// doesn't name unknown members lets repetitions pass, and the later one is read over the earlier.
bool FieldReader::IsRepeated(const Json& member, const Json& object) {
    if (!NamesUnknown() || object.Find(member.Name()) == &member) return false;
    Fault("'" + member.Name() + "' stands here twice");
    return true;
}

// Only notes the fault; the caller decides whether to go on.
void FieldReader::FaultAt(std::string_view place, std::string_view what) {
    _faults.push_back(std::string(place) + (place.empty() ? "" : ": ") + std::string(what));
}

// Kinds that don't override these have no stored form. Throwing is the only way out, as skipping a
// field would shift all bytes behind it.
void FieldType::Read(void*, ByteReader&) const { throw BadData("a kind of field without a stored form"); }
void FieldType::Write(const void*, ByteWriter&) const { throw BadData("a kind of field without a stored form"); }
void FieldType::ReadCell(void*, std::string_view, FieldReader& reader) const {
    reader.Fault("this kind of field has no form in a table source");
}

void FieldType::ReadItemCell(void*, size_t, std::string_view, FieldReader& reader) const {
    reader.Fault("only lists have a column for each item");
}

namespace {

// Sheets may write the quotes of JSON as backquotes, and begin a cell with an apostrophe.
bool ReadJsonCell(const FieldType& type, void* field, std::string_view cell, char opening, FieldReader& reader) {
    std::string text(Trim(cell));
    // Apostrophes go from the whole cell, not only from its start, and before the opening bracket
    // is looked for.
    std::erase(text, '\'');
    // False hands the cell back to the caller, who then reads its short form without brackets.
    if (!text.starts_with(opening)) return false;
    std::ranges::replace(text, '`', '"');
    std::string fault;
    if (const auto json = Json::Parse(text, &fault))
        type.Read(field, *json, reader);
    else
        reader.Fault(fault);
    // True even when the JSON was broken: the fault is noted, and a second reading as a short form
    // would only add misleading ones.
    return true;
}

}  // namespace

// Takes the list of members as it was written, with what was found for each in the same order, and
// makes one FieldInfo of each pair.
void FieldCollector::Add(std::string_view names, std::span<const Found> found) {
    // "Index, Column(ActorPosition, "Position")": commas inside brackets divide nothing, the member stands
    // innermost.
    size_t start = 0, next = 0;
    int depth = 0;
    for (size_t i = 0; i <= names.size(); i++) {
        if (i < names.size() && (names[i] == '(' || names[i] == ')')) depth += names[i] == '(' ? 1 : -1;
        // The end of the text counts as a last comma, so the final name needs no code of its own.
        if (i < names.size() && (names[i] != ',' || depth > 0)) continue;
        std::string_view name = names.substr(start, i - start);
        start = i + 1;
        // Cuts Column(ActorPosition, "Position") behind its last opening bracket, then before the
        // first comma or closing bracket, which leaves ActorPosition. Without a bracket npos + 1
        // is 0 and nothing is cut.
        name.remove_prefix(name.rfind('(') + 1);
        name = Trim(name.substr(0, name.find_first_of(",)")));
        const Found& it = found[next++];
        // The distance from the start of the sample object is kept rather than an address, so that
        // the field can be found in every object of the class.
        FieldInfo field{std::string(name),
                        size_t(static_cast<const char*>(it.Member) - static_cast<const char*>(_object)),
                        &it.Type()};
        if (it.Column) field.Column = it.Column;
        if (it.Alias) field.Alias = it.Alias;
        field.OnlyInColumns = it.OnlyInColumns;
        field.IsOptional = it.IsOptional;
        _info._fields.push_back(std::move(field));
    }
    // A name too many or too few would give all later fields the wrong type and place.
    assert(next == found.size());
}

const FieldInfo* ClassFields::Find(std::string_view name) const {
    for (const FieldInfo& field : _fields)
        if (field.Name == name || (!field.Alias.empty() && field.Alias == name)) return &field;
    return nullptr;
}

// Gives the field of a column and, for lists with a column for each item, the index of the item.
// An exact name comes first for each field; a bracket in the field's column stands for a number.
ClassFields::ColumnPlace ClassFields::FindColumn(std::string_view name) const {
    for (const FieldInfo& field : _fields) {
        const std::string_view column = field.Column.empty() ? field.Name : field.Column;
        if (column == name) return {&field};
        const size_t open = column.find('['), close = column.find(']');
        // With the column "Skill[1]_Id", the name "Skill3_Id" has to begin with "Skill" and end
        // with "_Id". The 3 between them less the first number 1 gives index 2.
        if (open == column.npos || !name.starts_with(column.substr(0, open))) continue;
        const auto after = column.substr(close + 1);
        // Beginning and end must not overlap in a short name, or the length of the number below
        // would wrap around.
        if (name.size() < open + after.size() || !name.ends_with(after)) continue;
        const auto number = ParseNumber<int>(name.substr(open, name.size() - open - after.size()));
        const auto first = ParseNumber<int>(column.substr(open + 1, close - open - 1));
        if (number && first && *number >= *first) return {&field, *number - *first};
    }
    return {};
}

// Members that are missing leave their fields alone, so an object can be read over defaults. An
// unknown member is reported only if the reader names them and it isn't the one in except.
void ClassFields::Read(void* object, const Json& from, FieldReader& reader, std::string_view except) const {
    if (from.IsNull()) return;
    if (!from.IsObject()) return reader.Fault("'" + from.Write() + "' is no object with named members");
    size_t guess = 0;  // members mostly come in the order of the fields
    for (const Json& member : from.Items()) {
        if (reader.IsRepeated(member, from)) continue;
        // Tries the field behind the last one found before it searches them all. Members in the
        // order of the fields then cost one comparison each, and others are still found.
        const FieldInfo* field =
            guess < _fields.size() && _fields[guess].Name == member.Name() ? &_fields[guess] : Find(member.Name());
        if (field) {
            guess = size_t(field - _fields.data()) + 1;
            FieldReader::Step step(reader, member.Name());
            field->Type->Read(field->In(object), member, reader);
        } else if (reader.NamesUnknown() && member.Name() != except) {
            const auto isPublic = [](const FieldInfo& it) { return !it.Name.starts_with('_'); };
            // A field whose name has a point is listed by its alias, and names that begin with an
            // underscore are left out.
            const auto nameOf = [](const FieldInfo& it) { return it.Name.contains('.') ? it.Alias : it.Name; };
            reader.Fault("there is no field '" + member.Name() +
                         "'; there are: " + Listed(_fields | std::views::filter(isPublic), nameOf));
        }
    }
}

// Fields that exist only in columns are left out here and in the stored bytes.
void ClassFields::Write(const void* object, Json& to) const {
    to = Json(Json::Kind::Object);
    for (const FieldInfo& field : _fields) {
        if (field.OnlyInColumns) continue;
        Json member;
        field.Type->Write(field.In(object), member);
        to.Add(field.Name, std::move(member));
    }
}

// The bytes carry no names, so the order of the fields is the format. Reading has to skip the same
// fields as writing, and data stored before a field was added, moved or changed in type no longer
// fits.
void ClassFields::Read(void* object, ByteReader& from) const {
    for (const FieldInfo& field : _fields)
        if (!field.OnlyInColumns) field.Type->Read(field.In(object), from);
}

void ClassFields::Write(const void* object, ByteWriter& to) const {
    for (const FieldInfo& field : _fields)
        if (!field.OnlyInColumns) field.Type->Write(field.In(object), to);
}

// Unlike the written forms, a copy takes the fields that are only in columns too.
void ClassFields::Copy(void* to, const void* from) const {
    for (const FieldInfo& field : _fields) field.Type->Copy(field.In(to), field.In(from));
}

// Joins names and numbers by their bits: with Small = 1 and Large = 2, "Small|Large" and "Small,2"
// both give 3. One unknown piece fails the whole text before the field is touched.
bool EnumField::ReadNames(void* field, std::string_view names) const {
    int64_t value = 0;
    for (const auto name : SplitText(names, "|,")) {
        int64_t number = 0;
        if (const auto* entry = _info.Find(name))
            value |= entry->Value;
        else if (ReadNumber(name, number))
            value |= number;
        else
            return false;
    }
    // A reader of its own catches a value that is too large for the type of the field. The caller
    // then reports it once, with the names that would do.
    FieldReader reader;
    _number.Read(field, Json(Json::Kind::Number, std::to_string(value)), reader);
    return reader.Ok();
}

// "eSize; there are: None, Small, Large", for messages.
static std::string Describe(const EnumInfo& info) {
    // Long enumerations are cut after 30 names to keep the message readable.
    constexpr size_t Most = 30;
    std::string text = info.Name();
    for (size_t i = 0; i < std::min(Most, info.Entries().size()); i++)
        text += (i ? ", " : "; there are: ") + info.Entries()[i].Name;
    return text + (info.Entries().size() > Most ? ", ..." : "");
}

void EnumField::Read(void* field, const Json& from, FieldReader& reader) const {
    if (from.IsNull()) return;
    if (from.IsObject() || from.IsList() || !ReadNames(field, from.Text()))
        reader.Fault("'" + from.Write() + "' is no " + Describe(_info));
}

// An empty cell gives zero, even if no name stands for it.
void EnumField::ReadCell(void* field, std::string_view cell, FieldReader& reader) const {
    if (Trim(cell).empty())
        _number.ReadCell(field, "0", reader);
    else if (!ReadNames(field, cell))
        reader.Fault("'" + std::string(cell) + "' is no " + Describe(_info));
}

// An empty cell keeps what the record holds. One that begins with a brace is JSON; any other gives
// the values in the order of the fields, and fields without a value stay as they are.
void RecordField::ReadCell(void* field, std::string_view cell, FieldReader& reader) const {
    if (Trim(cell).empty() || ReadJsonCell(*this, field, cell, '{', reader)) return;
    // One semicolon makes semicolons the only dividers, so that a value can have commas inside:
    // "1,2;3" is "1,2" for the first field and "3" for the second.
    const auto pieces = SplitText(cell, cell.contains(';') ? ";" : ",");
    const auto& fields = _info().Fields();
    // All fields count for the position here, those only in columns too.
    if (pieces.size() > fields.size()) return reader.Fault("there are more values than fields");
    for (size_t i = 0; i < pieces.size(); i++) {
        FieldReader::Step step(reader, fields[i].Name);
        fields[i].Type->ReadCell(fields[i].In(field), pieces[i], reader);
    }
}

void ListField::Read(void* field, const Json& from, FieldReader& reader) const {
    if (from.IsNull()) return;
    if (!from.IsList()) return reader.Fault("'" + from.Write() + "' is no list");
    // Resize tells how many items the field really has room for. What is beyond that is dropped
    // without a fault, where the stored form throws.
    const size_t count = Resize(field, from.Items().size());
    for (size_t i = 0; i < count; i++) {
        FieldReader::Step step(reader, i);
        _item().Read(Item(field, i), from.Items()[i], reader);
    }
}

void ListField::Write(const void* field, Json& to) const {
    to = Json(Json::Kind::List);
    // Item wants a pointer that may be written through, but here the item is only read.
    for (size_t i = 0; i < Count(field); i++) _item().Write(Item(const_cast<void*>(field), i), to.Add(Json()));
}

void ListField::Read(void* field, ByteReader& from) const {
    const size_t count = from.Count();
    // Items without room would be left in the bytes and taken for the next field, so this cannot
    // be passed over.
    if (Resize(field, count) != count) throw BadData("a list is longer than its place");
    for (size_t i = 0; i < count; i++) _item().Read(Item(field, i), from);
}

void ListField::Write(const void* field, ByteWriter& to) const {
    to.Write(int32_t(Count(field)));
    for (size_t i = 0; i < Count(field); i++) _item().Write(Item(const_cast<void*>(field), i), to);
}

void ListField::ReadCell(void* field, std::string_view cell, FieldReader& reader) const {
    if (ReadJsonCell(*this, field, cell, '[', reader)) return;
    // Tested apart, as SplitText gives one empty piece for an empty text and the list would get an
    // item.
    const auto pieces = Trim(cell).empty() ? std::vector<std::string_view>() : SplitText(cell, ",");
    const size_t count = Resize(field, pieces.size());
    for (size_t i = 0; i < count; i++) {
        FieldReader::Step step(reader, i);
        _item().ReadCell(Item(field, i), pieces[i], reader);
    }
}

void ListField::Copy(void* to, const void* from) const {
    const size_t count = Resize(to, Count(from));
    for (size_t i = 0; i < count; i++) _item().Copy(Item(to, i), Item(const_cast<void*>(from), i));
}

// Items have to come in order: an index inside the list overwrites, the one right behind it
// appends, and a larger one would leave a gap. If Append adds nothing, the second test fails and
// ends in the same fault.
void ListField::ReadItemCell(void* field, size_t index, std::string_view cell, FieldReader& reader) const {
    if (index == Count(field)) Append(field);
    if (index < Count(field))
        _item().ReadCell(Item(field, index), cell, reader);
    else
        reader.Fault("there is no item before this one");
}

// Here null has a meaning: it takes the value away. Write gives null for a missing value, so both
// directions agree.
void OptionalField::Read(void* field, const Json& from, FieldReader& reader) const {
    if (from.IsNull())
        Clear(field);
    else
        _value().Read(Make(field), from, reader);
}

void OptionalField::Write(const void* field, Json& to) const {
    if (const void* value = Value(field))
        _value().Write(value, to);
    else
        to = Json();
}

void OptionalField::Copy(void* to, const void* from) const {
    if (const void* value = Value(from))
        _value().Copy(Make(to), value);
    else
        Clear(to);
}

void MapField::Read(void* field, const Json& from, FieldReader& reader) const {
    if (from.IsNull()) return;
    if (!from.IsObject()) return reader.Fault("'" + from.Write() + "' is no object with named members");
    // The members replace the whole map and are not merged into it. A null or a wrong kind has
    // returned before and leaves it alone.
    Clear(field);
    for (const Json& member : from.Items()) {
        if (reader.IsRepeated(member, from)) continue;
        FieldReader::Step step(reader, member.Name());
        // JSON has only texts as names, so the key's own type reads it from a text: "12" becomes a
        // number, and an enumeration finds its name.
        const Json name(Json::Kind::Text, member.Name());
        // The key is read inside the call, as it has to be known before the map can place it. Add
        // then gives the place for the value.
        void* value = Add(field, [&](void* key) { _key().Read(key, name, reader); });
        _value().Read(value, member, reader);
    }
}

void MapField::Write(const void* field, Json& to) const {
    to = Json(Json::Kind::Object);
    Each(field, [&](const void* key, const void* value) {
        Json name;
        _key().Write(key, name);
        Json member;
        _value().Write(value, member);
        to.Add(name.Text(), std::move(member));
    });
}

// Reads pairs of key and value in the order in which Write puts them.
void MapField::Read(void* field, ByteReader& from) const {
    Clear(field);
    const size_t count = from.Count();
    for (size_t left = count; left > 0; left--)
        _value().Read(Add(field, [&](void* key) { _key().Read(key, from); }), from);
    // A repeated key adds no entry, so the map ends up smaller than the stored count. It was
    // emptied first, so nothing older can hide that.
    if (Count(field) != count) throw BadData("a key stands twice in a map");
}

void MapField::Write(const void* field, ByteWriter& to) const {
    to.Write(int32_t(Count(field)));
    Each(field, [&](const void* key, const void* value) {
        _key().Write(key, to);
        _value().Write(value, to);
    });
}

void MapField::Copy(void* to, const void* from) const {
    // Emptied before the source is read, so both must not be the same map.
    Clear(to);
    Each(from, [&](const void* key, const void* value) {
        _value().Copy(Add(to, [&](void* copy) { _key().Copy(copy, key); }), value);
    });
}
