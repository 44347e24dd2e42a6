#pragma once
// The standard headers that nearly every source uses; precompiled.
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

// Naming these templates here compiles them once, with the precompiled header, and not in each source.
static_assert(
    sizeof(std::optional<int64_t>) + sizeof(std::optional<bool>) + sizeof(std::optional<double>) +
    sizeof(std::map<int64_t, int64_t>) + sizeof(std::set<int64_t>));
