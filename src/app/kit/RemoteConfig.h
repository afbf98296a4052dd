#pragma once

#include "app/kit/ZandorraManager.h"

namespace Game {

// What the game's designers have decided for this player. It is there when the kit has started, and stays as
// it is until the next start or `Refresh`; before that, and without the kit, it is what `otherwise` says:
//
//     RemoteConfig<RateUsConfig> _config{this, "rate_us"};
//     ...
//     return _player->City() >= _config->District;
template <class T> class RemoteConfig {
public:
    RemoteConfig(Injectable* owner, std::string_view key, T otherwise = {})
        : _zandorra(owner),
          _key(key),
          _value(std::move(otherwise))
    {}

    const T* operator->() const { return &**this; }
    const T& operator*() const
    {
        int32_t start = _zandorra ? _zandorra->CountStarts() : 0;
        if (std::exchange(_start, start) != start)
            _value = _zandorra->ReadConfig<T>(_key, std::move(_value));
        return _value;
    }

    // Takes what was fetched since.
    void Refresh() { _start = -1; }

private:
    Inject<ZandorraManager> _zandorra;
    std::string_view _key;
    mutable T _value;
    mutable int32_t _start = 0; // of the kit, at which it was read
};

}
