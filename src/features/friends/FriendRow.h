#pragma once

#include "engine/assets/Build.h"
#include "framework/context/Inject.h"
#include "sdk/friends/FriendInfo.h"

namespace Game {

class PlayerInfoManager;
class SpriteManager;
struct RankedPlayer;

// The kinds of rows in lists of players.
enum class FriendItemType {
    Ranked,     // with the place in the ranking
    Friend,     // the same, and it can be tapped
    Request,    // wants to be a friend
    Suggestion, // may become a friend
    Opponent,   // can be attacked
};

// A player in a list. A window has a template for each kind that it shows:
//
//     TEMPLATE(FriendRow, request);
//     ...
//     FriendRow::Build(b, "request", FriendItemType::Request);
class FriendRow : public Component, public Injectable {
public:
    OPTIONAL(Text, place);
    SLOT(Image, avatar);
    SLOT(Text, playerName);
    OPTIONAL(Text, experience);
    OPTIONAL(Button, choose); // the whole row
    OPTIONAL(Button, no);
    OPTIONAL(Button, yes);

    void Show(const FriendInfo& player);
    void Show(const RankedPlayer& ranked); // the row of the player stands out
    void Lock();                           // disables the buttons while an answer is on its way
    void SetSelected(bool isSelected);

    static constexpr float width = 900, height = 134;
    static void Build(Engine::Build& b, std::string name, FriendItemType type);

private:
    Inject<PlayerInfoManager> _players{this};
    Inject<SpriteManager> _sprites{this};
};

}
