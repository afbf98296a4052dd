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

// Answers "en" for a language without a code.
std::string LanguageToIso6391(SystemLanguage language);

// Letter case does not count. An unknown code stands for English, and the log warns of it.
SystemLanguage Iso6391ToLanguage(std::string_view code);

}
