#pragma once

// What nearly every file of the program needs. It is there in all sources, so nobody includes it or what it
// includes.
#include <algorithm>
#include <array>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include <fmt/format.h>
#include <glm/ext/quaternion_float.hpp>
#include <glm/geometric.hpp>
