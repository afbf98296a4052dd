#pragma once

#include "framework/Manager.h"

namespace ZandorraSDK {
class IZandorraIdService;
}

namespace Game {

class WindowsManager;
class ZandorraManager;

// Lets reports of crashes say who has played, and which windows he had opened.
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
