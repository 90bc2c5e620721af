#include "game/shell/plural.h"

#include "game/shell/translations.h"

#include <algorithm>

static int russianForm(int count) {
    if (count / 10 % 10 == 1) return 2;
    const int last = count % 10;
    return last == 1 ? 0 : last >= 2 && last <= 4 ? 1 : 2;
}

std::string counted(std::string_view english, int count) {
    std::string forms = translated(english);
    const auto bars = std::ranges::count(forms, '|');
    for (int skip = bars == 2 ? russianForm(count) : bars == 1 && count != 1; skip > 0; --skip)
        forms.erase(0, forms.find('|') + 1);
    return forms.substr(0, forms.find('|'));
}
