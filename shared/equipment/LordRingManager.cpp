/*
 * Keeps which ring sits at which place, as the server tells it, while the ring records themselves
 * stay in the bags. Requests to wear or take off only send a message; the map changes when news or
 * a reply arrives, and ringChanged then tells the screens. Scores, attributes and level limits
 * come from the ring table by item id. The tips and the red point of the player's tab combine all
 * three.
 */
#include "shared/equipment/LordRingManager.h"

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "schema/LordRingManager.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemUse.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/say.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerTabs.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace LordRingManager {
namespace {

constexpr int64_t tabOfRings = 11;

struct State {
  std::map<int64_t, int64_t> worn;  // place -> uid of the ring
};
AccountState<State> state;

void emitChanged() { eventHub::emit(ringChanged); }
// Loose rings are known from the bags alone, and ringWornAt() reads both the map and the bags, so
// a change in either has to raise the same event.
const OwnsBags bags{
    {.bags = {BagType::RingOn, BagType::Ring}, .after = [](int64_t, bool) { emitChanged(); }}};

// Overwrites only the places that the news names and skips numbers outside 1 to 4. A uid of 0 may
// stay in the map; isWorn() doesn't count it.
void setWornRings(const List<msg::LordRingPlace>& news) {
  for (auto [place, uid] : news)
    if (place >= 1 && place <= places) state->worn[place] = uid;
  emitChanged();
}
// The full list replaces everything, so the map is emptied first; otherwise places missing from
// the list would keep their old rings. The update of positions below keeps them on purpose.
void GS2U_LordRingList_netcallback(const msg::GS2U_LordRingList& all) {
  state->worn.clear();
  setWornRings(all.m_lrps);
}
void GS2U_LordRingPosUpdate_netcallback(const msg::GS2U_LordRingPosUpdate& news) {
  setWornRings(news.m_lrps);
}
// The news of the bags tells the same.
void GS2U_LordRingUpdate_netcallback(const msg::GS2U_LordRingUpdate&) {}

// A failed request leaves the map alone. After taking off, the ring is erased by its uid, as the
// place isn't looked at here. After wearing, the map isn't touched: the place of the ring comes
// with the news of positions.
void GS2U_LordRingOpRet_netcallback(const msg::GS2U_LordRingOpRet& reply) {
  if (!succeeded(reply.m_err_code, reply.m_type == wear ? "AutoExport1442" : "AutoExport1443")) return;
  if (reply.m_type != wear)
    std::erase_if(state->worn, [&](auto& ring) { return ring.second == reply.m_uid; });
  emitChanged();
  eventHub::emit(PushItemManager::showFirst);
}

const Handlers handlers{
    GS2U_LordRingList_netcallback, GS2U_LordRingUpdate_netcallback, GS2U_LordRingPosUpdate_netcallback,
    GS2U_LordRingOpRet_netcallback};

// An unknown id gives an empty row, so the short getters come to 0. pieceScore() and canWear()
// look up the row themselves to tell unknown rings apart.
const LordRingRow& ringRow(int64_t ringId) { return LordRingData.Get(ringId).orEmpty(); }
// Points into the row instead of copying the lists, so the row must outlive the result.
auto starAttributes(const LordRingRow& ring) {
  return std::array{&ring.StarAttribute1, &ring.StarAttribute2, &ring.StarAttribute3, &ring.StarAttribute4};
}

}  // namespace

// Items 1902, 1203 and 1503 give the pairs (2,9), (3,2) and (3,5), so the order becomes 1503,
// 1203, 1902. Equal pairs keep their order from the bag.
void sortRings(List<BagItemRecord>& rings) {  // by the last digit of their items, then by the hundreds
  std::ranges::stable_sort(rings, std::greater(), [](const BagItemRecord& ring) {
    return std::pair(ring.m_cfg_id % 10, ring.m_cfg_id / 100 % 10);
  });
}
List<BagItemRecord> wornRings() {
  auto rings = ItemBags::itemsIn(BagType::RingOn);
  sortRings(rings);
  return rings;
}

bool isWorn(int64_t uid) {
  return uid && std::ranges::any_of(state->worn, [=](auto& ring) { return ring.second == uid; });
}
// The map and the bags are told by separate messages. A ring that the map names but that isn't in
// the bag of worn rings counts as absent.
LookupResult<BagItemRecord> ringWornAt(int64_t place) {
  auto found = lookUp(state->worn, place);
  if (!found || ItemBags::bagOf(*found) != BagType::RingOn) return nullptr;
  return ItemBags::findStack(*found);
}

// Adds the fourth value of every row in the four star lists to the ring's own score: 100 with rows
// of 5 and 7 gives 112.
std::optional<int64_t> pieceScore(int64_t ringId) {
  auto ring = LordRingData.Get(ringId);
  if (!ring) return {};
  int64_t score = ring->Score;
  for (auto attributes : starAttributes(*ring))
    for (const auto& [attribute, value, other, its] : rowsOf<4>(*attributes)) score += its;
  return score;
}
namespace {
// Takes only the first row of each star list, unlike pieceScore(), which sums them all. Empty
// lists are skipped, since they have no first row.
PropertyList attributes(int64_t ringId) {
  PropertyList all = EquipManager::asProperties(ringRow(ringId).Attribute);
  for (auto attributes : starAttributes(ringRow(ringId)))
    if (!attributes->empty()) all.addRows({(*attributes)[0]});
  return all;
}
}  // namespace
int64_t battleValue(int64_t ringId) { return BattleValueManager::battleValue(attributes(ringId)); }
int64_t ringPlace(int64_t ringId) { return ringRow(ringId).Part; }
int64_t ringQuality(int64_t ringId) { return ringRow(ringId).Quality; }
int64_t ringStars(int64_t ringId) { return ringRow(ringId).Star; }

bool canWear(int64_t ringId) {
  const auto ring = LordRingData.Get(ringId);
  return ring && PlayerInfo::myLevel() >= ring->Level;
}
// An unknown ring is refused silently, because there is no level to name in the notice.
bool canWearOrSays(int64_t ringId) {
  const auto ring = LordRingData.Get(ringId);
  const bool can = canWear(ringId);
  if (ring && !can)
    ScriptCallHost::ShowFloatText(
        phrase("AutoExport1274", Markup::inLightRed(MaxLevelManager::plainLevelText(ring->Level, false))));
  return can;
}

void changeRing(int64_t uid, Op op) { send(msg::U2GS_LordRingOpReq{.m_type = op, .m_uid = uid}); }
// Does nothing for a uid that isn't in the bags.
void putOn(int64_t uid) {
  if (auto ring = ItemBags::findStack(uid); ring && canWearOrSays(ring->m_cfg_id)) changeRing(uid, wear);
}
const ItemUse rings{{.itemType = ItemType::lordRing, .wear = putOn}};

// The worn ring of the same place is added for comparison, except when it is the shown ring
// itself.
static PieceTips tipsOf(const BagItemRecord& ring) {
  auto card = [](const BagItemRecord& ring) {
    return PieceCard{
        .cell = ItemDisplay::cell(ring),
        .facts =
            {phrase("LordRingPanel_Place", ringPlace(ring.m_cfg_id)),
             phrase("EquipPanel_Score", pieceScore(ring.m_cfg_id).value_or(0))},
        .battleValue = battleValue(ring.m_cfg_id),
        .isWorn = isWorn(ring.m_id),
        .sections = {{.lines = Section::attributes(attributes(ring.m_cfg_id))}}};
  };
  PieceTips tips{.piece = card(ring)};
  if (auto worn = ringWornAt(ringPlace(ring.m_cfg_id)); worn && worn->m_id != ring.m_id)
    tips.worn = card(*worn);
  return tips;
}
// A cell carries only item data, so a small record is made of it; a missing m_bind counts as 0.
// These tips get no buttons, unlike those of showTips().
static const Tips::TipsOfItemType ofRings{
    ItemType::lordRing, LordRingTips, [](const ItemCellData& ring) {
      return tipsOf({.m_id = ring.m_id, .m_cfg_id = ring.m_itemId, .m_bind = ring.m_bind.value_or(0)});
    }};

void showTips(int64_t uid) {
  auto ring = ItemBags::findStack(uid);
  if (!ring) return;
  PieceTips tips = tipsOf(*ring);
  if (isWorn(uid)) {
    tips.buttons = {{phrase("EquipPanel_TakeOff"), [uid] { changeRing(uid, takeOff); }}};
  } else {
    // The buttons keep the uid, not the record, and putOn() looks the ring up again when pressed.
    tips.buttons = {{phrase("EquipPanel_Wear"), [uid] { putOn(uid); }}};
    // Going to the market leaves the player's tabs, and the way back leads to the tab of rings.
    WayBack way{PlayerTabs::leave, PlayerTabs::back(tabOfRings)};
    addMarketButton(tips.buttons, uid, ring->m_cfg_id, ring->m_bind == 1, way);
  }
  LordRingTips.Open(tips);
}

namespace {
// Whether a loose ring beats the one that is worn at its place.
bool isBetter(const BagItemRecord& ring) {
  // Only a strictly higher score counts, so an equal ring lights no red point. With the place
  // empty, being able to wear the ring is enough.
  auto worn = ringWornAt(ringPlace(ring.m_cfg_id));
  return canWear(ring.m_cfg_id) && (!worn || pieceScore(ring.m_cfg_id) > pieceScore(worn->m_cfg_id));
}
// The tab appears once any ring is held, worn or loose, while the red point looks at the loose
// ones only.
const FeatureTab tab{
    PlayerTabs::panel,
    tabOfRings,
    {.name = "LordRingPanel_Title",
     .show = [] { LordRingPanel.Open(); },
     .hide = [] { LordRingPanel.Close(); },
     .shows = [] { return !wornRings().empty() || !ItemBags::itemsIn(BagType::Ring).empty(); },
     .redPoint = [] { return std::ranges::any_of(ItemBags::itemsIn(BagType::Ring), isBetter); }}};
}  // namespace

}  // namespace LordRingManager

MODULE("manager/LordRingManager", LordRingManager)

}  // namespace layer
