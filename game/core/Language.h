#pragma once

#include "engine/base/Reactive.h"
#include "engine/base/fields/Enum.h"

// With the numbers that saved settings hold.
ENUM(eSystemLanguage, int32_t, Chinese = 6, English = 10, French = 14, German = 15, Japanese = 22, Korean = 23,
     Spanish = 34, ChineseSimplified = 40, ChineseTraditional = 41)

// The language of every text that is fetched from now on. The options change it.
inline ReactiveProperty<eSystemLanguage> CurrentLanguage{eSystemLanguage::English};
