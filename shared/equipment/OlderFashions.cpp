/*
 * Holds the player's older fashions by their own id, and for each career the ids worn in its two
 * slots. The full list from the server resets both maps, and single updates change them later.
 * Questions about wearing, raising and making are answered from these maps and the item tables.
 * The requests only send messages and leave the maps as they are until the server answers.
 */
#include "shared/equipment/OlderFashions.h"

#include "config/indices.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "host/Equipment.h"
#include "host/Items.h"
#include "schema/EquipMessage.h"
#include "schema/Host.h"
#include "schema/PropertiesCalculator.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/careers/ActiveCareers.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/forMe.h"

namespace layer {
namespace OlderFashions {
namespace {

constexpr int64_t slots = 2;
constexpr int64_t givenToAll[] = {112001101, 112002101, 112001501, 112002501};  // canRaiseAny() skips them

struct State {
  std::map<int64_t, msg::EquipmentRecord> fashions;
  std::map<int64_t, std::array<int64_t, slots>> worn;  // by career
};
AccountState<State> state;

// Slot 1 is the first entry of the array. 0 stands for an empty slot, and also comes back for a
// slot out of range or a career that has worn nothing yet.
int64_t wornId(int64_t slot, int64_t career) {
  auto found = lookUp(state->worn, career);
  return !found || slot < 1 || slot > slots ? 0 : (*found)[static_cast<size_t>(slot - 1)];
}

// A step has up to two materials; those with a count of 0 are unused columns and are left out.
List<Cost> materialsOf(const EquipAmbitRow& step) {
  List<Cost> all;
  for (const Cost& cost : {Cost{step.NeedItem1, step.ItemNum1}, Cost{step.NeedItem2, step.ItemNum2}})
    if (cost.count > 0) addCost(all, cost);
  return all;
}

}  // namespace

LookupResult<msg::EquipmentRecord> fashionWornAt(int64_t slot, std::optional<int64_t> career) {
  return findFashion(wornId(slot, career.value_or(PlayerInfo::me().career)));
}
// Empty slots hold 0, so without the first check an id of 0 would match them.
bool isWornBy(int64_t career, int64_t id) {
  return id && (wornId(1, career) == id || wornId(2, career) == id);
}
bool isWorn(int64_t id) {
  return std::ranges::any_of(state->worn, [=](const auto& worn) { return contains(worn.second, id); });
}

LookupResult<msg::EquipmentRecord> findFashion(int64_t id) { return lookUp(state->fashions, id); }
const std::map<int64_t, msg::EquipmentRecord>& allFashions() { return state->fashions; }
// Takes the id of an item, while most functions here take the id of a single fashion.
bool owns(int64_t itemId) {
  return std::ranges::any_of(
      state->fashions, [&](const auto& entry) { return entry.second.m_cfgID == itemId; });
}

// The row is found by item and present grade, and StarNum is the highest grade: at grade 2 of 5
// the materials decide, at 5 of 5 nothing is left to raise. Coins aren't considered here, though
// nextRaise() lists them.
bool canRaiseAny() {
  return std::ranges::any_of(state->fashions, [](auto& entry) {
    const msg::EquipmentRecord& fashion = entry.second;
    if (std::ranges::find(givenToAll, fashion.m_cfgID) != std::end(givenToAll)) return false;
    auto next = EquipAmbitData.Get(key(fashion.m_cfgID, fashion.m_quality));
    return next && next->StarNum > fashion.m_quality &&
           std::ranges::all_of(materialsOf(*next), &Cost::enough);
  });
}

// Without a row the highest grade is set to the present one, say 3 of 3, so the step is full and
// returns before the row is used. An unknown fashion gives an empty step.
Raise nextRaise(int64_t id) {
  const auto fashion = findFashion(id);
  if (!fashion) return {};
  const auto row = EquipAmbitData.Get(key(fashion->m_cfgID, fashion->m_quality));
  Raise next{.level = fashion->m_quality, .most = row ? row->StarNum : fashion->m_quality, .allowed = true};
  if (next.isFull()) return next;
  next.costs = materialsOf(*row);
  if (row->NeedMoney > 0) addCost(next.costs, {CurrencyItem::coins, row->NeedMoney});
  return next;
}
// Updates arrive for other fashions too, so only one with the id of the request under way answers
// it.
static bool isMine(const msg::GS2U_EquipmentUpdate& news) {
  const auto request = underWay<msg::U2GS_FashionAddQuality>();
  return request && news.m_equipment.m_equipmentID == request->m_equipmentID;
}
void raise(int64_t id) { send(msg::U2GS_FashionAddQuality{id}, when<isMine>()); }
// The number needed is UseParam2 of the fragment, and at least 1, so a 0 in the table still costs
// one fragment. A fashion without a fragment gives an empty cost, which canMake() and make()
// recognise by its count.
Cost fragmentsOf(int64_t itemId) {
  const auto fragment = lookUp(ConfigIndex::fashions().fragmentOfFashion, itemId);
  return fragment ? Cost{*fragment, std::max<int64_t>(ItemData.Get(*fragment).orEmpty().UseParam2, 1)}
                  : Cost();
}
bool canMake(int64_t itemId) {
  const Cost fragments = fragmentsOf(itemId);
  return fragments.count && fragments.enough() && !owns(itemId);
}
// A UseParam1 of 0 fits every career, otherwise that career must be active. Sorting gives a fixed
// order by item id, whatever the order of the index.
List<int64_t> fashionsToMake() {
  List<int64_t> all;
  for (const auto& [fashion, fragment] : ConfigIndex::fashions().fragmentOfFashion) {
    const auto item = ItemData.Get(fashion);
    if (item && (!item->UseParam1 || ActiveCareers::isActive(item->UseParam1)) && canMake(fashion))
      all.push_back(fashion);
  }
  std::ranges::sort(all);
  return all;
}
// Sends the item of the fragment, not that of the fashion.
void make(int64_t itemId) {
  if (const Cost fragments = fragmentsOf(itemId); fragments.count) send(msg::U2GS_EquipSynt{fragments.item});
}
static int64_t careerOf(int64_t id) {
  return ScriptCallHost::GetItemUseParam1(findFashion(id).orEmpty().m_cfgID);
}
bool fitsPlayer(int64_t id) { return isForMe(careerOf(id)); }
// Works as a switch: if the current career already wears the fashion, 0 is sent to empty the slot.
// The index in the message counts from 0, hence the detailed type less 1.
void wear(int64_t id) {
  const auto fashion = findFashion(id);
  if (!fashion) return;
  if (!fitsPlayer(id)) return say("PlayerFashionPanel_OnlyFor", ActiveCareers::nameOf(careerOf(id)));
  const int64_t career = PlayerInfo::me().career;
  send(msg::U2GS_ChangePlayerFashion{
      .m_career = career,
      .m_fashionIndex = ScriptCallHost::GetItemDetailedType(fashion->m_cfgID) - 1,
      .m_equipmentID = isWornBy(career, id) ? 0 : id});
}

// The order matters: both maps are emptied, then the fashions are filled in, then the worn ids.
// Only then can fashionWornAt() find the records with which the local player is dressed. A list
// longer than the two slots is cut, and a shorter one leaves the rest at 0.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all) {
  *state = {};
  for (const auto& fashion : all.m_fashionList) updateFashion(fashion);
  for (const auto& used : all.m_fashionUseList)
    for (int64_t slot = 1; slot <= std::min(slots, used.m_fashionIDList.size()); ++slot)
      changeWorn(used.m_career, slot, used.m_fashionIDList[slot - 1]);
  for (int64_t slot = 1; slot <= slots; ++slot)
    if (auto fashion = fashionWornAt(slot)) LocalPlayer::EquipWithFashion(fashion->m_cfgID, true);
}
void updateFashion(const msg::EquipmentRecord& fashion) { state->fashions[fashion.m_equipmentID] = fashion; }
void forgetFashion(int64_t id) { state->fashions.erase(id); }
// A career seen for the first time gets an entry with both slots at 0. If 7 was worn and 9 comes
// in, 7 is returned; a slot out of range changes nothing.
int64_t changeWorn(int64_t career, int64_t slot, int64_t id) {
  if (slot < 1 || slot > slots) return 0;
  return std::exchange(state->worn[career][static_cast<size_t>(slot - 1)], id);
}

}  // namespace OlderFashions

namespace FashionBagBaseScript = OlderFashions;  // its name outside the layer
MODULE("manager/FashionBagBaseScript", FashionBagBaseScript)

}  // namespace layer
