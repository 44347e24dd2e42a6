#pragma once
#include <stdexcept>

namespace layer {

// map[key], for a key that the server has sent. A map of 10,000 entries takes no further key and throws: no
// true list is that long, and a damaged one can't fill the memory.
template <class Map>
typename Map::mapped_type& placeFor(const typename Map::key_type& key, Map& map) {
  constexpr size_t most = 10'000;
  if (map.size() >= most && !map.contains(key))
    throw std::length_error("the server tells of too many things");
  return map[key];
}

}  // namespace layer
