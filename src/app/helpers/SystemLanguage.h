#pragma once

#include "base/Enum.h"

namespace Game {

// The languages that a device can be set to. The player's choice is stored by its name here.
ENUM(SystemLanguage, (Afrikaans), (Arabic), (Basque), (Belarusian), (Bulgarian), (Catalan), (Chinese),
    (Czech), (Danish), (Dutch), (English), (Estonian), (Faroese), (Finnish), (French), (German), (Greek),
    (Hebrew), (Hungarian), (Icelandic), (Indonesian), (Italian), (Japanese), (Korean), (Latvian),
    (Lithuanian), (Norwegian), (Polish), (Portuguese), (Romanian), (Russian), (SerboCroatian), (Slovak),
    (Slovenian), (Spanish), (Swedish), (Thai), (Turkish), (Ukrainian), (Vietnamese), (ChineseSimplified),
    (ChineseTraditional), (Hindi), (Unknown));

// "en" where a language has no code.
std::string LanguageToIso6391(SystemLanguage language);

// Letter case does not count. English, with a warning, for an unknown code.
SystemLanguage Iso6391ToLanguage(std::string_view code);

}
