// For a text that is smaller in a few languages than their usual factor makes it.
//
//   .size = 50 * byLanguage({{"ja", 0.8f}, {"pt", 0.95f}})
#pragma once
#include "game/shell/config.h"
#include "game/shell/translations.h"

inline float byLanguage(std::initializer_list<std::pair<std::string_view, float>> factors) {
    for (const auto& [language, factor] : factors)
        if (config.classes.translations->newLang() == language) return factor;
    return 1;
}
