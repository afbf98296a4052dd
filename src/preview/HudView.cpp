/*
 * Keeps the player's dice, money and name, and shows them with a list of news. Watch has to hand
 * over the board before the first click on play, because Play asks it whether a turn is running. A
 * landing returns through OnLanded, which pays the reward and reports it.
 */
#include "preview/HudView.h"

#include "base/Format.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "preview/PlayerWindow.h"

namespace Preview {

void HudView::OnCreate()
{
    play->CLICKED.Add(this, &HudView::Play);
    profile->CLICKED.Add(this, &HudView::OpenPlayerWindow);
    player->EditFormat().hasMarkup = false; // it shows what somebody wrote
    ShowCounters();
    Tell("Roll the dice to begin.");
}

void HudView::Watch(const Ref<BoardView>& board)
{
    _board = board;
    _board->LANDED.Add(this, &HudView::OnLanded);
}

void HudView::Play()
{
    if (_board->IsPlaying() || _dice == 0)
        return;
    --_dice;
    ShowCounters();
    _board->Play();
}

void HudView::OnLanded(int32_t cell)
{
    // Goes from 500 to 2500 and repeats every five cells: cell 7 pays 500 * (1 + 2) = 1500. The
    // message counts cells from 1, so it calls this one 8.
    int64_t reward = 500 * (1 + cell % 5);
    _money += reward;
    ShowCounters();
    Tween::PunchScale(money, Vec3(0.2f), 0.3f);

    Tell(Format("You reach cell {0} and earn <color=#4fa873><b>$ {1:N0}</b></color>", cell + 1, reward));
}

void HudView::Tell(const std::string& message)
{
    Ref<Text> entry = Clone<Text>(line, news->content->Object());
    entry->SetText(message);
    // Moves the entry to the front, so that the newest message comes first.
    entry->Object()->SetSiblingIndex(0);
}

void HudView::OpenPlayerWindow()
{
    if (_window)
        return;
    _window = Assets::Load<ViewTemplate>("PlayerWindow")->Instantiate<PlayerWindow>(Object());
    // Set before listening to NAMED, so that handing over the old name can't come back as a new
    // one.
    _window->SetName(_name);
    _window->NAMED.Add(this, &HudView::OnNamed);
}

void HudView::OnNamed(const std::string& name)
{
    // An empty name is stored as it is. The placeholder is only displayed, and never reaches the
    // window as a name.
    _name = name;
    player->SetText(name.empty() ? "Your name" : name);
}

void HudView::ShowCounters()
{
    money->SetText(Format("{0:N0}", _money));
    dice->SetText(Format("{0}", _dice));
}

}
