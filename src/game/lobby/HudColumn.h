#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/lobby/LobbyButton.h"
#include "game/rewards/RewardCells.h"

namespace Engine {
class Views;
}

namespace Game {

// A button in a column beside the board: a picture, and below it a time, a number or nothing. Some have a
// title.
class HudItemView : public LobbyButtonView {
public:
    SLOT(LayoutRect, body); // slides in and out
    SLOT(Image, frame);     // the picture's own frame, in place of the plate
    SLOT(Text, title);
    SLOT(Text, words);
    SLOT(RewardLineView, rewards); // in place of the picture, where one picture can't say it
    SLOT(Image, ad);               // a sign that the player pays by watching an advertisement
    int32_t priority = 0;
    bool hasPrize = false; // a prize waits to be taken

    void SetTitle(std::string_view text);
    void SetWords(std::string_view text);

private:
    void ShowTexts();

    std::string _title, _words;
};

// Buttons that grow from the dice upwards. Three are seen, the others behind an arrow. The golden one has a
// place of its own above them.
class HudColumnView : public Component {
public:
    SLOT(Button, arrow); // turns to the next page, and from the last one back to the first
    SLOT(Badge, hiddenPrizes);
    SLOT(ScrollView, list);
    float hiddenX = 0; // how far the buttons slide away

    // The lower the priority, the nearer the button is to the thumb. Among equals the newest is the nearest.
    Ref<HudItemView> Add(int32_t priority);
    void Remove(const Ref<HudItemView>& item);
    void Clear();
    // With none, or a button of the other column, no button of this one is golden.
    void SetGolden(const Ref<HudItemView>& golden);
    void Show(bool isVisible, bool atOnce);
    bool IsVisible() const { return _isVisible; }

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    float PageHeight() const;
    float HiddenHeight() const;
    bool IsAtLastPage() const;
    void TurnPage();
    void Settle();
    bool HidesPrize() const;
    void Arrange();
    Routine SlideOneByOne();
    void Slide(const Ref<HudItemView>& item, float seconds) const;

    std::vector<Ref<HudItemView>> _items; // from the thumb upwards
    Ref<HudItemView> _golden;
    bool _isVisible = true;
    float _scrolled = 0; // units, in the last frame
    double _scrolledAt = 0;
    RoutineHandle _slide;
};

void AddHudColumn(Views& views);

}
