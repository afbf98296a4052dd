#pragma once

#include "framework/Manager.h"

namespace ZandorraSDK {
class IZandorraIdService;
}

namespace Game {

class WindowsManager;
class ZandorraManager;

// Adds the player's id and the windows that were opened to reports of crashes.
class CrashReportManager : public Manager {
public:
    void NotifyError(const std::string& text);

    void Dispose() override;

protected:
    void Initialize() override;

private:
    bool _isStarted = false;

    Inject<IZandorraIdService> _account{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
