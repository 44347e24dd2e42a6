/*
 * Writes the text of a goal by filling up to four numbers of its condition into the phrase from
 * the table. The first number of the condition is its kind; together with a number's place it
 * selects an entry of the meanings table, which turns the number into a name. Where no entry fits
 * or the name comes out empty, the bare number is written, so a gap in the tables still leaves a
 * readable text.
 */
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/BoneYardManager.h"
#include "schema/CareerTitleManager.h"
#include "schema/DungeonManager.h"
#include "schema/RingFights.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/player/Me.h"

namespace layer::LongTermGoalManager {
namespace {

using ScriptCallHost::GetStringByName;

// The value becomes part of the text's key, so 3 looks up "Character3". Outside 0 to 7 the result
// is empty, and describe() writes the number itself.
std::string qualityName(int64_t value) {
  return 0 <= value && value <= 7 ? GetStringByName(str("Character", value)) : std::string();
}
template <WhatGrows kind>
std::string pillName(int64_t type) {
  // No item for this type gives an empty name, which again makes describe() write the number.
  const int64_t item = growthOf(kind).spirit.pill(type);
  return item ? ScriptCallHost::GetItemName(item) : std::string();
}
// Counts from 1, the list from 0: value 2 takes keys[1]. With two keys, 0 and 3 both give an empty
// text.
std::string oneOf(int64_t value, List<std::string_view> keys) {  // 1: the first key
  return 1 <= value && value <= keys.size() ? GetStringByName(keys[value - 1]) : std::string();
}

// How a goal's description writes the numbers of its condition, by the kind of that condition. A number that
// isn't listed here, or for which no text is found, is written as it is.
// clang-format off
const struct Meaning {
  // Equals the index in the condition, since the kind stands at 0. Each pair of place and kind may
  // stand in the table once: describe() doesn't stop at the first match, so a later entry would
  // replace an earlier one.
  int64_t place;  // of the number: 1 is the first one behind the kind
  List<int64_t> kinds;
  // May return an empty text to have the number written instead.
  std::string (*text)(int64_t number);
} meanings[] = {
    {1, {226}, [](int64_t id) { return GetStringByName(Fight1V1BaseData.Get(id).orEmpty().Name); }},
    {1, {228}, [](int64_t id) { return GetStringByName(FightBaseNewData.Get(id).orEmpty().NameNew); }},
    {1, {205}, [](int64_t level) {
       return GetStringByName(TitlePromotionData.Get(key(PlayerInfo::me().career, level)).orEmpty().name);
     }},
    {2, {167, 169, 170, 171, 172, 173, 174, 175, 176, 179, 180},
     [](int64_t id) { return DungeonBaseNewData.Get(id).orEmpty().DungeonName; }},
    {2, {107}, pillName<WhatGrows::Wing>},
    {2, {116}, pillName<WhatGrows::Mount>},
    {2, {123}, pillName<WhatGrows::Pet>},
    {2, {126}, [](int64_t steps) { return str(steps / 5); }},
    {2, {110, 128, 132, 150, 152, 153, 154, 156, 157, 159, 164, 222, 223, 224}, qualityName},
    {2, {133}, [](int64_t type) { return GetStringByName(EquipManager::typeNameKey(type)); }},
    {2, {181}, [](int64_t id) { return TowerDefData.Get(key(id, 1)).orEmpty().Name; }},
    {2, {220}, [](int64_t id) { return ProphecyData.Get(key(id, 1)).orEmpty().Name; }},
    {3, {131}, [](int64_t kind) { return oneOf(kind, {"AutoExport943", "AutoExport944"}); }},
    {3, {158}, qualityName},
    {4, {131}, [](int64_t suit) { return oneOf(suit, {"goods_normal", "AutoExport2", "SuitType3"}); }},
};
// clang-format on

}  // namespace

// For the condition {126, 7, 20}, place 1 has no entry for kind 126 and stays "7", while place 2
// gives 20 / 5, so "4". Places 3 and 4 are beyond the condition and stay empty. An unknown goal
// gives an empty text.
std::string describe(int64_t id) {
  const auto row = AttainmentsNewData.Get(id);
  if (!row) return {};
  // Only the first condition of a goal is described. An empty one ends the loop below before
  // condition[0] is read.
  const List<int64_t> condition = row->Param.empty() ? List<int64_t>() : row->Param[0];
  std::string values[4];
  for (int64_t place = 1; place <= 4 && place < condition.size(); ++place) {
    std::string& value = values[place - 1];
    for (const Meaning& meaning : meanings)
      if (meaning.place == place && contains(meaning.kinds, condition[0]))
        value = meaning.text(condition[place]);
    if (value.empty()) value = str(condition[place]);
  }
  return ScriptCallHost::phrase(row->Contentstring, values[0], values[1], values[2], values[3]);
}

}  // namespace layer::LongTermGoalManager
