#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One value of a JSON text. Numbers keep their own digits, objects the order of their members.
class Json {
public:
    enum class Kind : uint8_t { Null, False, True, Number, Text, List, Object };

    Json() = default;
    explicit Json(Kind kind) : _kind(kind) {}
    Json(Kind kind, std::string text) : _text(std::move(text)), _kind(kind) {}

    // Nothing when the text is not JSON; the place and reason then stand in fault.
    static std::optional<Json> Parse(std::string_view text, std::string* fault = nullptr);

    Kind Type() const { return _kind; }
    bool IsNull() const { return _kind == Kind::Null; }
    bool IsList() const { return _kind == Kind::List; }
    bool IsObject() const { return _kind == Kind::Object; }
    // A text, or the digits of a number.
    const std::string& Text() const { return _text; }
    const std::string& Name() const { return _name; }  // as a member of an object

    const std::vector<Json>& Items() const { return _items; }  // or members
    const Json* Find(std::string_view member) const;
    Json& Add(Json item) { return _items.emplace_back(std::move(item)); }
    Json& Add(std::string name, Json member) {
        member._name = std::move(name);
        return Add(std::move(member));
    }

    // Blanks and line breaks only when they are asked for.
    std::string Write(bool pretty = false) const;

private:
    friend class JsonBuilder;
    void Write(std::string& out, int indent) const;

    std::string _name, _text;
    std::vector<Json> _items;
    Kind _kind = Kind::Null;
};
