#include "engine/physics/LayerMask.h"

#include "engine/base/Log.h"
#include "engine/scene/Template.h"

LayerMask::LayerMask(std::initializer_list<std::string_view> names) {
    for (const auto name : names) {
        if (const int layer = LayerNumber(name); layer >= 0)
            Bits |= 1u << layer;
        else
            LogError("there is no layer '" + std::string(name) + "'");
    }
}

namespace {

class LayerMaskField final : public FieldType {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        LayerMask mask;
        if (from.Type() == Json::Kind::Number)
            ReadJson(mask.Bits, from, reader);
        else if (!from.IsList())
            reader.Fault("'" + from.Write() + "' is no list of layers");
        for (const Json& name : from.Items()) {
            const int layer = LayerNumber(name.Text());
            if (layer < 0)
                reader.Fault("there is no layer '" + name.Text() + "'");
            else
                mask.Bits |= 1u << layer;
        }
        *static_cast<LayerMask*>(field) = mask;
    }
    void Write(const void* field, Json& to) const override {
        to = Json(Json::Kind::Number, std::to_string(static_cast<const LayerMask*>(field)->Bits));
    }
    void Copy(void* to, const void* from) const override {
        *static_cast<LayerMask*>(to) = *static_cast<const LayerMask*>(from);
    }
};

}  // namespace

const FieldType& TypeOfField<LayerMask>::Get() {
    static const LayerMaskField type;
    return type;
}
