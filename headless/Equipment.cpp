/*
 * Answers questions about equipment from one record in module state, which equipment() hands out
 * to be filled in. Limits that the record lacks are counted from the tables, and dressing only
 * changes the set of worn items.
 */
#include "headless/Equipment.h"

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "schema/RedPoint.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"

namespace layer {
namespace {
ModuleState<headless::Equipment> state;
}
headless::Equipment& headless::equipment() { return *state; }

PropertiesCalculatorHost::BaseValues PropertiesCalculatorHost::GetEquipBaseValues(
    int64_t, int64_t, int64_t, int64_t, int64_t) {
  return state->baseValues;
}
std::optional<EquipProps> PropertiesCalculatorHost::GetEquipStarProps(
    int64_t, int64_t, int64_t, int64_t, int64_t) {
  return state->starProps;
}

namespace {
template <class Value>
Value entry(const std::map<int64_t, Value>& values, int64_t itemId) {
  return valueAt(values, itemId);
}
void dress(int64_t itemId, bool on) {
  if (on) state->worn.insert(itemId);
  else state->worn.erase(itemId);
}
}  // namespace

// A piece grows as far as its table has steps, unless a test says otherwise.
int64_t ScriptCallHost::GetEquipCharaMaxLevel(int64_t itemId) {
  // An entry of 0 counts too, since only its presence is asked. Without an entry, an item with 12
  // rows in the table reaches 12, and one without rows 0.
  if (state->maxGrades.contains(itemId)) return state->maxGrades.at(itemId);
  return std::ranges::count(EquipCharaData.rows(), itemId, &EquipCharaRow::ID);
}
int64_t ScriptCallHost::GetEquipStarMaxStar(int64_t itemId) {
  if (state->maxStars.contains(itemId)) return state->maxStars.at(itemId);
  return std::ranges::count(EquipStarData.rows(), itemId, &EquipStarRow::ID);
}
std::map<int64_t, int64_t> ScriptCallHost::GetItemDecoItems(int64_t itemId) {
  return entry(state->parts, itemId);
}
void LocalPlayer::EquipWithEquipment(int64_t itemId, bool on) { dress(itemId, on); }
void LocalPlayer::EquipWithEquipmentAndLevel(int64_t itemId, int64_t) { dress(itemId, true); }
void LocalPlayer::EquipWithFashion(int64_t itemId, bool on) { dress(itemId, on); }
// Names the links of worn items that are awake now, unless the same item was worn before and the
// link was awake then. A newly worn item thus names its awake links even if they were awake
// already. Names aren't made unique.
List<std::string> PropertiesCalculatorHost::CheckNewFetter(
    const List<int64_t>& wornBefore, const List<int64_t>& linkedBefore, const List<int64_t>& worn,
    const List<int64_t>& linked) {
  std::set<int64_t> before(wornBefore.begin(), wornBefore.end()), now(worn.begin(), worn.end());
  // Linked items help to wake a link, but the loop below looks only for links of worn ones.
  before.insert(linkedBefore.begin(), linkedBefore.end());
  now.insert(linked.begin(), linked.end());
  List<std::string> names;
  for (int64_t item : worn)
    for (const FetterRow& link : OlderPieces::linksOf(item))
      if (OlderPieces::isAwake(link, now) &&
          !(contains(wornBefore, item) && OlderPieces::isAwake(link, before)))
        names.push_back(link.Name);
  return names;
}

}  // namespace layer
