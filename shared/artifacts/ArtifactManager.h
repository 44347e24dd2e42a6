#pragma once
#include <map>
#include <optional>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/List.h"
#include "schema/ArtifactManager.h"
#include "schema/OlderPieces.h"
#include "screens/Screen.h"
#include "shared/artifacts/PickPanels.h"

namespace layer {

// An artifact that the player owns. Its prefix tells its suit; 0 is none.
using ArtifactRecord = msg::EquipmentRecord;

// The artifacts. The player and the six battle heroes wear six each, for attack and for defence by turns.
namespace ArtifactManager {

inline constexpr int64_t player = -1, heroes = 6, slots = 6;
struct Place {
  int64_t wearer = player, slot = 0;  // both count from 0, but for the player
  auto operator<=>(const Place&) const = default;
};

const std::map<int64_t, ArtifactRecord>& all();
LookupResult<ArtifactRecord> find(int64_t id);
int64_t wornAt(Place place);               // 0: nothing
std::optional<Place> placeOf(int64_t id);  // nothing when nobody wears it
int64_t suitPieces(int64_t id);            // pieces of its suit that its wearer has on

int64_t typeOf(const ArtifactRecord& artifact);  // 1 attack, 2 defence

// Lets the player pick one of them, the best first. They are told when there is none.
void openPicker(const Screen<Pick>& list, List<ArtifactRecord> artifacts, Callback<int64_t> chosen);

void wear(Place place, int64_t id);
void takeOff(Place place);
void choose(Place place, Callback<> chosen = {});  // lets the player pick what is worn there

// From the server's messages.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void storeArtifact(const ArtifactRecord& artifact);
void forget(int64_t id);
void GS2U_ChangePlayerArti(const msg::GS2U_ChangePlayerArti& reply);
void GS2U_ChangeBattleHeroArti(const msg::GS2U_ChangeBattleHeroArti& reply);
void GS2U_ArtiWornList(const msg::GS2U_ArtiWornList& all);

inline constexpr std::string_view changed = "ArtifactPanel_Changed";  // artifacts, who wears them, gems

struct ArtifactVisit {
  int64_t id = 0;
  bool canChange = false;  // the player may wear another one in its place, or none
};
inline const Screen<ArtifactVisit> ArtifactPanel{
    .path = "ui/ArtifactPanel/ArtifactPanel", .chain = Chains::artifactScreens, .layer = 1};
inline const Screen<> WornArtifactsPanel{
    .path = "ui/ArtifactPanel/WornPanel",
    .name = "PlayerMainPanel_ArtiEquip",
    .chain = Chains::artifactScreens - 1,
    .layer = 1};

}  // namespace ArtifactManager
}  // namespace layer
