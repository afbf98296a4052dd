/*
 * Looks up settings entries by key, as the base for the configs of the single rules. `Items` gives
 * a whole scope, `Named` filters a copy of it, and `Known` goes through `Named` to tell whether an
 * entry exists.
 */
#pragma once

#include "base/Find.h"
#include "clients/board/SettingsScopes.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/SettingsScopes.h"
#include "game/OrEmpty.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/board/Dices.h"
#include "shared/board/GameConfig.h"
#include "shared/city/City.h"
#include "shared/profile/Cards.h"

namespace Game {

// Answers an empty entry if there is none.
template <class Entry> Entry FirstOf(const List<Entry>& entries)
{
    // Returns a copy, so the result outlives a temporary list such as the one from `Named`.
    return entries.empty() ? Entry() : entries[0];
}

// What the rules need to know of the settings, for the player's segment.
class RulesConfigs {
public:
    explicit RulesConfigs(IContext& context);

    template <class Scope> const auto& Items() const { return _settings->Get<Scope>().Items; }

    // The entries with these keys, in the order of the settings.
    template <class Scope> auto Named(const List<String>& keys) const
    {
        // `auto` makes a copy here, so the removal leaves the settings themselves untouched. With
        // entries A, B, C and the keys C, X, A the result is A, C: the unknown key vanishes
        // without an error.
        auto entries = Items<Scope>();
        entries.RemoveWhere([&](const auto& entry) { return !keys.Contains(KeyOf(entry)); });
        return entries;
    }
    template <class Scope> auto Named(const String& key) const
    {
        // If several entries share the key, the first one wins.
        auto entries = Named<Scope>(List<String>{key});
        return FirstOf(entries);
    }
    // None if there is no such entry.
    template <class Scope> auto Known(const String& key) const
    {
        // Gives null where `Named` would give an empty entry.
        auto entries = Named<Scope>(List<String>{key});
        return entries.empty() ? nullptr : Nested(entries[0]);
    }

    const Board::CommonSegmentDto& BoardSegment() const { return OrEmpty(_segments->GetBoardSegment()); }
    const Profile::CommonSegmentDto& ProfileSegment() const
    {
        return OrEmpty(_segments->GetProfileSegment());
    }

    Board::GameConfig Board() const;
    City::CityConfig City(int32_t index) const;
    Profile::CardsConfig Cards() const;
    Profile::MissionsConfig Missions() const;
    Profile::CalendarConfig Calendar() const;

private:
    static const String& KeyOf(const auto& entry)
    {
        // Some scopes hold plain records, others pointers to them. The choice is made at compile
        // time, as only one of the two forms compiles for a given entry.
        if constexpr (requires { entry.Key; })
            return entry.Key;
        else
            return entry->Key;
    }

    Ref<GameSettingsManager> _settings;
    Ref<GameSegmentsManager> _segments;
};

}
