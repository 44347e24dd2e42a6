#pragma once
#include <cstdint>

// How far a mount, a pet or a pair of wings has grown.
struct GrowthRecord {
  int64_t m_cfgId = 0;
  int64_t m_level = 1, m_exp = 0;
  int64_t m_breakLv = 0, m_starLv = 1, m_awakeLv = 0, m_soulLv = 0;
  bool m_isHave = false;
};
