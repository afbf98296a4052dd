#pragma once

#include "base/Json.h"

namespace ZandorraSDK {

// All values that a configuration has for one name, the one that counts first. They are parts of it.
class ConfigValues : public std::vector<const Json*> {
public:
    bool isDamaged = false; // one couldn't be read

    // The first that can be read as a T. Those before it are told to the log.
    template <class T> std::optional<T> As()
    {
        for (const Json* value : *this) {
            try {
                return value->As<T>();
            } catch (const JsonError& error) {
                isDamaged = true;
                LogUnreadable(error);
            }
        }
        return {};
    }

private:
    static void LogUnreadable(const JsonError& error);
};

}
