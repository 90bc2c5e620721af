/*
 * Writes numbers, dates and plural categories in the manner of the game's current language. The
 * language comes from the translations service, which must exist before most of these calls;
 * region turns it into a locale for ICU, and the functions outside the namespace format with that.
 */
#include "game/shell/regional.h"

#include "game/shell/config.h"
#include "game/shell/translations.h"

#include <algorithm>
#include <unicode/gregocal.h>
#include <unicode/numfmt.h>
#include <unicode/plurrule.h>
#include <unicode/smpdtfmt.h>

namespace {
bool inOneOf(std::initializer_list<std::string_view> languages) {
    return std::ranges::find(languages, config.classes.translations->newLang()) != languages.end();
}

icu::Locale region() {
    const auto& language = config.classes.translations->newLang();
    return language == "en" ? "en_GB" : language == "es_latin" ? "es_419" : language == "pt" ? "pt_BR" : language.c_str();
}

std::string plain(const icu::UnicodeString& text) {
    std::string result;
    return text.toUTF8String(result);
}

// The skeleton names only the parts wanted; ICU puts them in the locale's order. The result is
// empty if no format can be made.
std::string dated(const char* parts, UDate date) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::DateFormat> format(icu::DateFormat::createInstanceForSkeleton(parts, region(), error));
    if (U_FAILURE(error)) return {};
    format->setTimeZone(*icu::TimeZone::getGMT());
    icu::UnicodeString text;
    return plain(format->format(date, text));
}
} // namespace

std::string grouped(int64_t number) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createInstance(region(), error));
    icu::UnicodeString text;
    // Without a formatter the digits are returned ungrouped.
    if (U_FAILURE(error)) return std::to_string(number);
    format->format(number, text);
    return plain(text.findAndReplace(u"\u00A0", u"\u202F")); // the digits' own font has hardly any blank
}

// Hours do not wrap into days: 3725 gives 01:02:05 and 90000 gives 25:00:00.
std::string clockTime(int64_t seconds) {
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string shortDate(int year, int month, int day) {
    UErrorCode error = U_ZERO_ERROR;
    icu::GregorianCalendar calendar(*icu::TimeZone::getGMT(), error);
    // ICU counts months from 0, the caller from 1. Calendar and format both use GMT, so the day
    // cannot shift with the phone's time zone.
    calendar.set(year, month - 1, day, 12, 0, 0);
    const UDate date = calendar.getTime(error);
    if (inOneOf({"en"})) { // Britain's own September has four letters
        constexpr std::string_view months = "JanFebMarAprMayJunJulAugSepOctNovDec";
        // March starts at 3 * (3 - 1) = 6, so 5 March 2024 gives "05 Mar", then " 2024" on the
        // next line.
        return fmt::format("{:02} {}\n {}", day, months.substr(3 * static_cast<size_t>(month - 1), 3), year);
    }
    const auto itsYear = dated("y", date), itsDay = dated("MMMd", date);
    return inOneOf({"ja", "ko"}) ? itsYear + "\n " + itsDay : itsDay + "\n " + itsYear;
}

// In Russian 1 and 21 give "one", 3 gives "few" and 5 gives "many". On failure "other" leads
// counted to the last form.
std::string formFor(int count) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::PluralRules> rules(icu::PluralRules::forLocale(region(), error));
    return U_FAILURE(error) ? "other" : plain(rules->select(count));
}

std::string_view betweenWords() { return inOneOf({"ja", "th"}) ? "" : " "; }
