#pragma once

#include "app/helpers/SystemLanguage.h"
#include "base/Event.h"
#include "base/List.h"
#include "base/Map.h"
#include "framework/Manager.h"

namespace Game {

class GameParamsManager;

// The words of a language by their keys, from its table. Throws if there are none in it.
Map<String, String> ReadTexts(const std::string& table);

// The words of the game in the player's language. Each language has a table in `content/Localization`.
//
//     Format(_texts->Get("FRIEND_REMOVE_CONFIRMATION"), friend.Name)
//
// Templates of views just name their keys.
class LocalizationManager final : public Manager {
public:
    Event<> CHANGED; // another language, or newer words

    // Letter case does not count. A key without a text comes back in capitals.
    std::string Get(std::string_view key) const;

    SystemLanguage CurrentLanguage() const { return _language; }
    List<SystemLanguage> GetAvailableLanguages() const; // that the player may choose from
    void SetLanguage(SystemLanguage language);          // one of these, or it will be English

    // Sets the language of the first screens, before anybody can tell what may be chosen.
    void Begin(SystemLanguage language);

    // Shows the words that were downloaded meanwhile.
    void ReadAgain();

    void Dispose() override;

protected:
    void Initialize() override;

private:
    std::string Find(std::string_view key, std::string otherwise) const;
    bool Load(SystemLanguage language);
    void ShowChange();

    Inject<GameParamsManager> _params{this};

    SystemLanguage _language = SystemLanguage::Unknown;
    Map<String, String> _texts;
};

}
