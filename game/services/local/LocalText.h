#pragma once

#include <string>

#include "game/core/Language.h"

// What a local provider says. It brings its own texts, as the service of a phone does, and has them before any
// table is loaded.
struct LocalText {
    const char *en, *jp, *kr, *tc;

    std::string Get() const {
        switch (CurrentLanguage.Value()) {
        case eSystemLanguage::Japanese: return jp;
        case eSystemLanguage::Korean: return kr;
        case eSystemLanguage::ChineseTraditional: return tc;
        default: return en;
        }
    }
};

constexpr LocalText CancelText{"Cancel", "キャンセル", "취소", "取消"};
