/*
 * Holds the texts of one language and answers look-ups from code and, through a hook in Views,
 * from templates. Begin, SetLanguage and ReadAgain fetch tables through Load, which replaces the
 * texts only after a table has been read successfully. SetLanguage and ReadAgain then raise
 * CHANGED before the views are translated again; Begin only translates the views.
 */
#include "app/settings/LocalizationManager.h"

#include "app/kit/GameParamsManager.h"
#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "framework/log/Log.h"

namespace Game {

RECORD(LocalizationLanguageDto, Record, (Map<String, String>) Localization);

Map<String, String> ReadTexts(const std::string& table)
{
    auto texts = FromJson<LocalizationLanguageDto>(table).Localization;
    // An empty table counts as a failure, so Load keeps the texts it had.
    if (texts.empty())
        throw std::runtime_error("it has no texts");
    return texts;
}

void LocalizationManager::Initialize()
{
    Manager::Initialize();
    // The hook captures this manager, so Dispose has to remove it. Words without a text come back
    // unchanged here, while Get returns them in capitals.
    Views::Get().translate = [this](std::string_view words) { return Find(words, std::string(words)); };
}

void LocalizationManager::Dispose()
{
    Views::Get().translate = nullptr;
    Manager::Dispose();
}

std::string LocalizationManager::Get(std::string_view key) const
{
    return Find(key, ToUpper(key));
}

std::string LocalizationManager::Find(std::string_view key, std::string otherwise) const
{
    String text = _texts.Get(ToUpper(key));
    // A key whose text is empty is treated like one without a text.
    return text.empty() ? otherwise : text;
}

List<SystemLanguage> LocalizationManager::GetAvailableLanguages() const
{
    List<SystemLanguage> languages;
    for (const String& code : _params->Config().AvailableLanguages) {
        SystemLanguage language = Iso6391ToLanguage(code);
        if (std::ranges::count(languages, language))
            Log::Warning(LogChannel::Localization, "LanguageCode '{}' already exist in list!", code);
        languages.push_back(language);
    }
    if (languages.empty())
        languages.push_back(SystemLanguage::English);
    return languages;
}

void LocalizationManager::SetLanguage(SystemLanguage language)
{
    // The fallback comes before the comparison, so asking for an unavailable language while
    // English is current changes nothing.
    if (!std::ranges::count(GetAvailableLanguages(), language))
        language = SystemLanguage::English;
    if (language == _language)
        return;
    // If this fails, the former texts stay in use under the new language, and the change is
    // announced all the same.
    Load(language);
    _language = language; // also without a table of its own: nobody shall ask for it again and again
    ShowChange();
}

void LocalizationManager::ReadAgain()
{
    if (Load(_language))
        ShowChange();
}

void LocalizationManager::ShowChange()
{
    CHANGED.Invoke();
    Views::Get().Retranslate();
}

void LocalizationManager::Begin(SystemLanguage language)
{
    // The fallback also overwrites the parameter, so English is recorded even if its table can't
    // be loaded either.
    if (!Load(language))
        Load(language = SystemLanguage::English);
    _language = language;
    Views::Get().Retranslate();
}

bool LocalizationManager::Load(SystemLanguage language)
{
    std::string path = "Localization/localization_" + LanguageToIso6391(language);
    Ref<TextAsset> table = Assets::Load<TextAsset>(path);
    try {
        // Thrown so that a missing table takes the same way out as an unreadable one: a warning
        // and false.
        if (!table)
            throw std::runtime_error("there is none");
        // ReadTexts throws before the assignment, so a bad table leaves the current texts
        // untouched.
        _texts = ReadTexts(table->text);
        return true;
    } catch (const std::exception& error) {
        Log::Warning(LogChannel::Localization, "Can't load localization file :{}: {}", path, error.what());
        return false;
    }
}

}
