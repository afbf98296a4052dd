#pragma once

#include "base/Event.h"
#include "base/Map.h"

namespace ZandorraSDK {

// The texts of the kit's own windows, apart from those of the game. Each language has a folder in
// `content/sdk/texts`, and each sheet a file there: one JSON object of keys and texts.
class Localization final : public Tracked {
public:
    Event<const std::string&> LANGUAGE_CHANGED;

    Localization() { SetLanguage("en"); }

    // By its two letters.
    void SetLanguage(std::string_view languageCode);
    const std::string& GetLanguage() const { return _language; }
    static bool IsLanguageAvailable(std::string_view languageCode);

    bool HasKey(std::string_view key, std::string_view sheet = "main") const;
    // "#key#" if it is missing.
    std::string GetText(std::string_view key, std::string_view sheet = "main") const;

private:
    const String* Find(std::string_view key, std::string_view sheet) const;

    std::string _language;
    Map<String, Map<String, String>> _sheets;
};

}
