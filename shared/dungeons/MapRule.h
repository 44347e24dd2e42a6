#pragma once
#include <string>

#include "core/List.h"
#include "core/Registered.h"

namespace layer {
namespace msg {
struct GS2U_CopyMapSettleAccounts;
struct GS2U_TeamCopyMapSettleAccounts;
}  // namespace msg

// What a feature does on its maps, which are named by their AI codes. It declares that in its own source:
//
//   const MapRule tower{{.ais = {MapAi::dragonTower}, .entered = startFloor, .ended = showEnd}};
class MapRule : public Registered<MapRule> {
 public:
  struct Definition {
    List<int64_t> ais = {};
    // If set, the rule holds only on maps whose row in Mapsetting has this MapAi1_Type, and wins
    // there over a rule without a kind.
    int64_t kind = 0;
    void (*entered)(int64_t mapId) = nullptr;  // called once the scene has loaded
    void (*fights)() = nullptr;                // called when the time to prepare is over
    // Monsters come in waves. The server tells how many there are (waves) and how many are over (waveOver);
    // where the next one is announced, the host also tells that one is over (nextWave).
    void (*waves)(int64_t total) = nullptr;
    void (*waveOver)(int64_t count) = nullptr;
    void (*nextWave)(int64_t count) = nullptr;
    std::string (*leaving)() = nullptr;  // the text that counts down to the way out, if not the usual one
    // Show the result of a fight, or of one that a team has fought.
    void (*ended)(const msg::GS2U_CopyMapSettleAccounts& end) = nullptr;
    void (*endedForTeam)(const msg::GS2U_TeamCopyMapSettleAccounts& end) = nullptr;
  };
  explicit MapRule(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  static const Definition& of(int64_t ai, int64_t kind = 0) {  // an empty one for maps without a rule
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
