#pragma once

#include "engine/assets/Build.h"
#include "framework/context/Inject.h"
#include "sdk/friends/FriendInfo.h"

namespace Game {

class PlayerInfoManager;
class SpriteManager;
struct RankedPlayer;

// What a list of players is about, and so what its rows show and offer.
enum class FriendItemType {
    Ranked,     // his place
    Friend,     // the same, and a tap leads further
    Request,    // he wants to be a friend
    Suggestion, // he may be one
    Opponent,   // he can be attacked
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
    OPTIONAL(Button, choose); // all of it
    OPTIONAL(Button, no);
    OPTIONAL(Button, yes);

    void Show(const FriendInfo& player);
    void Show(const RankedPlayer& ranked); // the player himself stands out
    void Lock();                           // while an answer is on its way
    void SetSelected(bool isSelected);

    static constexpr float width = 900, height = 138;
    static void Build(Engine::Build& b, std::string name, FriendItemType type);

private:
    Inject<PlayerInfoManager> _players{this};
    Inject<SpriteManager> _sprites{this};
};

}
