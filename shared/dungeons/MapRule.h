#pragma once
#include <string>

#include "core/List.h"
#include "core/Registered.h"

namespace layer {
namespace msg {
struct GS2U_CopyMapSettleAccounts;
struct GS2U_TeamCopyMapSettleAccounts;
}  // namespace msg

// What happens on the maps of a feature, told by it. Its maps are known by their AI codes:
//
//   const MapRule tower{{.ais = {MapAi::dragonTower}, .entered = startFloor, .ended = showEnd}};
class MapRule : public Registered<MapRule> {
 public:
  struct Definition {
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
  explicit MapRule(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  static const Definition& of(int64_t ai, int64_t kind = 0) {  // an empty one for maps without any
    static const Definition none;
    const Definition* usual = &none;
    for (const MapRule* rule : all()) {
      if (!ai || !contains(rule->definition.ais, ai)) continue;
      if (rule->definition.kind && rule->definition.kind == kind) return rule->definition;
      if (!rule->definition.kind && usual == &none) usual = &rule->definition;
    }
    return *usual;
  }

  const Definition definition;
};

}  // namespace layer
