/*
 * Puts the loading screen on the window layer once, switched off, and from then on shows, moves
 * and hides that same view.
 */
#include "ui/core/PreloaderManager.h"

#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/LooksRandom.h"
#include "framework/views/UILayers.h"
#include "ui/core/PreloaderView.h"

namespace Game {

void PreloaderManager::Initialize()
{
    Manager::Initialize();
    _view = _layers->Show<PreloaderView>(UILayer::WINDOWS);
    _view->Object()->SetActive(false);

    constexpr int32_t tips = 6;
    _tip = LooksRandom::Range(1, tips + 1);
    // The tip's number is drawn once and kept, so a change of language shows the same tip in other
    // words.
    _texts->CHANGED.Add(this, &PreloaderManager::ShowWords);
    ShowWords();
}

void PreloaderManager::ShowWords()
{
    _view->ShowName(_texts->Get("GAME_NAME"));
    _view->tip->SetText(_texts->Get(Format("PRELOADER_TIP_{0}", _tip)));
}

bool PreloaderManager::IsVisible() const
{
    return _view->CoversGame();
}

void PreloaderManager::Show()
{
    _view->Show();
    STATE_CHANGED.Invoke(true);
}

void PreloaderManager::Hide()
{
    _view->Leave();
    // Told at once, while the thrown die may still be on its way across the screen.
    STATE_CHANGED.Invoke(false);
}

void PreloaderManager::SetProgress(float progress, float seconds)
{
    _view->MoveTo(progress, seconds);
}

}
