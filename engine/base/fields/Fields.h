#pragma once

#include <array>
#include <cstddef>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Listed.h"
#include "engine/base/fields/Bytes.h"
#include "engine/base/fields/Enum.h"
#include "engine/base/fields/Json.h"
#include "engine/base/math/Math.h"

// Names the fields of a class once; templates, tables, replies, requests and people who look a field up by name
// all read them from here:
//
//     struct ActorData {
//         int32_t Index = 0;
//         std::string Name;
//         Vec2 ActorPosition;
//         FIELDS(Index, Name, Column(ActorPosition, "Position"))
//     };
//
// FIELDS_OF(Base, ...) puts the base's own fields first.
#define FIELDS(...)                                             \
    template <class FieldVisitor>                               \
    void VisitFields(FieldVisitor& visitor) {                   \
        visitor.Visit(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
    }
#define FIELDS_OF(Base, ...)                                    \
    template <class FieldVisitor>                               \
    void VisitFields(FieldVisitor& visitor) {                   \
        Base::VisitFields(visitor);                             \
        visitor.Visit(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
    }

// Where a reader stands and what it found wrong. Faults are collected, so that one run names them all.
class FieldReader {
public:
    // What the members of a text do that no field knows: nothing in replies, a fault in content.
    enum class Unknown { Ignore, Fault };

    explicit FieldReader(std::string place = "", Unknown unknown = Unknown::Ignore)
        : _place(std::move(place)),
          _unknown(unknown) {}

    void Fault(std::string_view what) { FaultAt(Place(), what); }
    void FaultAt(std::string_view place, std::string_view what);
    std::string Place() const;
    const std::vector<std::string>& Faults() const { return _faults; }
    bool Ok() const { return _faults.empty(); }
    bool NamesUnknown() const { return _unknown == Unknown::Fault; }
    // A member that content names a second time: a fault, and whoever reads the object leaves it out.
    bool IsRepeated(const Json& member, const Json& object);

    // One step down, for as long as it lives.
    class Step {
    public:
        Step(FieldReader& reader, std::string_view name) : Step(reader, name, -1) {}
        Step(FieldReader& reader, size_t index) : Step(reader, {}, int(index)) {}
        ~Step() { _reader._step = _outer; }
        Step(const Step&) = delete;

    private:
        friend class FieldReader;
        Step(FieldReader& reader, std::string_view name, int index)
            : _reader(reader),
              _outer(reader._step),
              _name(name),
              _index(index) {
            reader._step = this;
        }
        FieldReader& _reader;
        Step* _outer;
        std::string_view _name;
        int _index;
    };

    // For kinds of fields that need to know more, as references between objects do.
    void* Context = nullptr;

private:
    std::string _place;
    Unknown _unknown;
    Step* _step = nullptr;
    std::vector<std::string> _faults;
};

// What can be done with one kind of field, whatever its class.
class FieldType {
public:
    virtual ~FieldType() = default;
    virtual void Read(void* field, const Json& from, FieldReader& reader) const = 0;
    virtual void Write(const void*, Json&) const {}  // nothing of what has no text, as an asset
    virtual void Read(void* field, ByteReader& from) const;
    virtual void Write(const void* field, ByteWriter& to) const;
    // A copy of its own: what the field refers to inside a tree that is being copied is found in the copy.
    virtual void Copy(void* to, const void* from) const = 0;
    // A cell of a table source. Lists split at commas.
    virtual void ReadCell(void* field, std::string_view cell, FieldReader& reader) const;
    // One item of a list that has a column for each.
    virtual void ReadItemCell(void* field, size_t index, std::string_view cell, FieldReader& reader) const;
};

// One whose copy is simply equal.
template <class T>
class PlainField : public FieldType {
public:
    void Copy(void* to, const void* from) const final { *static_cast<T*>(to) = *static_cast<const T*>(from); }
};

struct FieldInfo {
    std::string Name;
    size_t Offset = 0;
    const FieldType* Type = nullptr;
    std::string Column;  // in table sources, when it differs
    std::string Alias;   // another name that texts may use
    bool OnlyInColumns = false;
    bool IsOptional = false;

    void* In(void* object) const { return static_cast<char*>(object) + Offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + Offset; }
};

// The fields of one class, in the order in which they are named.
class ClassFields {
public:
    const std::vector<FieldInfo>& Fields() const { return _fields; }
    const FieldInfo* Find(std::string_view name) const;

    // What a column of a table source fills: a field, or one item of it.
    struct ColumnPlace {
        const FieldInfo* Field = nullptr;
        int Item = -1;
    };
    ColumnPlace FindColumn(std::string_view name) const;

    // One member may be none of the fields' business.
    void Read(void* object, const Json& from, FieldReader& reader, std::string_view except = {}) const;
    void Write(const void* object, Json& to) const;
    void Read(void* object, ByteReader& from) const;
    void Write(const void* object, ByteWriter& to) const;
    void Copy(void* to, const void* from) const;

private:
    friend class FieldCollector;
    std::vector<FieldInfo> _fields;
};

template <class T>
const ClassFields& ClassOf();

template <class T>
struct TypeOfField;  // specialise it to teach a new kind of field: static const FieldType& Get()

// Colours that texts may write by name instead of in numbers.
void NameColors(std::map<std::string, Color, std::less<>> names);
const Color* FindColor(std::string_view name);

// --- Options, written around a member inside FIELDS ---

template <class T>
struct FieldOption {
    T& Member;
    const char* Column = nullptr;
    const char* Alias = nullptr;
    bool OnlyInColumns = false;
    bool IsOptional = false;
};
template <class T>
struct IsFieldOption : std::false_type {};
template <class T>
struct IsFieldOption<FieldOption<T>> : std::true_type {};

template <class T>
auto AsOption(T& member) {
    if constexpr (IsFieldOption<std::remove_const_t<T>>::value)
        return member;
    else
        return FieldOption<T>{member};
}
// The column of table sources that fills the member. "Reward[1]" stands for Reward1, Reward2 ..., an item each.
template <class T>
auto Column(T&& member, const char* name) {
    auto option = AsOption(member);
    option.Column = name;
    return option;
}
// Another name that texts may use for it.
template <class T>
auto Alias(T&& member, const char* name) {
    auto option = AsOption(member);
    option.Alias = name;
    return option;
}
// A part that the template of a view or a cell may lack.
template <class T>
auto Optional(T&& member) {
    auto option = AsOption(member);
    option.IsOptional = true;
    return option;
}
template <class T>
auto OnlyColumns(T&& member) {
    auto option = AsOption(member);
    option.OnlyInColumns = true;
    return option;
}

class FieldCollector {
public:
    FieldCollector(ClassFields& info, const void* object) : _info(info), _object(object) {}

    template <class... Members>
    void Visit(const char* names, Members&&... members) {
        const Found found[] = {Find(members)...};
        Add(names, found);
    }
    void Visit(const char*) {}

private:
    struct Found {
        const void* Member;
        const FieldType& (*Type)();
        const char* Column;
        const char* Alias;
        bool OnlyInColumns;
        bool IsOptional;
    };
    template <class T>
    static Found Find(T& member) {
        const auto option = AsOption(member);
        using Member = std::remove_cvref_t<decltype(option.Member)>;
        return {&option.Member, &TypeOfField<Member>::Get, option.Column,
                option.Alias,   option.OnlyInColumns,      option.IsOptional};
    }
    void Add(std::string_view names, std::span<const Found> found);

    ClassFields& _info;
    const void* _object;
};

template <class T>
concept HasFields = requires(T& object, FieldCollector& collector) { object.VisitFields(collector); };

template <class T>
const ClassFields& ClassOf() {
    static const ClassFields fields = [] {
        ClassFields made;
        if constexpr (HasFields<T>) {
            // Only the places of the members are asked for, no object is made.
            alignas(T) static char place[sizeof(T)];
            FieldCollector collector(made, place);
            reinterpret_cast<T*>(place)->VisitFields(collector);
        }
        return made;
    }();
    return fields;
}

// --- Kinds of fields ---

template <class T>
    requires std::is_arithmetic_v<T>
struct TypeOfField<T> {
    static const FieldType& Get();
};
template <>
struct TypeOfField<std::string> {
    static const FieldType& Get();
};
template <>
struct TypeOfField<Vec2> {
    static const FieldType& Get();
};
template <>
struct TypeOfField<Vec3> {
    static const FieldType& Get();
};
template <>
struct TypeOfField<Color> {
    static const FieldType& Get();
};

// By name, by number, or several names of a flag set with "|" between them.
class EnumField final : public FieldType {
public:
    EnumField(const EnumInfo& info, const FieldType& number) : _info(info), _number(number) {}
    void Read(void* field, const Json& from, FieldReader& reader) const override;
    void Write(const void* field, Json& to) const override { _number.Write(field, to); }
    void Read(void* field, ByteReader& from) const override { _number.Read(field, from); }
    void Write(const void* field, ByteWriter& to) const override { _number.Write(field, to); }
    void Copy(void* to, const void* from) const override { _number.Copy(to, from); }
    void ReadCell(void* field, std::string_view cell, FieldReader& reader) const override;

private:
    bool ReadNames(void* field, std::string_view names) const;
    const EnumInfo& _info;
    const FieldType& _number;
};
template <NamedEnum T>
struct TypeOfField<T> {
    static const FieldType& Get() {
        static const EnumField type(EnumOf<T>(), TypeOfField<std::underlying_type_t<T>>::Get());
        return type;
    }
};

class RecordField : public FieldType {
public:
    explicit RecordField(const ClassFields& (*info)()) : _info(info) {}
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        _info().Read(field, from, reader);
    }
    void Write(const void* field, Json& to) const override { _info().Write(field, to); }
    void Read(void* field, ByteReader& from) const override { _info().Read(field, from); }
    void Write(const void* field, ByteWriter& to) const override { _info().Write(field, to); }
    void Copy(void* to, const void* from) const override { _info().Copy(to, from); }
    // A JSON object, or the values of the first fields: "3,5", and with lists among them "3;1,2,5;8".
    void ReadCell(void* field, std::string_view cell, FieldReader& reader) const override;

private:
    const ClassFields& (*_info)();
};
template <HasFields T>
struct TypeOfField<T> {
    static const FieldType& Get() {
        static const RecordField type(&ClassOf<T>);
        return type;
    }
};

// Lists of any kind. What is stored replaces what the constructor made; an array of fixed size keeps its defaults
// where the stored one is shorter.
class ListField : public FieldType {
public:
    explicit ListField(const FieldType& (*item)()) : _item(item) {}
    void Read(void* field, const Json& from, FieldReader& reader) const override;
    void Write(const void* field, Json& to) const override;
    void Read(void* field, ByteReader& from) const override;
    void Write(const void* field, ByteWriter& to) const override;
    void Copy(void* to, const void* from) const override;
    // A JSON list, or the items with commas between them.
    void ReadCell(void* field, std::string_view cell, FieldReader& reader) const override;
    void ReadItemCell(void* field, size_t index, std::string_view cell, FieldReader& reader) const override;

protected:
    virtual size_t Count(const void* list) const = 0;
    virtual size_t Resize(void* list, size_t count) const = 0;  // gives the count that there is room for
    virtual void Append(void* list) const = 0;
    virtual void* Item(void* list, size_t index) const = 0;

private:
    const FieldType& (*_item)();
};

template <class List>
class ListFieldOf : public ListField {
public:
    ListFieldOf() : ListField(&TypeOfField<typename List::value_type>::Get) {}

protected:
    size_t Count(const void* list) const override { return static_cast<const List*>(list)->size(); }
    size_t Resize(void* list, size_t count) const override {
        auto& items = *static_cast<List*>(list);
        if constexpr (requires { items.resize(count); }) {
            items.clear();
            items.resize(count);
        }
        return std::min(count, items.size());
    }
    void Append(void* list) const override {
        if constexpr (requires(List& items) { items.emplace_back(); }) static_cast<List*>(list)->emplace_back();
    }
    void* Item(void* list, size_t index) const override { return &(*static_cast<List*>(list))[index]; }
};
template <class T>
struct TypeOfField<std::vector<T>> {
    static const FieldType& Get() {
        static const ListFieldOf<std::vector<T>> type;
        return type;
    }
};
// Yes and no have no address of their own inside a vector.
template <>
struct TypeOfField<std::vector<bool>>;
template <class T, size_t N>
struct TypeOfField<std::array<T, N>> {
    static const FieldType& Get() {
        static const ListFieldOf<std::array<T, N>> type;
        return type;
    }
};

// Something that may be absent: null, or a member that is not there.
class OptionalField : public FieldType {
public:
    explicit OptionalField(const FieldType& (*value)()) : _value(value) {}
    void Read(void* field, const Json& from, FieldReader& reader) const override;
    void Write(const void* field, Json& to) const override;
    void Copy(void* to, const void* from) const override;

protected:
    virtual const void* Value(const void* field) const = 0;  // none when absent
    virtual void* Make(void* field) const = 0;
    virtual void Clear(void* field) const = 0;

private:
    const FieldType& (*_value)();
};
template <class Holder, class T>
class OptionalFieldOf final : public OptionalField {
public:
    OptionalFieldOf() : OptionalField(&TypeOfField<T>::Get) {}

protected:
    const void* Value(const void* field) const override {
        const auto& holder = *static_cast<const Holder*>(field);
        return holder ? &*holder : nullptr;
    }
    void* Make(void* field) const override {
        auto& holder = *static_cast<Holder*>(field);
        if constexpr (std::is_same_v<Holder, std::optional<T>>)
            holder.emplace();
        else
            holder = Holder(new T());
        return &*holder;
    }
    void Clear(void* field) const override { static_cast<Holder*>(field)->reset(); }
};
template <class T>
struct TypeOfField<std::optional<T>> {
    static const FieldType& Get() {
        static const OptionalFieldOf<std::optional<T>, T> type;
        return type;
    }
};
template <class T>
struct TypeOfField<std::shared_ptr<T>> {
    static const FieldType& Get() {
        static const OptionalFieldOf<std::shared_ptr<T>, T> type;
        return type;
    }
};

// Objects whose member names are the keys.
class MapField : public FieldType {
public:
    MapField(const FieldType& (*key)(), const FieldType& (*value)()) : _key(key), _value(value) {}
    void Read(void* field, const Json& from, FieldReader& reader) const override;
    void Write(const void* field, Json& to) const override;
    void Read(void* field, ByteReader& from) const override;
    void Write(const void* field, ByteWriter& to) const override;
    void Copy(void* to, const void* from) const override;

protected:
    using Visit = std::function<void(const void* key, const void* value)>;
    virtual void Clear(void* map) const = 0;
    virtual size_t Count(const void* map) const = 0;
    virtual void Each(const void* map, const Visit& visit) const = 0;
    // Lets fill write the key, then gives the place of its value.
    virtual void* Add(void* map, const std::function<void(void* key)>& fill) const = 0;

private:
    const FieldType& (*_key)();
    const FieldType& (*_value)();
};
template <class Map>
class MapFieldOf final : public MapField {
public:
    MapFieldOf()
        : MapField(&TypeOfField<typename Map::key_type>::Get, &TypeOfField<typename Map::mapped_type>::Get) {}

protected:
    void Clear(void* map) const override { static_cast<Map*>(map)->clear(); }
    size_t Count(const void* map) const override { return static_cast<const Map*>(map)->size(); }
    void Each(const void* map, const Visit& visit) const override {
        for (const auto& [key, value] : *static_cast<const Map*>(map)) visit(&key, &value);
    }
    void* Add(void* map, const std::function<void(void* key)>& fill) const override {
        typename Map::key_type key{};
        fill(&key);
        return &(*static_cast<Map*>(map))[key];
    }
};
template <class K, class V>
struct TypeOfField<std::map<K, V>> {
    static const FieldType& Get() {
        static const MapFieldOf<std::map<K, V>> type;
        return type;
    }
};

// --- Classes that are made by name ---

// What there is of one kind: nodes, components, launchers. An explicit table, since a linker may drop
// initialisers.
template <class Base>
struct MadeByName {
    std::string_view Name;
    std::unique_ptr<Base> (*Make)();
    const ClassFields& (*Class)();
};
template <class T, class Base>
MadeByName<Base> Entry(std::string_view name) {
    return {name, []() -> std::unique_ptr<Base> { return std::make_unique<T>(); }, &ClassOf<T>};
}

template <class Base>
class NameTable {
public:
    NameTable(std::initializer_list<MadeByName<Base>> entries = {}) { Add(entries); }
    void Add(std::initializer_list<MadeByName<Base>> entries) {
        for (const auto& entry : entries) _entries.emplace(entry.Name, entry);
    }
    const MadeByName<Base>* Find(std::string_view name) const {
        const auto it = _entries.find(name);
        return it == _entries.end() ? nullptr : &it->second;
    }
    const auto& Entries() const { return _entries; }

private:
    std::map<std::string_view, MadeByName<Base>> _entries;
};

// An object whose class the text names: {"is": "MoveStraight", "Speed": 3}. The base class tells what there is
// with `static const NameTable<Base>& Kinds()` and keeps the entry that made it in `const MadeByName<Base>* Kind`.
template <class Base>
class NamedObjectField final : public FieldType {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        auto& object = *static_cast<std::unique_ptr<Base>*>(field);
        object.reset();
        if (from.IsNull()) return;
        const Json* name = from.Find("is");
        const auto* kind = name ? Base::Kinds().Find(name->Text()) : nullptr;
        if (!kind)
            return reader.Fault("there is no '" + (name ? name->Text() : "") + "'; there are: " +
                                Listed(Base::Kinds().Entries(), [](const auto& it) { return it.first; }));
        object = Make(*kind);
        kind->Class().Read(Whole(object), from, reader, "is");
    }
    void Write(const void* field, Json& to) const override {
        const auto& object = *static_cast<const std::unique_ptr<Base>*>(field);
        if (!object) return;
        to = Json(Json::Kind::Object);
        to.Add("is", Json(Json::Kind::Text, std::string(object->Kind->Name)));
        Json members;
        object->Kind->Class().Write(Whole(object), members);
        for (const Json& member : members.Items()) to.Add(member.Name(), member);
    }
    void Copy(void* to, const void* from) const override {
        const auto& original = *static_cast<const std::unique_ptr<Base>*>(from);
        auto& copy = *static_cast<std::unique_ptr<Base>*>(to);
        copy.reset();
        if (!original) return;
        copy = Make(*original->Kind);
        original->Kind->Class().Copy(Whole(copy), Whole(original));
    }

private:
    // Fields are counted from the start of the whole object, which need not begin with this base.
    static void* Whole(const std::unique_ptr<Base>& object) { return dynamic_cast<void*>(object.get()); }
    static std::unique_ptr<Base> Make(const MadeByName<Base>& kind) {
        auto object = kind.Make();
        object->Kind = &kind;
        return object;
    }
};
template <class Base>
    requires requires { Base::Kinds(); }
struct TypeOfField<std::unique_ptr<Base>> {
    static const FieldType& Get() {
        static const NamedObjectField<Base> type;
        return type;
    }
};

// What can't be made leaves no gap, so whoever walks the list finds an object in every place.
template <class Base>
class NamedObjectsField final : public ListFieldOf<std::vector<std::unique_ptr<Base>>> {
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        ListField::Read(field, from, reader);
        std::erase(*static_cast<std::vector<std::unique_ptr<Base>>*>(field), nullptr);
    }
};
template <class Base>
    requires requires { Base::Kinds(); }
struct TypeOfField<std::vector<std::unique_ptr<Base>>> {
    static const FieldType& Get() {
        static const NamedObjectsField<Base> type;
        return type;
    }
};

// --- For everyone ---

template <class T>
void ReadJson(T& object, const Json& from, FieldReader& reader) {
    TypeOfField<T>::Get().Read(&object, from, reader);
}
template <class T>
Json ToJson(const T& object) {
    Json json;
    TypeOfField<T>::Get().Write(&object, json);
    return json;
}
template <class T>
void ReadBytes(T& object, ByteReader& from) {
    TypeOfField<T>::Get().Read(&object, from);
}
template <class T>
void WriteBytes(const T& object, ByteWriter& to) {
    TypeOfField<T>::Get().Write(&object, to);
}
