#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/fields/Fields.h"

class Font;

// One kind of text, as templates name it: "Style": "Title".
struct TextKind {
    float Size = 26;
    Color Tint;
    bool Bold = false;
    float Outline = 0;
    Color OutlineColor;
    FIELDS(Size, Tint, Bold, Outline, OutlineColor)
};
template <>
struct TypeOfField<const TextKind*> {
    static const FieldType& Get();
};

// The look that all screens share: colours by name, kinds of text, the font. Read before any template.
class UIStyle {
public:
    static UIStyle& Current();

    bool Read(const std::string& place, std::string_view json, std::vector<std::string>& faults);
    const TextKind* Find(std::string_view kind) const;

    std::shared_ptr<const Font> Font;  // with fallbacks for what it lacks

private:
    friend class TextKindField;
    std::map<std::string, TextKind, std::less<>> _texts{{"Body", {}}};
};

// The game's text table, as far as widgets need it.
class ITextTable {
public:
    virtual ~ITextTable() = default;
    virtual std::string TextOf(const std::string& key) const = 0;
    // Another number after each change of language: texts then ask again.
    virtual int Language() const = 0;
};
