/*
 * Turns JSON text into a tree of values and back. The parser of nlohmann::json reports what it
 * meets as events, and a builder hangs each value under the innermost list or object that is still
 * open. Numbers stay text on the way, so writing gives back their digits without a detour through
 * double. A refused event ends the parse, and the builder's fault then tells why.
 */
#include "engine/base/fields/Json.h"

#include <nlohmann/json.hpp>

// Hears the parser's events, so that numbers keep their digits.
class JsonBuilder {
public:
    using number_integer_t = int64_t;
    using number_unsigned_t = uint64_t;
    using number_float_t = double;
    using string_t = std::string;
    using binary_t = nlohmann::json::binary_t;

    Json Root;
    std::string Fault;

    bool null() { return Put(Json(Json::Kind::Null)); }
    bool boolean(bool value) { return Put(Json(value ? Json::Kind::True : Json::Kind::False)); }
    bool number_integer(int64_t value) { return Put(Json(Json::Kind::Number, std::to_string(value))); }
    bool number_unsigned(uint64_t value) { return Put(Json(Json::Kind::Number, std::to_string(value))); }
    // The library writes the point as the process's locale does.
    bool number_float(double, std::string digits) {
        const size_t point = digits.find_first_not_of("+-0123456789eE");
        if (point != digits.npos) digits[point] = '.';
        return Put(Json(Json::Kind::Number, std::move(digits)));
    }
    bool string(std::string& text) { return Put(Json(Json::Kind::Text, std::move(text))); }
    // JSON text has no binary values; only the library's binary formats bring them.
    bool binary(binary_t&) { return false; }
    bool start_object(size_t) { return Open(Json::Kind::Object); }
    bool start_array(size_t) { return Open(Json::Kind::List); }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }
    // Kept until the value follows, which takes the name along in Put.
    bool key(std::string& name) {
        _name = std::move(name);
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) {
        // From "line 2, column 1: ..." on; before that stands the library's number for it.
        const std::string_view what = error.what();
        // The 4 skips " at ", so that the text begins with "line". A message without a place is
        // kept whole.
        Fault = what.substr(what.contains(" at line ") ? what.find(" at line ") + 4 : 0);
        return false;
    }

private:
    // The first value of all becomes the root; later ones go into the innermost open list or
    // object.
    bool Put(Json value) {
        if (_open.empty())
            Root = std::move(value);
        else if (_open.back()->IsObject())
            _open.back()->Add(std::move(_name), std::move(value));
        else
            _open.back()->Add(std::move(value));
        return true;
    }
    bool Open(Json::Kind kind) {
        // Whoever reads, writes, copies or frees a value goes down its depth on the stack.
        constexpr size_t Deepest = 200;
        // With 200 open, one more is refused before it is stored. Returning false stops the parser
        // at once, so this fault is not overwritten.
        if (_open.size() == Deepest) {
            Fault = "it is nested more than " + std::to_string(Deepest) + " deep";
            return false;
        }
        Put(Json(kind));
        // The pointer stays good although it points into a vector: a parent gets no further items
        // until this child is closed and its pointer is gone.
        _open.push_back(_open.empty() ? &Root : &_open.back()->_items.back());
        return true;
    }
    bool Close() {
        _open.pop_back();
        return true;
    }
    // From the root to the innermost open value; empty before the root is opened and after it is
    // closed.
    std::vector<Json*> _open;
    std::string _name;
};

namespace {

void WriteText(std::string& out, std::string_view text) {
    out += '"';
    // The cast matters where char is signed: the bytes of UTF-8 text from 0x80 on would otherwise
    // be negative and be taken for control characters.
    for (const char c : text) {
        if (c == '"' || c == '\\') {
            out += '\\';
            out += c;
        } else if (uint8_t(c) >= 0x20) {
            out += c;
        } else {
            static constexpr char digits[] = "0123456789abcdef";
            if (c == '\n')
                out += "\\n";
            else
                out += std::string("\\u00") + digits[c >> 4 & 15] + digits[c & 15];
        }
    }
    out += '"';
}

}  // namespace

std::optional<Json> Json::Parse(std::string_view text, std::string* fault) {
    JsonBuilder builder;
    if (nlohmann::json::sax_parse(text, &builder)) return std::move(builder.Root);
    if (fault) *fault = builder.Fault;
    return std::nullopt;
}

// Searches in order, so of two members with the same name the first is found. The pointer is good
// only until items are added or the value goes away.
const Json* Json::Find(std::string_view member) const {
    for (const Json& item : _items)
        if (item._name == member) return &item;
    return nullptr;
}

std::string Json::Write(bool pretty) const {
    std::string out;
    // An indent of -1 means no line breaks and is handed down unchanged; from 0 on it is the
    // depth.
    Write(out, pretty ? 0 : -1);
    return out;
}

void Json::Write(std::string& out, int indent) const {
    const auto line = [&](int depth) {
        if (depth >= 0) {
            out += '\n';
            out.append(size_t(depth) * 2, ' ');
        }
    };
    switch (_kind) {
    case Kind::Null: out += "null"; return;
    case Kind::False: out += "false"; return;
    case Kind::True: out += "true"; return;
    case Kind::Number: out += _text; return;
    case Kind::Text: WriteText(out, _text); return;
    case Kind::List:
    case Kind::Object: break;
    }
    const int inner = indent < 0 ? -1 : indent + 1;
    out += _kind == Kind::List ? '[' : '{';
    for (const Json& item : _items) {
        if (&item != &_items.front()) out += ',';
        line(inner);
        if (_kind == Kind::Object) {
            WriteText(out, item._name);
            out += indent < 0 ? ":" : ": ";
        }
        item.Write(out, inner);
    }
    // Only after items, so that an empty list stays "[]" in pretty text too.
    if (!_items.empty()) line(indent);
    out += _kind == Kind::List ? ']' : '}';
}
