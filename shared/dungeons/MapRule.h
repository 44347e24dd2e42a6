#pragma once
#include <string>

#include "core/List.h"
#include "core/Listed.h"

namespace layer {
namespace msg {
struct GS2U_CopyMapSettleAccounts;
struct GS2U_TeamCopyMapSettleAccounts;
}  // namespace msg

// What happens on the maps of a feature, told by it. Its maps are known by their AI codes:
//
//   const MapRule tower{{.ais = {MapAi::dragonTower}, .entered = startFloor, .ended = showEnd}};
class MapRule : public Listed<MapRule> {
 public:
  struct Told {
    List<int64_t> ais = {};
    int64_t kind = 0;  // only those of them whose setting has this MapAi1_Type, ahead of all others
    void (*entered)(int64_t mapId) = nullptr;  // its scene has loaded
    void (*fights)() = nullptr;                // the time to prepare is over
    // The waves of monsters: how many there are, how many are over, and the end of one as the host tells it,
    // where the next is announced.
    void (*waves)(int64_t total) = nullptr;
    void (*waveOver)(int64_t count) = nullptr;
    void (*nextWave)(int64_t count) = nullptr;
    std::string (*leaving)() = nullptr;  // counts down to the way out, in place of the usual text
    void (*ended)(const msg::GS2U_CopyMapSettleAccounts& end) = nullptr;  // shows how
    void (*endedForTeam)(const msg::GS2U_TeamCopyMapSettleAccounts& end) = nullptr;
  };
  explicit MapRule(Told told, std::source_location at = std::source_location::current())
      : Listed(at), told(std::move(told)) {}

  static const Told& of(int64_t ai, int64_t kind = 0) {  // an empty one for maps without any
    static const Told none;
    const Told* usual = &none;
    for (const MapRule* rule : all()) {
      if (!ai || !contains(rule->told.ais, ai)) continue;
      if (rule->told.kind && rule->told.kind == kind) return rule->told;
      if (!rule->told.kind && usual == &none) usual = &rule->told;
    }
    return *usual;
  }

  const Told told;
};

}  // namespace layer
