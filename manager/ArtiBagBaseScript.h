#pragma once
#include <cstdint>

// An artifact that the player owns.
struct ArtifactRecord {
  int64_t m_cfgID = 0;  // its item
  int64_t m_level = 0;
  int64_t m_character = 0;  // quality
  int64_t m_prefixNum = 0;  // kind of prefix
  int64_t m_randNum = 0;    // the growth it was dealt
};
