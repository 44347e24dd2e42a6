#pragma once
#include <cstdint>

namespace layer {

// The kinds of things that grow, by the numbers that screens and settings know.
// A Growable tells more of each.
enum class WhatGrows : int64_t {
  Pet = 1,
  Wing,
  Mount,
  Dragon,
  Holy,
  HolySoul,
  HolyShield,
  Horcrux,
  GodWeapon,
  Guardian,
  Card,
  Trophy,
  Title
};

// How far a mount, a pet or a pair of wings has grown.
struct GrowthRecord {
  int64_t m_cfgId = 0;
  int64_t m_ssr = 0;    // its rarity: 0 A, 1 S, 2 SS, 3 SSS
  int64_t m_grade = 0;  // only of pets: the rarity to which it has risen
  int64_t m_level = 1, m_maxLevel = 0, m_exp = 0;
  int64_t m_breakLv = 0;
  int64_t m_starLv = 1, m_maxStarLv = 0;
  int64_t m_awakeLv = 0, m_maxAwakeLv = 0;  // of wings: their feathers
  int64_t m_soulLv = 0, m_maxSoulLv = 0;
  int64_t m_ele_awaken = 0;  // the elements that have awakened, as bits
  bool m_isHave = false, m_isBattle = false, m_is_rein = false;
  bool m_needShow = false;  // players see it, even if they don't own it
};

}  // namespace layer
