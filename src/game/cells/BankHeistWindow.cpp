#include "game/cells/BankHeistWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/LooksRandom.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/cells/MultiplierItem.h"
#include "game/rewards/RewardPopup.h"
#include "game/settings/RateUsManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/Taps.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using Board::BankHeistType;

namespace {

// What is in the bags, each with a safe of its own.
struct Kind {
    const char* picture;
    const char* reward; // none: the sum is told
    Color safe;
    Place place;
    float size;
};
const Kind kinds[] = {
    {"bank_heist_small", "BANK_HEIST_SMALL_REWARD", Color::Hex(0xd9905c), Top(310).Moved(352, 0), 276},
    {"bank_heist_medium", "BANK_HEIST_MEDIUM_REWARD", Color::Hex(0xb8c4d6), Top(310).Moved(-352, 0), 276},
    {"bank_heist_large", nullptr, Theme::amber, Top(210), 376},
};

BankHeistType KindOf(const String& key)
{
    return ParseEnum<BankHeistType>(key).value_or(BankHeistType::Small);
}

class BagView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, bag);
    SLOT(Image, find);
    SLOT(Particles, sparks);

    std::optional<BankHeistType> Content() const { return _content; }

    void Open(BankHeistType kind)
    {
        Show(kind);
        sparks->Restart();
        Tween::Scale(bag, 0, 0.15f);
        find->GetTransform()->SetLocalScale(Vec3(0.3f));
        Tween::Scale(find, 1, 0.35f).With(Ease::OutBack);
    }

    // What the player might have found in it.
    void Reveal(BankHeistType kind)
    {
        Show(kind);
        bag->Object()->SetActive(false);
        find->SetAlpha(0.4f);
        Tween::Scale(find, 0.75f, 0.2f);
        button->SetInteractable(false);
    }

private:
    void Show(BankHeistType kind)
    {
        _content = kind;
        find->SetSprite(Assets::Load<Sprite>(kinds[size_t(kind)].picture));
        find->Object()->SetActive(true);
    }

    std::optional<BankHeistType> _content;
};

class SafeView : public Component {
public:
    SLOT(LayoutRect, door);
    SLOT(Image, prize);
    SLOT(Text, reward);
    SLOT(Particles, sparks);
    SLOTS(Image, marks);

    void SetNeeded(int32_t count)
    {
        _needed = count;
        for (int32_t i = 0; i < marks.Count(); ++i)
            marks[i]->Object()->Parent()->SetActive(i < count);
    }

    void Find()
    {
        if (_found < marks.Count()) {
            marks[_found]->SetAlpha(1);
            Tween::PunchScale(marks[_found], Vec3(0.5f), 0.4f, 3);
        }
        if (++_found == _needed)
            Open();
    }

private:
    void Open()
    {
        AudioHelper::TriggerPlay(AudioTrigger::MiniGameSafeOpen);
        sparks->Restart();
        Tween::Scale(door, {0.06f, 1, 1}, 0.4f).With(Ease::InOutQuad);
        Tween::PunchScale(prize, Vec3(0.3f), 0.6f, 3).After(0.3f);
    }

    int32_t _needed = 0;
    int32_t _found = 0;
};

class BankHeistView : public Component {
public:
    SLOT(LayoutRect, player);
    SLOT(Image, avatar);
    SLOT(Text, playerName);
    SLOTS(SafeView, safes);
    SLOT(MultiplierItem, multiplier);
    SLOT(Text, hint);
    SLOTS(BagView, bags);
};

class BankHeistMediator : public WindowMediator<BankHeistView, BankHeistWindowData> {
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        SetActive(_view->player, !_data->PlayerName.empty());
        _view->playerName->SetText(Harmless(_data->PlayerName));
        _sprites->Show(_view->avatar, _data->PlayerAvatar, PlayerInfoHelper::GetPlayerAvatar(_data->UserId));

        int32_t needed = _data->BankHeist.CollectCount;
        _view->hint->SetText(Format(_texts->Get("BANK_HEIST_HINT"), needed));
        for (const auto& safe : _view->safes)
            safe->SetNeeded(needed);
        Sum()->SetText(PriceFormat::Format(_data->Bet.Before(LargeSum()), 20));
        if (_data->Bet.Multiplies())
            Start(Multiply());

        for (const auto& bag : _view->bags)
            bag->button->CLICKED.Add(this, [this, bag] { Open(*bag); });
        Link();
        if (_data->ResultKeys.empty())
            Start(Finish());
    }

    void Link()
    {
        _links->Link(UILinkKey::BankHeist_View, _view);
        for (int32_t i = 0; i < _view->bags.Count(); ++i)
            _links->Link(UILinkKey(int32_t(UILinkKey::BankHeist_Bag_1) + i), _view->bags[i]);
        for (int32_t i = 0; i < _view->safes.Count(); ++i)
            _links->Link(UILinkKey(int32_t(UILinkKey::BankHeist_Sage_Small) + i), _view->safes[i]);
    }

    int64_t LargeSum() const
    {
        auto items = _data->RewardsAll.Find("Large");
        return items ? ItemsHelper::GetItemsByType(*items, ItemType::Money) : 0;
    }

    Ref<Text> Sum() const { return _view->safes[size_t(BankHeistType::Large)]->reward; }

    Routine Multiply()
    {
        co_await Seconds(3);
        _view->multiplier->ApplyBet(_data->Bet, Sum(), LargeSum());
    }

    void Open(BagView& bag)
    {
        if (_opened == _data->ResultKeys.Count() || bag.Content())
            return;
        BankHeistType kind = KindOf(_data->ResultKeys[_opened++]);
        AudioHelper::TriggerPlay(AudioTrigger::MiniGameItemSelect);
        VibrationHelper::TriggerPlay(VibrationTrigger::BankHeistBagClick);
        bag.Open(kind);
        _view->safes[size_t(kind)]->Find();
        if (_opened == _data->ResultKeys.Count())
            Start(Finish());
    }

    Routine Finish()
    {
        VibrationHelper::TriggerPlay(VibrationTrigger::BankHeistSafeOpen);
        if (KindOf(_data->RewardKey) == BankHeistType::Large)
            _rateUs->TryShowRateUsPopup();
        co_await SecondsOrTap(0.6); // for the safe alone
        RevealTheRest();
        Tween::Fade(_view->hint, 0, 0.3f);
        for (int32_t i = 0; i < _view->safes.Count(); ++i) {
            if (i != int32_t(KindOf(_data->RewardKey)))
                Tween::Fade(_view->safes[i]->reward, 0.5f, 0.3f);
        }
        co_await SecondsOrTap(0.9);

        auto won = _data->RewardsAll.Find(_data->RewardKey);
        AudioHelper::TriggerPlay(AudioTrigger::WinMiniGame);
        co_await _windows->Ask(RewardPopupData{.Items = won ? *won : ItemDefinitionList(),
            .RewardType = RewardPopupType::BankHeist,
            .PlayerName = _data->PlayerName});
        Close();
    }

    void RevealTheRest()
    {
        std::vector<BankHeistType> left;
        for (const auto& item : _data->BankHeist.Items) {
            int32_t count = item.ItemsCount;
            for (const auto& bag : _view->bags)
                count -= bag->Content() == KindOf(item.Key);
            left.insert(left.end(), size_t(std::clamp(count, 0, _view->bags.Count())), KindOf(item.Key));
        }
        for (const auto& bag : _view->bags) {
            if (bag->Content() || left.empty())
                continue;
            auto pick = left.begin() + LooksRandom::Range(0, int32_t(left.size()));
            bag->Reveal(*pick);
            left.erase(pick);
        }
    }

    int32_t _opened = 0;

    Inject<LocalizationManager> _texts{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<SpriteManager> _sprites{this};
    Inject<UILinkStorageManager> _links{this};
};

void BuildSafe(Build& b, const Kind& kind)
{
    float size = kind.size;
    Place inner = Stretch(size * 0.1f, size * 0.1f, size * 0.1f, size * 0.1f + 16);
    Place hinged = inner;
    hinged.pivot.x = 0;
    hinged.position.x = size * 0.1f;

    b.Box("safes", kind.place.Sized(size, size + 200), [&] {
        b.Panel("body", Top().Sized(size, size),
            {.color = kind.safe, .corners = 36, .edge = 16, .shadow = 12}, [&] {
                b.Panel("inside", inner, {.color = Theme::navy, .corners = 24}, [&] {
                    b.Image("prize", Size(size * 0.5f, size * 0.5f), kind.picture);
                    b.Particles("sparks", Size(360, 360));
                });
                b.Panel("door", hinged,
                    {.color = Mix(kind.safe, Colors::white, 0.25f), .corners = 24, .edge = 10, .shadow = 4},
                    [&] {
                        Plate dial{.color = Theme::cream, .corners = size * 0.2f, .edge = 8, .shadow = 6};
                        b.Panel("dial", Size(size * 0.4f, size * 0.4f), dial, [&] {
                            Plate hand{.color = Theme::ink, .corners = 6};
                            b.Panel("hand", Centre(0, 4).Sized(12, size * 0.22f), hand);
                            b.Panel("hand", Centre(0, 4).Sized(size * 0.22f, 12), hand);
                        });
                    });
            });
        b.Row("found", Top(size + 24).Sized(size, 72), [&] {
             b.Repeat(3, [&] {
                 b.Panel("hole", Size(72, 72), {.color = Colors::black.WithAlpha(0.25f), .corners = 36},
                     [&] { b.Image("marks", Size(56, 56), kind.picture)->SetAlpha(0); });
             });
         })->SetChildAlignment(Alignment::MiddleCenter);
        b.Caption("reward", Top(size + 108).Sized(size + 40, 70), Theme::counterSize,
            kind.reward ? kind.reward : "");
    });
}

void BuildBankHeistWindow(Build& b)
{
    b.Page(Color::Hex(0x4f5f96), [&] {
        b.Header("BANK_HEIST_TITLE");
        b.Box("room", Size(980, 1830), [&] {
            b.Panel("player", Top(60).Sized(420, 100), Theme::pill, [&] {
                b.Image("avatar", Left(16).Sized(80, 80));
                b.Caption("playerName", Stretch(110, 8, 24, 12));
            });
            for (const Kind& kind : kinds)
                BuildSafe(b, kind);
            b.Use<MultiplierItem>("multiplier", Top(180).Moved(160, 0));
            b.Caption("hint", Bottom(870).Sized(940, 80));
            b.Grid("field", Bottom(60).Sized(980, 780), {227, 240}, [&] {
                b.Repeat(12, [&] {
                    b.Box("bags", {}, [&] {
                        b.Button("button", Fill(), Theme::pictureButton, [&] {
                            b.Image("bag", Size(170, 170), "bank_heist_bag");
                            b.Image("find", Size(150, 150), "bank_heist_small").Hidden();
                        });
                        b.Particles("sparks", Size(360, 360));
                    });
                });
            });
        });
    });
}

}

void AddBankHeistWindow(ModuleManager& modules)
{
    modules.AddWindow<BankHeistMediator>(BuildBankHeistWindow);
}

}
