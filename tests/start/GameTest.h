#pragma once

#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/scene/SceneObject.h"
#include "engine/testing/TestDriver.h"
#include "framework/log/Log.h"
#include "game/SkipTutorials.h"
#include "start/GameStart.h"
#include "start/GetRunning.h"

#include <gmock/gmock.h>

namespace Game {

// The whole game, as it is started and played by somebody who has finished all tutorials.
class GameTest : public testing::Test {
protected:
    GameTest() { SkipTutorials(); }
    ~GameTest() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); } // the usual one

    template <class T> T& Get() { return GetRunning<T>(); }

    // Plays until the application is in this state, and answers all that it went through since the last time.
    std::string StatesUpTo(std::string_view last)
    {
        constexpr std::string_view change = "AppState: Change state ";
        std::string states;
        auto isReached = [&] {
            for (; _read != Log::CountLogs() && !states.ends_with(last); ++_read) {
                std::string line = Log::Record(_read).Data;
                if (size_t place = line.find(change); place != line.npos)
                    states += " " + line.substr(place + change.size());
            }
            return states.ends_with(last);
        };
        return player.Until(isReached, 60) ? states : states + " and no further";
    }

    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path, .seed = 1}};
    TestDriver player{runtime};
    TestDriver hurried{runtime, 0.1f}; // for times at which nobody looks

private:
    int32_t _read = 0;
};

}
