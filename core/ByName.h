#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace layer {

struct TextHash {  // lets a map be searched with a string_view, without making a string
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

}  // namespace layer
