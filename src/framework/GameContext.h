#pragma once

#include "framework/context/Context.h"

namespace ZandorraSDK {

// The context of a whole game, with ticks, tasks, the loading of views, and states. The game installs the
// rest, its ActionManager and PlayerPrefsFile too.
class GameContext : public Context {
public:
    explicit GameContext(Ref<IContext> parent = nullptr);
};

}
