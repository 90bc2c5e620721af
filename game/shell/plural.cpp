/*
 * Picks a word's form by cutting away the forms before it and whatever follows the next bar.
 */
#include "game/shell/plural.h"

#include "game/shell/regional.h"
#include "game/shell/translations.h"

#include <algorithm>

std::string counted(std::string_view english, int count) {
    std::string forms = translated(english);
    const auto form = formFor(count);
    const auto bars = std::ranges::count(forms, '|');
    // Anything but "one" and "few" takes the last form. A cell without bars comes back whole.
    for (auto skip = form == "one" ? 0 : form == "few" ? 1 : bars; skip > 0; --skip) forms.erase(0, forms.find('|') + 1);
    return forms.substr(0, forms.find('|'));
}
