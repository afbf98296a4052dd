/*
 * Declares the component with the counters, the buttons and the scrolling list of messages. It
 * works on a board handed in through Watch, refers to a PlayerWindow, and keeps name, dice and
 * money in fields of its own, starting at 50 dice and 12,000 money.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "preview/BoardView.h"

namespace Preview {

class PlayerWindow;

// Counters, buttons and the list of what happened, above the board.
class HudView : public Component {
public:
    void Watch(const Ref<BoardView>& board);

    SLOT(Text, player);
    SLOT(Text, money);
    SLOT(Text, dice);
    SLOT(Button, profile);
    SLOT(Button, play);
    SLOT(ScrollView, news);
    TEMPLATE(Text, line);

    void OnCreate() override;

private:
    void Play();
    void OpenPlayerWindow();
    void OnNamed(const std::string& name);
    void OnLanded(int32_t cell);
    void ShowCounters();
    void Tell(const std::string& message);

    Ref<BoardView> _board;
    Ref<PlayerWindow> _window;
    std::string _name;
    int32_t _dice = 50;
    int64_t _money = 12'000;
};

}
