/*
 * Keeps which weapons and holy places the gods have, as the server tells it, and answers what can
 * be worn, activated or shown for them. Messages from the server change the state first and then
 * call tellGodsChanged, so that whoever listens reads the new values. Requests of the player are
 * sent without touching the state, which waits for the server's news. Worn weapons are known by
 * uid, so facts about their items are looked up through the bag. Whether the player has seen the
 * announcement of the weapons is kept on the device, not in this state.
 */
#include <map>
#include <set>

#include "config/columns.h"
#include "core/elsewhere.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/gods/DragonGodManager.h"
#include "host/Items.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "screens/leaveForGood.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/attributes/EarnedAttributeManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ModelView.h"
#include "shared/screens/gates.h"

namespace layer {

// The weapons and the holy equipment of the gods.

using ScriptCallHost::phrase;

namespace DragonGodManager {
namespace {

// A uid of 0 stands for an empty slot. Skills are stored under the number of places that their
// suit needs.
struct State {
  std::map<std::pair<int64_t, int64_t>, int64_t> weapons;  // the uids of worn weapons, by god and type
  struct Holy {
    std::set<int64_t> places, skills;
  };
  std::map<int64_t, Holy> holy;
};
AccountState<State> state;

using WeaponIndex = std::map<std::pair<int64_t, int64_t>, List<int64_t>>;
// Filled by weaponsOf when it is first asked.
ModuleState<WeaponIndex> weaponIndex;  // the ids of all weapons, by god and type
const DragonWeaponRow& rowOf(const msg::BagItemRecord& weapon) {
  return DragonWeaponData.Get(weapon.m_cfg_id).orEmpty();
}
// There are just two slots: a row of type 3 goes into slot 2 like one of type 2, and type 0, as in
// an empty row, into slot 1.
int64_t slotOf(const DragonWeaponRow& row) { return row.Type > 1 ? 2 : 1; }
bool isBlessed(int64_t itemId) { return DragonWeaponData.Get(itemId).orEmpty().IfBless == 1; }
// The id of the worn weapon's item. The server tells only its uid, and
// may do so before the bag with the item has come.
int64_t wornItem(int64_t god, int64_t type) {
  const auto weapon = ItemBags::findStack(wornWeapon(god, type));
  return weapon ? weapon->m_cfg_id : 0;
}

// Reading a god without holy equipment must not add an entry to the map, so a shared empty one is
// returned. It is static because callers get a reference.
const State::Holy& holyOf(int64_t god) {
  static const State::Holy none{};
  auto found = lookUp(state->holy, god);
  return found ? *found : none;
}
const DragonEquipRow& holyRow(int64_t god, int64_t place) {
  return DragonEquipData.Get(key(god, place)).orEmpty();
}
bool isChainOpen(int64_t god) {  // the god before it has all its places active, or there is none before it
  // The row of the first place names the god before it, on behalf of the whole god. A god without
  // that row is never open.
  const auto first = DragonEquipData.Get(key(god, 1));
  return first && (!first->NeedCondition3 || std::ssize(holyOf(first->NeedCondition3).places) == holyPlaces);
}
bool isHolyOpen(int64_t god) { return holyGate.isOpen() && isChainOpen(god); }

void showNotice(std::string text) {
  CommonNotice::confirm(
      {.title = phrase("Yingqin_text100"),
       .content = std::move(text),
       .buttons = {{phrase("SURE"), {}, "Atlas00/H00_btn_da03"}}});
}

// ---- new weapons are announced: the tab for them has a red dot until the player has looked at it ----

std::string markKey(std::string_view mark, int64_t god) {
  // The player's id is part of the key, so that several players on one device have marks of their
  // own. The mark OnClick tells that the weapons were looked at, the empty one that the
  // announcement is over.
  return str("DragonGodPanel_", mark, "DragonGodWeaponBtnShow", god, PlayerInfo::me().id);
}
bool weaponsWereSeen(int64_t god) { return PlayerPrefs::GetInt(markKey("OnClick", god)) == 1; }
bool wasAnnounced(int64_t god) { return PlayerPrefs::GetInt(markKey("", god)) == 1; }
// Until weapons open, the announcement stands for each god. After that it lasts only until the
// second mark is set or the god wears a weapon in either slot.
bool isAnnounced(int64_t god) {
  if (!ServerSwitchManager::activityIsOpen(weaponsGate.switchId)) return false;
  if (!weaponsAreOpen()) return true;
  return !wasAnnounced(god) && !wornWeapon(god, 1) && !wornWeapon(god, 2);
}
// Before the opening, one look puts out the dot. Once weapons are open it is red again even for
// those who looked earlier, until isAnnounced turns false.
bool announcementIsRed(int64_t god) {
  return ServerSwitchManager::activityIsOpen(weaponsGate.switchId) &&
         (!weaponsWereSeen(god) || weaponsAreOpen());
}

// ---- what the server tells ----

void GS2U_dg_weapon_push_info(const msg::GS2U_dg_weapon_push_info& news) {
  // Both slots are overwritten, so a 0 empties one. Gods that the message doesn't list keep what
  // they have.
  for (const auto& god : news.m_weapon_list) {
    state->weapons[{god.m_dg_id, 1}] = god.m_weapon1;
    state->weapons[{god.m_dg_id, 2}] = god.m_weapon2;
  }
  tellGodsChanged();
}
void GS2U_dg_weapon_equip_ret(const msg::GS2U_dg_weapon_equip_ret& reply) {
  if (refused(reply.m_err_code)) return;
  constexpr std::string_view texts[] = {
      "Q7Y_NewDragonWeaponText_21", "Q7Y_NewDragonWeaponText_24", "Q7Y_NewDragonWeaponText_23"};
  // Values 1 to 3 choose a text, with 1 for the first; others are passed over in silence. The worn
  // uids aren't changed here but by the push message.
  for (const auto& worn : reply.m_equip_ret)
    if (worn.m_value >= 1 && worn.m_value <= std::ssize(texts)) say(texts[worn.m_value - 1]);
  tellGodsChanged();
}
void GS2U_dg_eq_pos_push_info(const msg::GS2U_dg_eq_pos_push_info& news) {
  // A listed god's sets are replaced as a whole, not merged, so what the server leaves out is
  // gone.
  for (const msg::DragonHolyEquip& god : news.m_eq_pos_list)
    state->holy[god.m_dg_id] = {
        {god.m_equip.begin(), god.m_equip.end()}, {god.m_skill.begin(), god.m_skill.end()}};
  tellGodsChanged();
}

const Screen<ModelPresentation> DragonGodHolyPlacePanel{
    .path = ModelPresentation::screen, .name = "DragonHolyEquipArrivedPanel", .chain = 500, .layer = 2},
    DragonGodHolySuitPanel{
        .path = ModelPresentation::screen, .name = "DragonHolyEquip_TZArrive", .chain = 500, .layer = 2};

// Shows the new place, then the suit that it completes, and then which god's places are open from now on.
void showNewPlace(int64_t god, int64_t place) {
  const int64_t active = std::ssize(holyOf(god).places);
  // The callbacks are built from last to first, as each one is handed to the window before it and
  // must be complete by then. The notice about the next god hangs on the suit's window, so it
  // needs the full number of places to be among holySuits.
  Callback<> nextGod, suit;
  if (active == holyPlaces) {
    const auto& rows = DragonEquipData.rows();
    // The next god is the one whose row names this god as its condition.
    auto next = lookUp(rows, god, &DragonEquipRow::NeedCondition3);
    if (next)
      nextGod = [id = next->ID] {
        showNotice(phrase("Q7Y_LSSZ_Text23", DragonBaseNewData.Get(id).orEmpty().Name));
      };
  }
  if (contains(holySuits, active))
    suit = [=] {
      DragonGodHolySuitPanel.Open(
          {.title = phrase("Q7Y_LSSZ_Text11"), .text = str(active, "/", holyPlaces), .closed = nextGod});
    };
  const message::Anywhere opensAnywhere;  // also if the player has gone elsewhere since they asked
  DragonGodHolyPlacePanel.Open(
      {.title = phrase("DragonGodPanel_New"),
       .name = phrase(str("lssz_bw_", place)),
       .text = DragonBaseNewData.Get(god).orEmpty().Name,
       .closed = suit});
}
void GS2U_dg_eq_pos_eq_active_ret(const msg::GS2U_dg_eq_pos_eq_active_ret& reply) {
  if (refused(reply.m_err_code)) return;
  // The place must be in the set before showNewPlace runs, because that counts the set to find out
  // whether a suit is complete.
  state->holy[reply.m_dg_id].places.insert(reply.m_pos);
  tellGodsChanged();
  showNewPlace(reply.m_dg_id, reply.m_pos);
}
void GS2U_dg_eq_pos_skill_active_ret(const msg::GS2U_dg_eq_pos_skill_active_ret& reply) {
  if (refused(reply.m_err_code)) return;
  state->holy[reply.m_dg_id].skills.insert(reply.m_num);
  tellGodsChanged();
}

const Handlers handlers{
    GS2U_dg_weapon_push_info, GS2U_dg_weapon_equip_ret, GS2U_dg_eq_pos_push_info,
    GS2U_dg_eq_pos_eq_active_ret, GS2U_dg_eq_pos_skill_active_ret};

}  // namespace

void startReceivingGear() { handlers.reg(); }
void stopReceivingGear() { handlers.unreg(); }

// ---- weapons ----

bool weaponsAreOpen() { return weaponsGate.isOpen(); }
// Each type but 1 means the second slot, in line with slotOf.
int64_t wornWeapon(int64_t god, int64_t type) { return valueAt(state->weapons, {god, type == 1 ? 1 : 2}); }
bool isWeaponWorn(int64_t uid) {
  // Empty slots hold 0, so without the first check a uid of 0 would count as worn.
  return uid && std::ranges::any_of(state->weapons, [uid](const auto& worn) { return worn.second == uid; });
}
const List<int64_t>& weaponsOf(int64_t god, int64_t type) {
  // The index is built once from the whole table, under the type that the row itself gives.
  if (weaponIndex->empty())
    for (const auto& row : DragonWeaponData.rows())
      (*weaponIndex)[{row.DragonHave, row.Type}].push_back(row.ID);
  static const List<int64_t> none{};
  auto found = weaponIndex->find({god, type});
  return found == weaponIndex->end() ? none : found->second;
}
// Each stack in the bag becomes an entry, so an item held in three stacks comes three times.
List<msg::BagItemRecord> weaponsFor(int64_t god, int64_t type) {
  List<msg::BagItemRecord> all;
  for (int64_t itemId : weaponsOf(god, type))
    for (const auto& weapon : ItemBags::stacksInOwnBag(itemId)) all.push_back(weapon);
  return all;
}
// The weapon's own row tells the god and the slot. A blessed weapon is never replaced: the player
// gets a notice and nothing is sent.
void wear(int64_t weapon) {
  const auto item = ItemBags::findStack(weapon);
  if (!item) return;
  const auto& row = rowOf(*item);
  if (isBlessed(wornItem(row.DragonHave, slotOf(row)))) return showNotice(phrase("Q7Y_LSSZ_Text22"));
  send(msg::U2GS_dg_weapon_equip{{weapon}});
}
// What the weapon earned is found by its uid, the rest by its item id.
PropertyList weaponAttributes(const msg::BagItemRecord& weapon) {
  PropertyList sum;
  sum.addRows(rowOf(weapon).BaseAttribute);
  sum.addRows(rowOf(weapon).OnlyAttribute);
  for (const auto& grown : EarnedAttributeManager::attributesOf(weapon.m_id).orEmpty().m_attr_list)
    sum.add(grown.m_key, double(grown.m_value));
  return sum;
}
// Works from the item alone, so growth of a single weapon doesn't count. Of each row of four
// columns only the last, the points, is used.
int64_t weaponScore(int64_t itemId) {
  const auto& row = DragonWeaponData.Get(itemId).orEmpty();
  int64_t score = EquipManager::scoreAt(row.BasePoint);
  for (const auto& [attribute, value, other, points] : rowsOf<4>(row.OnlyAttribute))
    score += EquipManager::scoreAt(points);
  return score;
}

// For a worn weapon, the suit that it makes with the god's other weapon.
// For all others, the suit that it could make.
WeaponSuit suitOf(const msg::BagItemRecord& weapon) {
  const auto& row = rowOf(weapon);
  const int64_t type = slotOf(row), otherId = wornItem(row.DragonHave, type == 1 ? 2 : 1);
  // Active means that the other slot's item is known and this weapon sits in its own slot. The uid
  // must not be 0, or a weapon without one would match an empty slot.
  WeaponSuit suit{.isActive = otherId && weapon.m_id && wornWeapon(row.DragonHave, type) == weapon.m_id};
  int64_t id = row.IfBless == 1 ? row.ComboID : row.ComboIDMin;
  if (suit.isActive) {
    const auto& otherRow = DragonWeaponData.Get(otherId).orEmpty();
    suit.isBlessed = row.ComboID && row.ComboID == otherRow.ComboID;
    // The blessed suit goes first, then the ordinary one, else none. With ComboID 7 and 0 but
    // ComboIDMin 3 on both, the suit is 3 and not blessed.
    id = suit.isBlessed ? row.ComboID : row.ComboIDMin == otherRow.ComboIDMin ? row.ComboIDMin : 0;
  }
  const auto& combo = DragonComboData.Get(key(id, 2)).orEmpty();
  suit.name = combo.ComboName;
  suit.attributes.addRows(combo.Attribute);
  return suit;
}

// An empty slot is red for any fitting weapon in the bag, an ordinary weapon only for a blessed
// one, and a blessed weapon never.
bool isWeaponRed(int64_t god, int64_t type) {
  const bool isEmpty = !wornWeapon(god, type);
  if (!isEmpty && isBlessed(wornItem(god, type))) return false;
  return std::ranges::any_of(
      weaponsFor(god, type), [=](const auto& weapon) { return isEmpty || isBlessed(weapon.m_cfg_id); });
}
bool weaponsAreRed(int64_t god) {
  // The announcement decides alone while it lasts, but only for gods whose holy equipment isn't
  // open.
  if (!isHolyOpen(god) && isAnnounced(god)) return announcementIsRed(god);
  return weaponsAreOpen() && (isWeaponRed(god, 1) || isWeaponRed(god, 2));
}
void markWeaponsSeen(int64_t god) {
  const bool isOver = weaponsAreOpen();  // gods can wear weapons by now: the announcement is over
  // Stops when there is nothing new to store. A player who looked before the opening has only the
  // first mark, so the next look after it passes here and sets the second.
  if (weaponsWereSeen(god) && (!isOver || wasAnnounced(god))) return;
  PlayerPrefs::SetInt(markKey("OnClick", god), 1);
  if (isOver) PlayerPrefs::SetInt(markKey("", god), 1);
  tellGodsChanged();
}

// Only a main god that the player owns can take the weapon. The action is prepared first and runs
// once the gods' screen has opened; while weapons are closed it stays empty and the screen opens
// on tab 0.
void useWeapon(const msg::BagItemRecord& weapon, Callback<> leave) {
  if (!weapon.m_cfg_id) return;
  const auto& row = rowOf(weapon);
  const int64_t god = row.DragonHave;
  if (typeOf(god) != mainGod || !owned(god))
    return say("{0}未激活,请先激活对应龙神", ScriptCallHost::GetItemName(god));
  Callback<> then;
  if (weaponsAreOpen()) {
    if (isBlessed(wornItem(god, slotOf(row)))) return showNotice(phrase("Q7Y_LSSZ_Text22"));
    if (isHolyOpen(god) || weaponsWereSeen(god)) then = [uid = weapon.m_id] { wear(uid); };
    else
      // The player hasn't looked at the weapons yet: they choose one themselves.
      then = [god, type = slotOf(row)] { DragonGodWeaponPanel.Open({god, type}); };
  }
  // The bag is left before the gods' screen opens.
  leaveForGood(leave);
  DragonGodMainPanel.Open(
      {.tab = weaponsAreOpen() ? int64_t{weaponsTab} : 0, .id = god, .wish = {{.opened = then}}});
}

// ---- holy equipment ----

Raise nextHoly(int64_t god, int64_t place) {
  const auto row = DragonEquipData.Get(key(god, place));
  if (!row) return {.most = 1, .why = phrase("DragonGodPanel_NoPlaces")};
  // A place is either active or not: level 1 of 1 counts as full.
  Raise next{.level = holyOf(god).places.contains(place), .most = 1};
  if (next.isFull()) return next;
  // The costs are set before the conditions are checked, so a page can show them even if the place
  // isn't allowed yet.
  if (row->NeedCondition2.size() > 1) next.costs = {flatCost(row->NeedCondition2)};
  if (typeOf(god) != mainGod || !owned(god) || !holyGate.isOpen()) return next;
  if (!isChainOpen(god)) {
    next.why = phrase(
        "DragonGodPanel_NeedsPlaces", DragonBaseNewData.Get(holyRow(god, 1).NeedCondition3).orEmpty().Name);
    return next;
  }
  const auto& weapon = row->NeedCondition1;
  // The condition lists god, type and, if present, a 1 for blessed: {101, 2, 1} asks for a blessed
  // weapon in slot 2 of god 101. From here on, god means the one named there.
  if (weapon.size() > 1) {
    const auto [god, type] = columns<2>(weapon);
    const auto worn = DragonWeaponData.Get(wornItem(god, type));
    const bool needsBlessing = weapon.size() > 2 && weapon[2] == 1;
    if (!worn || (needsBlessing && worn->IfBless != 1)) {
      next.why = phrase(
          needsBlessing ? "DragonGodPanel_NeedsBlessed" : "DragonGodPanel_NeedsWeapon",
          DragonBaseNewData.Get(god).orEmpty().Name, type);
      return next;
    }
  }
  next.allowed = true;
  return next;
}
// A suit is named by its number of places, so a suit of 3 is allowed from the third active place
// on. Numbers that are no suit, or have no row for this god, get an empty Raise.
Raise nextHolySkill(int64_t god, int64_t places) {
  if (!contains(holySuits, places) || !DragonComboData.Get(key(god, places))) return {};
  const auto& holy = holyOf(god);
  return {.level = holy.skills.contains(places), .most = 1, .allowed = std::ssize(holy.places) >= places};
}
void activateHoly(int64_t god, int64_t place) {
  if (nextHoly(god, place).can()) send(msg::U2GS_dg_eq_pos_eq_active{god, place});
}
void activateHolySkill(int64_t god, int64_t places) { send(msg::U2GS_dg_eq_pos_skill_active{god, places}); }
PropertyList holyAttributes(int64_t god, int64_t place) {
  PropertyList sum;
  sum.addRows(holyRow(god, place).BaseAttribute);
  sum.addRows(holyRow(god, place).OnlyAttribute);
  return sum;
}

}  // namespace DragonGodManager
}  // namespace layer
