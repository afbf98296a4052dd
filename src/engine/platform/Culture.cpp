/*
 * Works out the device's language and its ways to write dates and numbers. The language comes
 * straight from the environment, so it is found even where the system lacks that locale's data.
 * The formats come from the C library's locale and replace the defaults only if it has a thousands
 * separator.
 */
#include "engine/platform/Culture.h"

#include "base/Text.h"

#include <clocale>
#include <cstdlib>

#include <langinfo.h>

namespace Engine {

namespace {

// "%d.%m.%Y", as the system writes it, becomes "dd.MM.yyyy".
std::string DatePattern(std::string_view format)
{
    static constexpr std::pair<std::string_view, std::string_view> parts[] = {{"%d", "dd"}, {"%e", "d"},
        {"%-d", "d"}, {"%m", "MM"}, {"%-m", "M"}, {"%b", "MMM"}, {"%B", "MMMM"}, {"%y", "yy"},
        {"%Y", "yyyy"}};
    std::string pattern(format);
    for (auto [written, meant] : parts)
        pattern = Replace(pattern, written, meant);
    // "%m/%d/%y" becomes "MM/dd/yy", but a sign left over, as from "%A", means an unknown part,
    // and the default pattern is used.
    return pattern.find('%') == pattern.npos ? pattern : Culture().shortDate;
}

std::string Language()
{
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        std::string_view value = std::getenv(name) ? std::getenv(name) : "";
        // "C" is too short and "POSIX" has an S in third place, so the next variable gets its
        // turn; "de_DE.UTF-8" passes as "de".
        if (value.size() < 2 || (value.size() > 2 && value[2] != '_' && value[2] != '.'))
            continue;
        std::string language = ToLower(value.substr(0, 2));
        if (language == "zh") // which is written in two ways
            return value.starts_with("zh_TW") || value.starts_with("zh_HK") ? "zh-TW" : "zh-CN";
        return language == "nb" || language == "nn" ? "no" : language;
    }
    return Culture().language;
}

}

Culture Culture::OfDevice()
{
    Culture culture{.language = Language()};
    locale_t locale = newlocale(LC_ALL_MASK, "", nullptr);
    if (!locale)
        return culture;

    auto fact = [&](nl_item item) { return std::string(nl_langinfo_l(item, locale)); };
    if (std::string group = fact(THOUSEP); !group.empty()) { // the neutral locale has none
        culture.numbers = {.group = group, .point = fact(RADIXCHAR)};
        culture.shortDate = DatePattern(fact(D_FMT));
        // A locale without a 12-hour format counts hours to 24.
        culture.shortTime = fact(T_FMT_AMPM).empty() ? "HH:mm" : culture.shortTime;
    }
    freelocale(locale);
    return culture;
}

}
