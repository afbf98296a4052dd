/*
 * Lays out the event's panel on the board: a wide button with picture, title, time, progress and
 * next reward, and around it the rewards just won and a booster pill. It only builds the parts;
 * their contents are set elsewhere.
 */
#include "game/lobby/GameCheckPointsView.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "game/lobby/BoosterPill.h"

namespace Game {

using namespace Placement;

static void BuildPanel(Build& b)
{
    b.Lie(Size(640, 112));
    b.Button("button", Fill(), {.color = Theme::cream, .corners = 55, .edge = 8, .shadow = 8}, [&] {
        b.Image("picture", Left(-8).Moved(0, 10).Sized(128, 128), "event_fair");
        b.Caption("title", Left(128).Moved(0, 26).Sized(230, 46), 38);
        b.Caption("timeLeft", Right(180).Moved(0, 26).Sized(100, 40), Theme::smallSize)
            ->SetColor(Theme::softInk);
        b.Progress("progress", Left(128).Moved(0, -20).Sized(330, 42));
        b.Image("point", Left(134).Moved(0, -20).Sized(34, 34), "event_object_balloon");
        b.Use<RewardLineView>("rewards", Centre(226, 0).Sized(160, 104));
        // Lies at the same centre as "rewards", since it takes their place rather than standing
        // beside them.
        b.Image("gift", Centre(226, 0).Sized(100, 100), "icon_reward");
        b.Image("completed", Right(50).Sized(80, 80), "icon_check");
    });
    // Outside the button but on the same vertical line as the next reward, 226 from the centre.
    b.Use<RewardLineView>("won", Centre(226, -100).Sized(160, 90));
    PutBooster<CheckPointsMultiplierBooster>(b, Corner(Edge::Left, Edge::Bottom, -30, -70));
}

void AddCheckPointsView(Views& views)
{
    views.Add<GameCheckPointsView>(BuildPanel);
}

}
