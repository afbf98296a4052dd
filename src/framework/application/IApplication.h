#pragma once

#include "framework/events/OneListener.h"

namespace ZandorraSDK {

// What happens to the application as a whole.
class IApplication {
public:
    OneListener<> PAUSE;
    OneListener<> RESUME;
    OneListener<> START;
    OneListener<> QUIT;
    OneListener<bool> FOCUS;

    void TellQuit() { QUIT.Invoke(); }
};

}
