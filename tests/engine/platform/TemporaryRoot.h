#pragma once

#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace Engine {

// A fresh place for files and preferences during one test.
struct TemporaryRoot {
    TemporaryRoot()
    {
        std::string name = testing::TempDir() + "engine-XXXXXX";
        path = mkdtemp(name.data());
        Files::SetRoot(path);
        Preferences::Reset();
    }
    ~TemporaryRoot()
    {
        Preferences::Reset();
        Files::SetRoot("");
        Files::DeleteFolder(path);
    }

    std::string path;
};

}
