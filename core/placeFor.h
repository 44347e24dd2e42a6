#pragma once
#include <stdexcept>

namespace layer {

// The place in a map for a key that the server chose. Maps of such keys end far above any true list.
template <class Map>
typename Map::mapped_type& placeFor(const typename Map::key_type& key, Map& map) {
  constexpr size_t most = 10'000;
  if (map.size() >= most && !map.contains(key))
    throw std::length_error("the server tells of too many things");
  return map[key];
}

}  // namespace layer
