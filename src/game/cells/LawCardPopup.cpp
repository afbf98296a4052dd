/*
 * Shows a drawn law card with its texts, pictures and, where there is one, the sum that it brings
 * or costs. Bind fills the view once from the window's data, and a delayed step then lets a
 * multiplied reward run up to its full sum. Nothing is credited here; the window only displays
 * amounts that were worked out before.
 */
#include "game/cells/LawCardPopup.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Delay.h"
#include "engine/assets/Build.h"
#include "game/board/MultiplierItem.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using Board::LawType;

namespace {

class LawCardPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Image, background);
    SLOT(Image, icon);
    SLOT(Text, description);
    SLOT(Text, result);
    SLOT(LayoutRect, prize);
    SLOT(Image, item);
    SLOT(Text, amount);
    SLOT(MultiplierItem, multiplier);
    SLOT(Button, next);
};

class LawCardPopupMediator : public WindowMediator<LawCardPopupView, LawCardPopupData> {
    void Bind() override
    {
        const Board::LawItemCellInfoDto& info = _data->Info;
        _view->title->SetText(_texts->Get(info.Name));
        _view->description->SetText(_texts->Get(info.Description));
        _view->background->SetSprite(Assets::Load<Sprite>(info.Background));
        _view->icon->SetSprite(Assets::Load<Sprite>(info.Icon));
        _view->result->SetText(_texts->Get(info.Result));
        _view->result->SetColor(ColorOf(_data->Type));
        // A relocation moves the player and shows no sum, even if items came with the card.
        SetActive(_view->prize, _data->Type != LawType::Relocation && !_data->Items.empty());
        // The prize is active only when the list has an item, which makes reading the first one
        // valid. Further items aren't shown.
        if (_view->prize->Object()->IsActive())
            ShowPrize(_data->Items[0]);

        VibrationHelper::TriggerPlay(VibrationTrigger::LawCardAppearing);
        AudioHelper::TriggerPlay(AudioTrigger::UILawOpen1);
        _view->next->CLICKED.Add(this, &LawCardPopupMediator::Close);
        // Lets the card go on by itself when the game plays automatically, through the same button
        // that a tap would press.
        _windows->PressInAutoPlay(_view->next);
    }

    // Gives the result line its colour. A new kind of law needs a case here, or opening its card
    // throws.
    static Color ColorOf(LawType type)
    {
        switch (type) {
        case LawType::Reward:
            return Theme::leaf;
        case LawType::Penalty:
            return Theme::coral;
        case LawType::Relocation:
            return Theme::azure;
        }
        throw std::invalid_argument(fmt::format("no such law: {}", int(type)));
    }

    // Shows the sum of the card. Only what the player wins is multiplied.
    void ShowPrize(const ItemDefinition& prize)
    {
        // The amount in the data is multiplied already, so Before takes it back to the sum ahead
        // of the bet. A penalty gets a default bet instead of the player's.
        ThrowBet bet = _data->Type == LawType::Reward ? _data->Bet : ThrowBet();
        int64_t sum = std::abs(prize.Amount); // the words say whether the player pays it
        _view->item->SetSprite(Assets::Load<Sprite>(ItemsHelper::PictureOf(GetItemType(prize.Template))));
        _view->amount->SetText(PriceFormat::Format(bet.Before(sum), 7));
        // The plain sum stands for 0.6 seconds before the multiplier appears, so that the player
        // can read it first. The values are captured by copy because this method has returned by
        // then.
        if (bet.Multiplies())
            Delay(this, 0.6, [=, this] { _view->multiplier->ApplyBet(bet, _view->amount, sum); });
    }

    Inject<LocalizationManager> _texts{this};
};

void BuildLawCardPopup(Build& b)
{
    b.Popup([&] {
        b.Title();
        b.Panel(
            "background", Size(740, 400), {.corners = 28}, [&] { b.Image("icon", Size(290, 290), "law"); });
        b.Text("description", {});
        b.Caption("result", Size(740, 80), Theme::buttonSize);
        b.Panel("prize", Size(560, 120), Theme::well, [&] {
            b.Image("item", Left(36).Sized(84, 84), "icon_money");
            b.Caption("amount", Stretch(130, 8, 90, 12), 80);
            b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -60, -30));
        });
        b.Text("hint", {}, Theme::textSize, "TAP_TO_CONTINUE");
    });
    // A clear panel over the whole screen takes the tap, so the player can go on by touching any
    // place.
    b.Panel("next", Fill(), Theme::clear);
}

}

void AddLawCardPopup(ModuleManager& modules)
{
    modules.AddWindow<LawCardPopupMediator>(BuildLawCardPopup);
}

}
