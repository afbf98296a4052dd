/*
 * Turns a window's name into its id, and throws if no id bears it.
 */
#include "ui/windows/WindowId.h"

#include "ui/windows/WindowData.h"

namespace Game {

WindowId WindowNamed(std::string_view name)
{
    if (auto id = ParseEnum<WindowId>(name))
        return *id;
    throw std::runtime_error(fmt::format("WindowId.h has no {}", name));
}

}
