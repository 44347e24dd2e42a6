#pragma once
#include <algorithm>
#include <functional>
#include <ranges>

namespace layer {

// Finds an entry, and returns a pointer to it; nullptr: there is none. In a map it is the value under the
// key; in a list the first item that equals the value, or whose `part` does. lookUpIf finds the first item
// for which `fits` is true.
template <class Map, class Key = typename Map::key_type>
requires requires(Map& map, const Key& key) { map.find(key)->second; }
auto lookUp(Map& map, const Key& key) {
  auto found = map.find(key);
  return found == map.end() ? nullptr : &found->second;
}
template <std::ranges::range List, class Value, class Part = std::identity>
requires(!requires { typename List::mapped_type; })
auto lookUp(List& list, const Value& value, Part part = {}) {
  auto found = std::ranges::find(list, value, part);
  return found == std::ranges::end(list) ? nullptr : &*found;
}
template <std::ranges::range List, class Fits, class Part = std::identity>
auto lookUpIf(List& list, Fits fits, Part part = {}) {
  auto found = std::ranges::find_if(list, fits, part);
  return found == std::ranges::end(list) ? nullptr : &*found;
}

// A copy of the map's value under the key; `otherwise` if there is none.
template <class Map, class Key = typename Map::key_type>
typename Map::mapped_type valueAt(const Map& map, const Key& key, typename Map::mapped_type otherwise = {}) {
  auto found = lookUp(map, key);
  return found ? *found : otherwise;
}

}  // namespace layer
