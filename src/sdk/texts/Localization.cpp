/*
 * Loads the texts of one language at a time and looks them up by sheet and key. SetLanguage fills
 * the sheets, from which HasKey and GetText read through Find.
 */
#include "sdk/texts/Localization.h"

#include "base/Record.h"
#include "base/Text.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"

#include <filesystem>

namespace ZandorraSDK {

static std::string FolderOf(std::string_view languageCode)
{
    return fmt::format("{}/sdk/texts/{}", ContentFolder(), ToLower(languageCode));
}

void Localization::SetLanguage(std::string_view languageCode)
{
    _language = ToLower(languageCode);
    _sheets.clear();
    // For a language without a folder the sheets stay empty, so GetText answers "#key#" until
    // another language is set. A file main.json becomes the sheet "main".
    if (IsLanguageAvailable(_language)) {
        for (const std::string& path : Files::List(FolderOf(_language)))
            _sheets[std::filesystem::path(path).stem().string()] =
                FromJson<Map<String, String>>(Files::Read(path));
    }
    LANGUAGE_CHANGED.Invoke(_language);
}

bool Localization::IsLanguageAvailable(std::string_view languageCode)
{
    return Files::FolderExists(FolderOf(languageCode));
}

bool Localization::HasKey(std::string_view key, std::string_view sheet) const
{
    return Find(key, sheet) != nullptr;
}

std::string Localization::GetText(std::string_view key, std::string_view sheet) const
{
    if (const String* text = Find(key, sheet))
        return *text;
    return fmt::format("#{}#", key);
}

// The pointer leads into the sheets, so it doesn't outlast the next SetLanguage.
const String* Localization::Find(std::string_view key, std::string_view sheet) const
{
    auto texts = _sheets.Find(sheet);
    return texts ? texts->Find(key) : nullptr;
}

}
