/*
 * Serves widgets their texts by key, with a number that tells languages and load states apart.
 */
#pragma once

#include "engine/base/Services.h"
#include "engine/ui/UIStyle.h"
#include "game/core/Language.h"
#include "game/data/TextTable.h"

// The text table, as widgets ask it.
class UITexts final : public ITextTable {
public:
    std::string TextOf(const std::string& key) const override { return TextTable::Get(key); }
    int Language() const override {
        const auto* table = Services::Current().Try<TextTable>();
        // Language 3 gives 6 before the table has loaded and 7 after.
        return int(CurrentLanguage.Value()) * 2 + (table && table->IsLoadCompleted());
    }
};
