/*
 * Reads the table of layers from JSON, numbers the names and checks the rules about who meets
 * whom. The names must be registered before the rules are checked, since both checks ask
 * LayerNumber. Faults gather in the reader, and a table comes back only if there are none.
 */
#include "engine/physics/Layers.h"

#include "engine/scene/Template.h"

namespace {

constexpr int MostLayers = 32;

void Name(const LayerTable& table, FieldReader& reader) {
    std::vector<std::pair<std::string, int>> names{{"Default", 0}, {"UI", UILayer}};
    // The first name of the table gets UILayer + 1, the next UILayer + 2.
    for (const std::string& name : table.Layers) names.emplace_back(name, names.back().second + 1);
    if (names.back().second >= MostLayers) return reader.Fault("Layers: these are more than a mask has room for");
    NameLayers(names);
    // A name that is there twice has two numbers here but one in the lookup, so one of them
    // differs.
    for (const auto& [name, number] : names)
        if (LayerNumber(name) != number) reader.Fault("Layers: '" + name + "' is there already");
}

}  // namespace

std::optional<LayerTable> LayerTable::Read(const std::string& place, std::string_view text,
                                           std::vector<std::string>& faults) {
    LayerTable table;
    FieldReader reader(place, FieldReader::Unknown::Fault);
    std::string fault;
    if (const auto json = Json::Parse(text, &fault))
        ReadJson(table, *json, reader);
    else
        reader.Fault(fault);
    Name(table, reader);
    const auto test = [&](const std::string& name) {
        if (LayerNumber(name) < 0) reader.Fault("OnlyMeets: there is no layer '" + name + "'");
    };
    for (const auto& [name, others] : table.OnlyMeets) {
        test(name);
        for (const std::string& other : others) test(other);
    }
    faults.insert(faults.end(), reader.Faults().begin(), reader.Faults().end());
    return reader.Ok() ? std::optional(table) : std::nullopt;
}
