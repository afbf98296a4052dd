#pragma once

#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "framework/application/TimerManager.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

// Serves a window for something that ends some time, and which goes then. Its view has a text `timer` in a
// place of its own.
template <class TView, class TData> class TimedMediator : public WindowMediator<TView, TData> {
protected:
    void ShowTimeUntil(std::optional<int64_t> end) // in Unix seconds; none: it stays
    {
        _end = end;
        _timer->ONE_SECOND_TICK.Add(this, &TimedMediator::OnSecond);
        OnSecond();
    }

    virtual void OnSecond()
    {
        SetActive(this->_view->timer->Object()->Parent(), _end.has_value());
        if (!_end)
            return;
        int64_t left = std::max<int64_t>(*_end - _clock->GetCurrentUnixTimeInt(), 0);
        this->_view->timer->SetText(Format("{0} {1}", _texts->Get("ENDS_IN"), _times->Format(double(left))));
        if (left <= 0 && !IsBusy())
            this->Close();
    }

    virtual bool IsBusy() const { return false; } // then it stays a little longer

    Inject<INtpTimer> _clock{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};

private:
    std::optional<int64_t> _end;

    Inject<ITimer> _timer{this};
};

}
