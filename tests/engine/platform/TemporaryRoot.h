#pragma once

#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace Engine {

// An empty folder for the files and preferences of one test, which is deleted afterwards. A folder that is
// passed in is kept.
struct TemporaryRoot {
    explicit TemporaryRoot(std::string kept = {}) : path(kept), isKept(!kept.empty())
    {
        std::string name = testing::TempDir() + "engine-XXXXXX";
        if (!isKept)
            path = mkdtemp(name.data());
        Files::SetRoot(path);
        Preferences::Reset();
    }
    ~TemporaryRoot()
    {
        Preferences::Reset();
        Files::SetRoot("");
        if (!isKept)
            Files::DeleteFolder(path);
    }

    std::string path;
    bool isKept;
};

}
