/*
 * Lists each available language once, marks the current one, and asks before it changes to
 * another. The rows are clones of a sleeping template, and the card is then fitted to their
 * number. A confirmed choice is stored, the popup closes, and the game goes to its restart state.
 */
#include "ui/popups/LanguagePopup.h"

#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "base/Format.h"
#include "base/Text.h"
#include "engine/assets/Build.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/widgets/CardOfRows.h"
#include "ui/windows/WindowMediator.h"

#include <set>

namespace Game {

using namespace Placement;

namespace {

// Both the height that the window is built with and the limit for fitting it, so the card can
// shrink from here but not grow.
constexpr float highest = 1380;

class LanguageRow : public Component {
public:
    SLOT(Button, choose);
    SLOT(Text, title);
    SLOT(Image, check);
};

class LanguagePopupView : public Component {
public:
    SLOT(ScrollView, list);
    TEMPLATE(LanguageRow, row);
};

class LanguagePopupMediator : public WindowMediator<LanguagePopupView, LanguagePopupData> {
    void Bind() override
    {
        std::set<SystemLanguage> shown; // one may be offered twice
        for (SystemLanguage language : _texts->GetAvailableLanguages()) {
            // A repeated language isn't inserted again and gets no second row. The size of the set
            // is thus the number of rows: three offers with one repeated give two.
            if (shown.insert(language).second)
                AddRow(language);
        }
        FitCardToRows(*_view->list, *_view->row, int32_t(shown.size()), highest);
    }

    void AddRow(SystemLanguage language)
    {
        Ref<LanguageRow> row = Clone(_view->row, _view->list->content->Object());
        row->title->SetText(TitleOf(language));
        SetActive(row->check, language == _texts->CurrentLanguage());
        row->choose->CLICKED.Add(this, [this, language] {
            // Compared when it is clicked; the current language asks nothing and restarts nothing.
            if (language != _texts->CurrentLanguage())
                Start(Choose(language));
        });
    }

    std::string TitleOf(SystemLanguage language) const
    {
        // Each language on offer needs a text under this prefix and its two-letter code.
        return _texts->Get("LANGUAGE_TITLE_" + LanguageToIso6391(language));
    }

    // Waits for the answer without blocking the game. A refusal changes nothing and leaves this
    // popup open.
    Routine Choose(SystemLanguage language)
    {
        auto question = _texts->Get("SETTINGS_LANGUAGE_CHANGE_DESCRIPTION");
        auto answer = co_await _windows->Ask(ConfirmationPopupData{
            .TitleText = _texts->Get("SETTINGS_LANGUAGE_CHANGE_TITLE"),
            .DescriptionText = Format("{0} {1}?", Trim(question), TitleOf(language)),
            .ConfirmText = _texts->Get("CHANGE"),
            .CancelText = _texts->Get("CANCEL"),
            .isActiveCloseBtn = true,
        });
        if (!answer.IsConfirmed)
            co_return;
        // Stored before the switch, so that the restarted game finds the new language.
        _settings->SetLanguage(language);
        Close();
        _appStates->SwitchToState(AppState::Restart);
    }

    Inject<LocalizationManager> _texts{this};
    Inject<SettingsManager> _settings{this};
    Inject<AppStateManager> _appStates{this};
};

void BuildLanguagePopup(Build& b)
{
    b.Window(Size(980, highest), [&] {
        b.Title("SETTINGS_LANGUAGE");
        b.CloseButton();
        b.Scroll("list", Stretch(40, 110, 40, 40));
        b.Sleeping<LanguageRow>("row", Size(900, 140), [&] {
            b.Button("choose", Fill(), Theme::paperButton, [&] {
                b.Caption("title", Left(40).Sized(560, 70));
                b.Image("check", Right(36).Sized(72, 72), "icon_check");
            });
        });
    });
}

}

void AddLanguagePopup(ModuleManager& modules)
{
    modules.AddWindow<LanguagePopupMediator>(BuildLanguagePopup);
}

}
