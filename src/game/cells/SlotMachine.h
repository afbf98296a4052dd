#pragma once

#include "base/Task.h"
#include "framework/views/UILayers.h"
#include "game/board/ThrowBet.h"
#include "shared/Items.h"

namespace Engine {
class Views;
}

namespace Game {

// What the rules have drawn in the casino.
struct CasinoGame {
    List<ItemType> Symbols; // all symbols that the reels show
    List<ItemType> Result;  // where each of them stops
    ItemDefinition Prize;   // multiplied already; empty if there is none
    ThrowBet Bet;
};

// Shows a slot machine that plays the game, and removes it at the end. Others credit the prize.
//
//     co_await PlaySlotMachine(*_layers, {.Symbols = ..., .Result = ...});
Task<> PlaySlotMachine(UILayers& layers, CasinoGame game);

void AddSlotMachine(Views& views);

}
