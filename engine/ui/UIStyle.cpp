/*
 * Reads the shared look from JSON into named colours, named lengths and kinds of text, and lets
 * template fields refer to a kind by its name. Read fills the map of the single style; the field
 * type looks names up there through Find and stores plain pointers into it. So the style has to be
 * read before whatever names its kinds.
 */
#include "engine/ui/UIStyle.h"

#include "engine/base/Listed.h"
#include "engine/base/fields/NamedLengths.h"

class TextKindField final : public PlainField<const TextKind*> {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        const TextKind* kind = UIStyle::Current().Find(from.Text());
        if (kind) {
            *static_cast<const TextKind**>(field) = kind;
            return;
        }
        // The field keeps the value it had.
        reader.Fault("there is no kind of text '" + from.Text() + "'; there are: " +
                     Listed(UIStyle::Current()._texts, [](const auto& it) { return it.first; }));
    }
};

const FieldType& TypeOfField<const TextKind*>::Get() {
    static const TextKindField type;
    return type;
}

UIStyle& UIStyle::Current() {
    static UIStyle style;
    return style;
}

const TextKind* UIStyle::Find(std::string_view kind) const {
    const auto it = _texts.find(kind);
    return it == _texts.end() ? nullptr : &it->second;
}

bool UIStyle::Read(const std::string& place, std::string_view text, std::vector<std::string>& faults) {
    std::string fault;
    const auto json = Json::Parse(text, &fault);
    // Text that can't be parsed leaves the style untouched; faults found further down do not undo
    // what was read before them.
    if (!json) {
        faults.push_back(place + ": " + fault);
        return false;
    }

    FieldReader reader(place, FieldReader::Unknown::Fault);
    if (const Json* colors = json->Find("Colors")) {
        std::map<std::string, Color, std::less<>> named;
        for (const Json& color : colors->Items()) ReadJson(named[color.Name()], color, reader);
        NameColors(std::move(named));
    }
    std::map<std::string, float, std::less<>> lengths;
    for (const char* group : {"Spacing", "Sizes"})
        if (const Json* named = json->Find(group))
            for (const Json& length : named->Items()) ReadJson(lengths[length.Name()], length, reader);
    NameLengths(std::move(lengths));
    // A kind that is read again starts from the defaults, so nothing of its earlier values stays.
    // Its place in the map remains the same, and pointers that fields already hold see the new
    // values.
    if (const Json* texts = json->Find("Texts"))
        for (const Json& kind : texts->Items()) ReadJson(_texts[kind.Name()] = {}, kind, reader);
    faults.insert(faults.end(), reader.Faults().begin(), reader.Faults().end());
    return reader.Ok();
}
