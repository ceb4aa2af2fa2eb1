#pragma once

#include "engine/assets/AssetField.h"
#include "engine/scene/Template.h"

class Assets;

// Lets the asset system load templates (const Template) by address.
void TeachTemplates(Assets& assets);

template <>
struct TypeOfField<std::shared_ptr<const Template>> {
    static const FieldType& Get() { return AssetField<const Template>::Get(); }
};
