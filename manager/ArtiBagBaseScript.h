#pragma once
#include <cstdint>
#include <optional>

#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"
#include "core/notBuilt.h"

// An artifact that the player owns.
struct ArtifactRecord {
  int64_t m_cfgID = 0;  // its item
  int64_t m_level = 0;
  int64_t m_character = 0;  // quality
  int64_t m_prefixNum = 0;  // kind of prefix
  int64_t m_randNum = 0;    // the growth it was dealt
};

namespace ArtiBagBaseScript {

struct Place {
  int64_t wearer = -1, slot = 0;  // -1 the player, 0 to 5 the heroes; each has six slots
};
inline std::optional<Place> GetBattleIndexAndPos(int64_t /*id*/) {  // nothing when nobody wears it
  notBuilt();
  return {};
}

// An artifact, or an empty place (without an id), where the player may change what is worn there.
struct Shown {
  int64_t id = 0;
  std::optional<Place> place = {};
  bool canChange = false;
  Callback<> closed = {};
};
inline const Screen<Shown> ArtifactPanel{.path = "ui/ArtifactPanel/ArtifactPanel",
                                         .chain = UISceneChainDef::ArtifactChain};

}  // namespace ArtiBagBaseScript
