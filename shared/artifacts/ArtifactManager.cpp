/*
 * Keeps the account's artifacts and who wears them, and sends the requests that change this.
 * wear() and takeOff() alter nothing here: the state follows when the server's reply arrives, and
 * the changed event then tells the screens. Artifacts are stored by id and worn ones by place, and
 * the two maps may disagree for a while, since the list of worn artifacts can come first. choose()
 * joins the parts: it filters the candidates, opens the picker and sends what was picked.
 */
#include "shared/artifacts/ArtifactManager.h"

#include "config/ItemType.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/PropertiesCalculator.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ArtifactManager {
namespace {

// A place without an artifact has no entry in worn. An id in worn may not be in artifacts yet, so
// look it up with find() and allow for a miss.
struct State {
  std::map<int64_t, ArtifactRecord> artifacts;
  std::map<Place, int64_t> worn;
};
AccountState<State> state;

void setWorn(Place place, int64_t id) {
  // Places outside the player (-1), heroes 0 to 5 and slots 0 to 5 are ignored.
  if (place.wearer < player || place.wearer >= heroes || place.slot < 0 || place.slot >= slots) return;
  // An artifact is worn in one place at most, so its old entry goes first. placeOf() relies on
  // this when it returns the first match.
  if (id) std::erase_if(state->worn, [id](const auto& worn) { return worn.second == id; });
  if (id) state->worn[place] = id;
  else state->worn.erase(place);
}

// The artifacts that can be put on there: of the right type, worn by nobody, and not the same item as another
// one that this wearer has on.
List<ArtifactRecord> candidates(Place place) {
  // Even slots take attack and odd ones defence: slot 0 gives type 1, slot 5 gives type 2.
  const int64_t type = place.slot % 2 + 1;
  List<ArtifactRecord> fitting;
  for (const auto& [id, artifact] : state->artifacts) {
    if (typeOf(artifact) != type || placeOf(id)) continue;
    // The slot to be filled is left out of the comparison, because what is in it now will be
    // replaced.
    const bool isDouble = std::ranges::any_of(state->worn, [&](const auto& worn) {
      const auto& [where, other] = worn;
      return where.wearer == place.wearer && where.slot != place.slot &&
             find(other).orEmpty().m_cfgID == artifact.m_cfgID;
    });
    if (!isDouble) fitting.push_back(artifact);
  }
  return fitting;
}

}  // namespace

const std::map<int64_t, ArtifactRecord>& all() { return state->artifacts; }
LookupResult<ArtifactRecord> find(int64_t id) { return lookUp(state->artifacts, id); }
int64_t wornAt(Place place) { return valueAt(state->worn, place); }
std::optional<Place> placeOf(int64_t id) {
  for (const auto& [place, worn] : state->worn)
    if (worn == id) return place;
  return {};
}
int64_t suitPieces(int64_t id) {
  const auto place = placeOf(id);
  const int64_t prefix = find(id).orEmpty().m_prefixNum;
  // The count includes the artifact itself, so a worn piece of a suit gives at least 1. One that
  // nobody wears gives 0.
  if (!place || !prefix) return 0;
  return std::ranges::count_if(state->worn, [&](const auto& worn) {
    return worn.first.wearer == place->wearer && find(worn.second).orEmpty().m_prefixNum == prefix;
  });
}

int64_t typeOf(const ArtifactRecord& artifact) {
  return ScriptCallHost::GetItemDetailedType(artifact.m_cfgID);
}
void openPicker(const Screen<Pick>& list, List<ArtifactRecord> artifacts, Callback<int64_t> chosen) {
  if (artifacts.empty()) return CommonNotice::showPopup(ScriptCallHost::phrase("没有可用神器"));
  // Quality decides before level, both downwards: quality 4 at level 2 comes before quality 3 at
  // level 50.
  std::ranges::stable_sort(artifacts, std::greater(), [](const ArtifactRecord& artifact) {
    return std::pair(artifact.m_character, artifact.m_level);
  });
  List<Pick::Row> rows;
  for (const auto& artifact : artifacts) {
    const double aptitude =
        ArtifactConfData.Get(key(artifact.m_cfgID, artifact.m_character)).orEmpty().Aptitude;
    const int64_t whole = math::floor(aptitude);
    // Whole aptitudes are written without decimals.
    rows.push_back(
        {.cell =
             {.m_itemId = artifact.m_cfgID, .m_id = artifact.m_equipmentID, .quality = artifact.m_character},
         .facts = {
             str(phrase("Aptitude"), ":", double(whole) == aptitude ? str(whole) : str(aptitude)),
             phrase("Equip_Text34", artifact.m_level)}});
  }
  list.Open({.rows = [rows] { return rows; }, .chosen = std::move(chosen)});
}

void wear(Place place, int64_t id) {
  if (place.wearer == player) send(msg::U2GS_ChangePlayerArti{place.slot, id});
  else  // this request alone counts heroes and slots from 1
    send(msg::U2GS_ChangeBattleHeroArti{
        .m_battleIndex = place.wearer + 1, .m_artiIndex = place.slot + 1, .m_equipmentID = id});
}
// Unlike wear(), this counts heroes and slots from 0: hero 2, slot 0 goes out as 2 and 0 here, but
// as 3 and 1 there. GS2U_ChangeBattleHeroArti() has to undo the difference.
void takeOff(Place place) {
  if (place.wearer == player) send(msg::U2GS_ChangePlayerArti{place.slot, 0});
  else
    send(msg::U2GS_ChangeBattleHeroArti{
        .m_battleIndex = place.wearer, .m_artiIndex = place.slot, .m_equipmentID = 0});
}
void choose(Place place, Callback<> chosen) {
  openPicker(WearableArtifactPickPanel, candidates(place), [=](int64_t id) {
    // An id of 0 means that nothing was picked. Otherwise chosen() runs right after the request,
    // before the server has answered.
    if (!id) return;
    wear(place, id);
    chosen();
  });
}

void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all) {  // who wears them, GS2U_ArtiWornList tells
  state->artifacts.clear();
  for (const auto& piece : all.m_equipList)
    if (ScriptCallHost::GetItemType(piece.m_cfgID) == ItemType::artifact) storeArtifact(piece);
  // This must wait until all artifacts are stored, or it would drop worn entries whose artifact is
  // still to come in the same message.
  std::erase_if(state->worn, [](const auto& worn) { return !find(worn.second); });
  eventHub::emit(changed);
}
void storeArtifact(const ArtifactRecord& artifact) {
  state->artifacts[artifact.m_equipmentID] = artifact;
  eventHub::emit(changed);
}
void forget(int64_t id) {
  state->artifacts.erase(id);
  std::erase_if(state->worn, [id](const auto& worn) { return worn.second == id; });
  eventHub::emit(changed);
}
void GS2U_ChangePlayerArti(const msg::GS2U_ChangePlayerArti& reply) {
  refused(reply.m_errorCode);
  if (reply.m_errorCode) return;
  setWorn({player, reply.m_artiIndex}, reply.m_equipmentID);
  eventHub::emit(changed);
}
void GS2U_ChangeBattleHeroArti(const msg::GS2U_ChangeBattleHeroArti& reply) {
  if (refused(reply.m_errorCode)) return;
  Place place{reply.m_battleIndex, reply.m_artiIndex};
  if (auto change = asked<msg::U2GS_ChangeBattleHeroArti>()) {
    // The place is taken from the request where there is one. An id in it means that it came from
    // wear() and counts from 1: 3 and 1 become hero 2, slot 0. One from takeOff() is used as it
    // is.
    const int64_t first = change->m_equipmentID ? 1 : 0;
    place = {change->m_battleIndex - first, change->m_artiIndex - first};
  }
  // -1 stands for the player, and setWorn() would accept it, so a hero's reply could change the
  // player's slots.
  if (place.wearer < 0) return;
  setWorn(place, reply.m_equipmentID);
  eventHub::emit(changed);
}
void GS2U_ArtiWornList(const msg::GS2U_ArtiWornList& all) {  // may come before GS2U_EquipmentList
  state->worn.clear();
  // Ids that find() doesn't know yet are kept, as their artifacts may follow.
  for (const auto& [wearer, slot, id] : all.m_worn_list) setWorn({wearer, slot}, id);
  eventHub::emit(changed);
}

}  // namespace ArtifactManager
}  // namespace layer
