#pragma once
#include "features/constellations/StarSouls.h"

// The player's mounts, pets, wings and relics can guard constellations. Each guards one place at a time.
namespace layer::ConstellationManager {

enum GuardType : int64_t { mount = 1, pet, wing, relic };

struct Guard {
  int64_t id = 0;
  int64_t rarity = 0;  // as players see it: a pet's rises with its grade
  int64_t star = 0;
  bool isReborn = false;
  std::string name = {}, picture = {};
};
std::string rarityIcon(int64_t rarity);
std::string rarityLetters(int64_t rarity);
std::string guardTypeName(int64_t type);

std::optional<Guard> guardOf(int64_t id, int64_t type);
int64_t guardBattleValue(int64_t id, int64_t type);
int64_t battleValueWithoutStars(int64_t id, int64_t type);

// Which guards a place takes: their type and least rarity.
const ConstellationGuardRow& guardPlace(const Place&);
int64_t unlockStar(const Place&);              // 0: no star unlocks it
std::optional<int64_t> guardAt(const Place&);  // 0: nobody guards there; missing: the place is locked
std::optional<Place> placeGuardedBy(int64_t id);
List<int64_t> candidates(const Place&);  // whom it takes and who guards nothing yet, the strongest first
bool hasBetterGuard(const Place&);       // one of these candidates is stronger than the present guard

int64_t guardStars(const Constellation&);  // the stars of all its guards, which decide over its skills
int64_t guardsInBattle(const Constellation&);
int64_t guardsBattleValue(const Constellation&);
bool isGuardPlaceRed(const Place&);
bool isAnyGuardPlaceRed(const Constellation&);
bool guardsAreRed();

void setGuard(const Place&, int64_t id);
void removeGuard(const Place&);
void setBestGuards(int64_t constellationId);  // the strongest for each place

void openGuards(int64_t constellationId = 0, int64_t position = 1);
inline const Screen<Place> ConstellationGuardPanel{
    .path = "ui/XZPanel/XZGuardPanel", .chain = 153, .layer = 1, .later = true};

}  // namespace layer::ConstellationManager
