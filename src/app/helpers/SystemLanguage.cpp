/*
 * Translates between languages and their codes with one table, where the number of a language is
 * its index. The codes must therefore keep the order of the enum.
 */
#include "app/helpers/SystemLanguage.h"

#include "base/Text.h"
#include "framework/log/Log.h"

namespace Game {

// In the order of the languages.
static constexpr std::string_view codes[] = {"af", "ar", "eu", "be", "bg", "ca", "zh-CN", "cs", "da", "nl",
    "en", "et", "fo", "fi", "fr", "de", "el", "he", "hu", "is", "id", "it", "ja", "ko", "lv", "lt", "no",
    "pl", "pt", "ro", "ru", "sr", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi", "zh-CN", "zh-TW"};

std::string LanguageToIso6391(SystemLanguage language)
{
    auto index = size_t(language);
    // Hindi and Unknown lie behind the end of the table.
    return std::string(index < std::size(codes) ? codes[index] : "en");
}

SystemLanguage Iso6391ToLanguage(std::string_view code)
{
    // The first match wins: "zh-CN" is listed twice and yields Chinese, not ChineseSimplified.
    for (size_t index = 0; index < std::size(codes); ++index) {
        if (EqualsIgnoringCase(code, codes[index]))
            return SystemLanguage(index);
    }
    Log::Warning(LogChannel::Localization, "Can't parse languageCode:'{}'!", code);
    return SystemLanguage::English;
}

}
