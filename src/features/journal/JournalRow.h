#pragma once

#include "engine/assets/Build.h"
#include "features/journal/JournalHelper.h"
#include "framework/context/Inject.h"
#include "server/Opponents.h"

namespace Game {

class LocalizationManager;
class SpriteManager;
class TimeManager;

// A line of the journal.
class JournalRow : public Component, public Injectable {
public:
    SLOT(Image, avatar);
    SLOT(Image, event);
    SLOT(Text, name);
    SLOT(Text, message);
    SLOT(Text, time);

    const char* lossColor = "#8e0000";

    void Show(const JournalItemInfo& info);

    // Shows the names and pictures of the opponents as soon as the service has sent them.
    static Routine Introduce(std::vector<Ref<JournalRow>> rows);

    static void Build(Engine::Build& b);

private:
    void ShowOpponent(const PlayerInfo& player);

    int64_t _opponentId = 0;

    Inject<LocalizationManager> _texts{this};
    Inject<SpriteManager> _sprites{this};
    Inject<TimeManager> _times{this};
    Inject<IPlayerInfos> _players{this};
};

}
