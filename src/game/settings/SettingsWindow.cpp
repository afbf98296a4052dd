/*
 * Builds the settings window and ties its buttons to the managers behind them. The switches are
 * described once in `choices`: the builder makes a box for each entry, and `Bind` joins boxes and
 * settings by index, so both must follow the same order. Buttons that need the online game check
 * for it at each tap and otherwise show a toast. The texts put together in code are written again
 * when the language changes.
 */
#include "game/settings/SettingsWindow.h"

#include "app/kit/ZandorraManager.h"
#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "app/settings/StartSettings.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "engine/platform/App.h"
#include "engine/platform/Haptics.h"
#include "framework/application/Version.h"
#include "sdk/account/IZandorraIdService.h"
#include "ui/core/ToastManager.h"
#include "ui/popups/LanguagePopup.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

struct Choice {
    Setting setting;
    const char* picture;
    const char* caption;
};
// The order here is the order on the screen. The builder and `Bind` both walk this array, so a new
// entry gets its box and its handler from its line alone.
constexpr Choice choices[] = {
    {Setting::Music, "icon_music", "PLAYER_WINDOW_SETTINGS_MUSIC"},
    {Setting::Sound, "icon_sounds", "PLAYER_WINDOW_SETTINGS_SOUNDS"},
    {Setting::Vibration, "icon_vibration", "PLAYER_WINDOW_SETTINGS_VIBRATION"},
    {Setting::Notifications, "icon_notifications", "PLAYER_WINDOW_SETTINGS_NOTIFICATIONS"},
};

class SettingsToggleButtonView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, track);
    SLOT(Image, knob);

    // The old slide is killed first, so that quick taps don't leave two tweens pulling at the
    // knob. The 34 follows from the sizes: half the track, 70, less half the knob, 28, leaves 42,
    // of which 8 remain as a rim, the same as above and below the knob.
    void SetState(bool isOn, float seconds)
    {
        track->SetColor(isOn ? Theme::leaf : Theme::grey);
        Tween::KillAll(knob);
        Tween::MoveAnchored(knob, Axis::X, isOn ? 34 : -34, seconds);
    }
};

class SettingsWindowView : public Component {
public:
    SLOTS(SettingsToggleButtonView, choices);
    SLOT(Button, language);
    SLOT(Text, languageName);
    SLOT(Button, support);
    SLOT(Button, account);
    SLOT(Button, policy);
    SLOT(Button, terms);
    SLOT(Button, userId);
    SLOT(Text, userIdAndVersion);
};

class SettingsWindowMediator : public WindowMediator<SettingsWindowView, SettingsWindowData> {
    void Bind() override
    {
        for (size_t i = 0; i < std::size(choices); ++i)
            BindSwitch(*_view->choices[i], choices[i].setting);
        _view->language->CLICKED.Add(this, [this] { _windows->Open(LanguagePopupData{}); });
        BindOnline(*_view->support, &ZandorraManager::ShowSupport, "PLAYER_WINDOW_SETTINGS_SUPPORT_OFFLINE");
        BindOnline(*_view->account, &ZandorraManager::OpenOverlay, "PLAYER_WINDOW_SETTINGS_OFFLINE");
        _view->policy->CLICKED.Add(this, [this] { OpenPage("/privacypolicy"); });
        _view->terms->CLICKED.Add(this, [this] { OpenPage("/terms"); });
        _view->userId->CLICKED.Add(this, &SettingsWindowMediator::CopyUserId);
        _texts->CHANGED.Add(this, &SettingsWindowMediator::ShowWords);
        ShowWords();
    }

    // `BindSwitch` hides a switch without use. Music and sound always have one, while vibration
    // needs a device with a vibrator.
    bool HasUse(Setting setting) const
    {
        if (setting == Setting::Notifications)
            return _zandorra->IsInited(); // the offline game sends none
        return setting != Setting::Vibration || Haptics::HasVibrator();
    }

    void BindSwitch(SettingsToggleButtonView& view, Setting setting)
    {
        SetActive(&view, HasUse(setting));
        view.SetState(_settings->IsOn(setting), 0);
        view.button->CLICKED.Add(this, [this, &view, setting] {
            // The view is set from the value read again after the change, so it shows what the
            // settings really hold.
            _settings->SetOn(setting, !_settings->IsOn(setting));
            view.SetState(_settings->IsOn(setting), 0.15f);
        });
    }

    // A button that only leads somewhere in the online game. Offline it says why it doesn't.
    void BindOnline(Button& button, void (ZandorraManager::*open)(), const char* refusal)
    {
        // The colour is chosen once, when the window is bound, but each tap asks again.
        if (!_zandorra->IsInited())
            button.targetGraphic->SetColor(Theme::grey);
        // Copies the pointers to the method and to the literal, since both parameters are gone by
        // the time of a tap.
        button.CLICKED.Add(this, [=, this] {
            if (_zandorra->IsInited())
                (*_zandorra.*open)();
            else
                _toasts->Show(refusal);
        });
    }

    void ShowWords()
    {
        _view->languageName->SetText(
            _texts->Get("LANGUAGE_TITLE_" + LanguageToIso6391(_texts->CurrentLanguage())));
        std::string version = Format(_texts->Get("PLAYER_WINDOW_SETTINGS_VERSION"), GetVersion());
        int64_t id = _account->GetAccountInternalUserId(); // 0 without an account
        // With an id, say 42, the line is the id text, a dash and the version. Without one it is
        // the version alone.
        _view->userIdAndVersion->SetText(
            id ? Format(_texts->Get("PLAYER_WINDOW_SETTINGS_ID"), id) + " - " + version : version);
    }

    // `path` must bring its own slash, since nothing is put between the two parts.
    void OpenPage(const char* path) { App::OpenUrl(ReadStartSettings().SiteUrl + path); }

    // An id of 0 leaves the clipboard as it is, and the toast shows the offline text instead.
    void CopyUserId()
    {
        int64_t id = _account->GetAccountInternalUserId();
        if (id)
            App::SetClipboard(std::to_string(id));
        _toasts->Show(id ? "PLAYER_WINDOW_SETTINGS_COPIED" : "PLAYER_WINDOW_SETTINGS_OFFLINE");
    }

    Inject<SettingsManager> _settings{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ZandorraManager> _zandorra{this};
    Inject<IZandorraIdService> _account{this};
    Inject<ToastManager> _toasts{this};
};

void BuildSettingsWindow(Build& b)
{
    // Shared by the switches and the language button. The icon ends at 32 + 72 = 104, so the
    // caption at 136 keeps a gap of 32.
    auto name = [&](const char* picture, const char* caption) {
        b.Image("icon", Left(32).Sized(72, 72), picture);
        b.Caption("caption", Left(136).Sized(340, 70), Theme::counterSize, caption);
    };
    b.Popup([&] {
        b.Title("PLAYER_WINDOW_SETTINGS_TITLE");
        b.CloseButton();
        for (const Choice& choice : choices) {
            b.Box("choices", Size(740, 120), [&] {
                b.Button("button", Fill(), Theme::paperButton, [&] {
                    name(choice.picture, choice.caption);
                    // Corners of half the height make the track a pill and the knob a circle.
                    b.Panel("track", Right(32).Sized(140, 72), {.corners = 36}, [&] {
                        b.Panel("knob", Size(56, 56), {.color = Colors::white, .corners = 28, .shadow = 4});
                    });
                });
            });
        }
        b.Button("language", Size(740, 120), Theme::paperButton, [&] {
            name("icon_language", "SETTINGS_LANGUAGE");
            b.Caption("languageName", Right(72).Sized(200, 70), Theme::textSize);
            b.Caption("more", Right(32).Sized(30, 70), Theme::buttonSize, "›");
        });
        // This row and the next each fill 716 of the 740 that the other buttons take: 250 + 466
        // and 358 + 358.
        b.Row("ways", {}, [&] {
            b.Button("support", Size(250, 140), "PLAYER_WINDOW_SETTINGS_SUPPORT");
            b.Button("account", Size(466, 140), "PLAYER_WINDOW_SETTINGS_ACCOUNT");
        });
        b.Row("pages", {}, [&] {
            b.Button("policy", Size(358, 110), Theme::paperButton,
                [&] { b.Caption("caption", Fill(), Theme::textSize, "PLAYER_WINDOW_SETTINGS_POLICY"); });
            b.Button("terms", Size(358, 110), Theme::paperButton,
                [&] { b.Caption("caption", Fill(), Theme::textSize, "PLAYER_WINDOW_SETTINGS_TERMS"); });
        });
        b.Button("userId", Size(740, 110), Theme::clear, [&] {
            b.Image("copy", Left(32).Sized(56, 56), "icon_copy");
            b.Text("userIdAndVersion", Left(136).Sized(570, 60), Theme::smallSize);
        });
    });
}

}

void AddSettingsWindow(ModuleManager& modules)
{
    modules.AddWindow<SettingsWindowMediator>(BuildSettingsWindow);
}

}
