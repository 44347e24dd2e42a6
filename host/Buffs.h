#pragma once
#include <cstdint>
#include <functional>
#include <vector>

struct Buff {
  int64_t m_buffId = 0;
  int64_t m_layoutNum = 0;   // layers
  int64_t m_lifeTime = 0;    // seconds left
  int64_t m_instanceID = 0;  // tells two of a kind apart
};

// What a character carries, at each call as it is then.
using LiveBuffs = std::function<std::vector<Buff>()>;
