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

// An artifact that the player owns. m_prefixNum is its suit; 0: it belongs to none.
using ArtifactRecord = msg::EquipmentRecord;

// The player's artifacts. The player and six battle heroes wear up to six each. Their slots are by turns for
// an artifact of attack and for one of defence.
namespace ArtifactManager {

inline constexpr int64_t player = -1, heroes = 6, slots = 6;
struct Place {
  int64_t wearer = player, slot = 0;  // the player, or the number of a hero from 0; slots count from 0
  auto operator<=>(const Place&) const = default;
};

const std::map<int64_t, ArtifactRecord>& all();
LookupResult<ArtifactRecord> find(int64_t id);
int64_t wornAt(Place place);               // the id of the artifact there, or 0
std::optional<Place> placeOf(int64_t id);  // none if nobody wears it
int64_t suitPieces(int64_t id);            // how many pieces of its suit its wearer has on

int64_t typeOf(const ArtifactRecord& artifact);  // 1 attack, 2 defence

// Lets the player pick one of these artifacts, the best first. If there are none, they read that.
void openPicker(const Screen<Pick>& list, List<ArtifactRecord> artifacts, Callback<int64_t> chosen);

void wear(Place place, int64_t id);
void takeOff(Place place);
void choose(Place place, Callback<> chosen = {});  // lets the player pick an artifact, which is put on there

// What the server tells
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void storeArtifact(const ArtifactRecord& artifact);
void forget(int64_t id);
void GS2U_ChangePlayerArti(const msg::GS2U_ChangePlayerArti& reply);
void GS2U_ChangeBattleHeroArti(const msg::GS2U_ChangeBattleHeroArti& reply);
void GS2U_ArtiWornList(const msg::GS2U_ArtiWornList& all);

// Event: artifacts, who wears them, or loose gems have changed.
inline constexpr std::string_view changed = "ArtifactPanel_Changed";

struct ArtifactVisit {
  int64_t id = 0;
  bool canChange = false;  // the screen has buttons that replace the artifact or take it off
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
