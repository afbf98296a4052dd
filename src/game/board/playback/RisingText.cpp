/*
 * Lets short texts rise and fade on the HUD. ShowCellMoneyAction picks words, colour and cell,
 * then hands them to ShowRisingTextAction, which shows a RisingTextView. Neither action waits for
 * the text; the view follows its place, moves its words and destroys itself.
 */
#include "game/board/playback/RisingText.h"

#include "app/helpers/PriceFormat.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "framework/views/UILayers.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/BoardView.h"
#include "game/rewards/FlyRewardsAction.h"

namespace Game {

namespace {

// The text stays over its place while the camera moves.
class RisingTextView : public Component {
public:
    using Needs = CanvasGroup;

    SLOT(Text, words);

    void Show(const std::string& text, const Color& color, const Ref<Transform>& from)
    {
        constexpr float fadeSeconds = 0.2f;
        _from = from;
        words->SetText(text);
        words->SetOutline({10, color});
        // The search includes this view. A first text aims at 260; a second one aims at 260, too,
        // and sends the first on to 430.
        for (const Ref<RisingTextView>& other : Object()->Parent()->FindAllBelow<RisingTextView>())
            other->Rise(other == this ? 260 : 170); // earlier texts make room

        Object()->Get<CanvasGroup>()->SetAlpha(0);
        Tween::Fade(Object(), 1, fadeSeconds);
        Tween::Fade(Object(), 0, fadeSeconds).After(riseSeconds).Then(this, [this] { Destroy(Object()); });
    }

    void OnLateUpdate() override
    {
        // The view follows the place while the tween moves the words inside it, so neither undoes
        // the other.
        if (_from)
            GetTransform()->SetPosition(PlaceOnCanvas(*_from));
    }

private:
    void Rise(float way)
    {
        // This is the goal, not the present height, so a rise cut short by the next one loses
        // nothing of its way.
        _height += way;
        Tween::KillAll(words);
        Tween::MoveLocal(words, Axis::Y, _height, riseSeconds);
    }

    static constexpr float riseSeconds = 0.6f;
    Ref<Transform> _from;
    float _height = 0;
};

}

void AddRisingText(Views& views)
{
    views.Add<RisingTextView>([](Build& b) {
        b.Caption("words", Placement::Size(500, 100), Theme::titleSize)
            .Order(int32_t(UILayer::WINDOWS)); // above what is collected at the same place
    });
}

bool ShowRisingTextAction::Do()
{
    _layers->Show<RisingTextView>(UILayer::HUD)->Show(_text, _color, _from);
    return true;
}

bool ShowCellMoneyAction::Do()
{
    bool isBoosted = FindBooster<BoardMoneyBooster>(_play->Game().GetConfig().ActiveBoosters);
    Color gain = isBoosted ? Theme::amber : Theme::leaf;
    const Ref<BaseCellView>& cell = _boardView->cells[size_t(_cell)];
    // Zero gets a plus and the colour of a gain, but no burst below.
    AddAction<ShowRisingTextAction>((_amount < 0 ? "" : "+") + PriceFormat::Format(_amount, 20),
        _amount < 0 ? Theme::coral : gain, cell->GetTransform());
    if (_amount > 0 && cell->vfx)
        cell->vfx->Restart();
    return true;
}

}
