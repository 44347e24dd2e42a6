#pragma once
#include <array>
#include <optional>
#include <string>

#include "schema/ConstellationManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"

// The constellations and their stars. ConstellationGuards.h has their guards, ConstellationSkills.h the
// skills that these wake, and StarSouls.h the star souls that a constellation wears.
namespace layer::ConstellationManager {

inline constexpr int64_t guardPlaces = 4;

struct Constellation {
  int64_t id = 0;
  bool isActive = false;
  int64_t m_star = 0;
  List<msg::StarSoulSlot> m_star_soul = {};                      // by position, from 1
  std::array<std::optional<int64_t>, guardPlaces> m_guard = {};  // missing: locked; 0: without a guard
};
const List<Constellation>& allConstellations();
LookupResult<Constellation> find(int64_t id);
List<int64_t> listedIds();  // as screens list them: the active ones, then those open in this season
int64_t firstListed();      // 0: none
int64_t totalStars();       // of all active constellations

Raise nextStar(const Constellation&);  // an inactive one is activated first
bool starsAreRed();
void raiseStar(int64_t id);

bool isOpen();
bool isRed();

// The highest order of star souls that the player can wear anywhere in this season; at least 1.
int64_t highestOrder();
std::string qualityText(int64_t quality);
std::string partName(int64_t part);  // part: 1 to 10, the place in which a soul is worn
std::string attackOrDefence(int64_t kind);

void openConstellation(int64_t tab = 0, int64_t id = 0, Callback<> back = {});  // id 0: the first one
WayBack wayBackTo(int64_t id);  // for jumps from any of the constellations' screens

struct ConstellationVisit {
  int64_t id = 0;
  Callback<> back = {};
};
inline const Screen<ConstellationVisit> ConstellationPanel{
    .path = "ui/XZPanel/XZPanel", .chain = 151, .later = true};

}  // namespace layer::ConstellationManager
