/*
 * Builds and runs the windows that take the player's stars and lead on from there. A tap stores
 * the stars in the window's data and clicks `close` a second later, so a rated window and a
 * dismissed one both end in `GoOn`. That reports a refusal, starts the store's question or opens
 * the second popup, which reports the stars and whether the player wants support.
 */
#include "game/settings/RateUsWindow.h"

#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/settings/RateUsManager.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class StarView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, picture);
};

class RateUsWindowView : public Component {
public:
    SLOTS(StarView, stars);
    SLOT(Button, close);
};

class RateUsWindowMediator : public WindowMediator<RateUsWindowView, RateUsWindowData> {
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        for (int32_t i = 0; i < _view->stars.Count(); ++i)
            _view->stars[i]->button->CLICKED.Add(this, [this, i] { Start(SetStars(i + 1)); });
        _view->close->CLICKED.Add(this, &RateUsWindowMediator::GoOn);
        _inviting = Start(Invite());
    }

    // Lets the stars light up in turn until the player takes one.
    Routine Invite()
    {
        // One round lasts about 1.75 seconds: a second of rest and five steps of 0.15. A star
        // needs 0.7 seconds to light up and go dark again, so several shine at once.
        while (true) {
            co_await Seconds(1);
            for (const Ref<StarView>& star : _view->stars) {
                Ref<Image> picture = star->picture;
                Tween::Fade(picture, 1, 0.2f).Then(picture.Get(), [picture] {
                    Tween::Fade(picture, 0, 0.5f);
                });
                co_await Seconds(0.15);
            }
        }
    }

    // Takes the stars of the first tap. Later taps change nothing.
    Routine SetStars(int32_t stars)
    {
        if (_data->Stars > 0)
            co_return;
        _data->Stars = stars;
        // The invitation must stop and its running fades must be killed before the alpha is set,
        // or they would change it again. With 3 stars, the first three pictures show and the last
        // two are hidden.
        Stop(_inviting);
        for (int32_t i = 0; i < _view->stars.Count(); ++i) {
            Tween::KillAll(_view->stars[i]->picture);
            _view->stars[i]->picture->SetAlpha(i < stars ? 1 : 0);
        }
        // The stars bounce one after another. The fifth starts after 0.32 seconds and takes 0.4,
        // so it is done within the second of waiting below.
        for (int32_t i = 0; i < stars; ++i) {
            Tween::PunchScale(_view->stars[i], Vec3(0.4f), 0.4f, 3).After(0.08f * float(i));
        }
        co_await Seconds(1);
        _view->close->Click();
    }

    // Leads on to the store's question or to the support, whoever closes the window.
    void GoOn()
    {
        // Still -1 here means that the window was closed without a tap on a star.
        if (_data->Stars < 0)
            return _rateUs->HandleMainWindowClosed();
        if (_rateUs->CanShowNative(_data->Stars))
            return HandChainTo(_rateUs->ShowNative(_data->Stars));
        RateUsImprovePopupData next{.Stars = _data->Stars};
        // The callback is moved, not copied: null stays behind, so only the second popup can
        // report the end of the chain.
        next.OnChainFinished = std::exchange(_data->OnChainFinished, nullptr);
        _windows->Open(std::move(next));
    }

    RoutineHandle _inviting;

    Inject<RateUsManager> _rateUs{this};
};

// Builds a golden outline, which a tap fills.
void BuildStar(Build& b)
{
    // The smaller cream star lies on the amber one and leaves a rim of it. Each box is twice the
    // text size, 340 and 236, to give the glyph room.
    for (auto [name, size, color] :
        {std::tuple("outline", 170.f, Theme::amber), {"paper", 118.f, Theme::cream}}) {
        auto star = b.Caption(name, Size(2 * size, 2 * size), size);
        star->SetText("★");
        star->SetColor(color);
    }
    b.Image("picture", Size(130, 130), "icon_star")->SetAlpha(0);
}

void BuildRateUsWindow(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        b.Image("picture", Size(220, 220), "banner_rate_us_01");
        b.Caption("title", Size(740, 80), Theme::titleSize, "RATE_US_TITLE");
        b.Text("question", {}, Theme::textSize, "RATE_US_QUESTION");
        b.Row("row", {}, [&] {
             b.Repeat(5, [&] {
                 b.Box("stars", Size(140, 150),
                     [&] { b.Button("button", Fill(), Theme::clear, [&] { BuildStar(b); }); });
             });
         })->SetSpacing(8);
    });
}

// --- After few stars

class RateUsImprovePopupView : public Component {
public:
    SLOT(Button, no);
    SLOT(Button, yes);
    SLOT(Button, close);
};

class RateUsImprovePopupMediator : public WindowMediator<RateUsImprovePopupView, RateUsImprovePopupData> {
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        // Uses `Close` instead of a click on `close`, whose handler would report a second answer,
        // this time without support.
        _view->yes->CLICKED.Add(this, [this] {
            _rateUs->HandleImproveWindowResult(_data->Stars, true);
            HandChainTo(_support->ShowCreateTicket());
            Close();
        });
        // Passes the tap on to `close`, so that one handler reports the answer for both buttons.
        _view->no->CLICKED.Add(_view->close.Get(), &Button::Click);
        _view->close->CLICKED.Add(this, [this] { _rateUs->HandleImproveWindowResult(_data->Stars, false); });
    }

    Inject<RateUsManager> _rateUs{this};
    Inject<SupportOverlay> _support{this};
};

void BuildRateUsImprovePopup(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        b.Image("picture", Size(220, 220), "icon_mail");
        b.Caption("title", Size(740, 80), Theme::titleSize, "RATE_US_DO_BETTER");
        b.Text("question", {}, Theme::textSize, "RATE_US_TELL_US");
        b.Answers([&] {
            b.Button("no", {}, "NO");
            b.Button("yes", {}, "YES", Theme::yesButton);
        });
    });
}

// --- The older popup, which nothing opens

class RatingPopupView : public Component {};

class RatingPopupMediator : public WindowMediator<RatingPopupView, RatingPopupData> {
    void Bind() override {}
};

void BuildRatingPopup(Build& b)
{
    b.Popup([&] {
        b.Title("RATE_US_TITLE");
        b.CloseButton();
    });
}

}

void AddRateUsWindows(ModuleManager& modules)
{
    modules.AddWindow<RateUsWindowMediator>(BuildRateUsWindow);
    modules.AddWindow<RateUsImprovePopupMediator>(BuildRateUsImprovePopup);
    modules.AddWindow<RatingPopupMediator>(BuildRatingPopup);
}

}
