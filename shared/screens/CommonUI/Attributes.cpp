/*
 * Words attribute gains for texts and nodes, and answers small questions about career, fate
 * stones, cloak and fate level from the player's data and the tables. AttributeList works out a
 * single gain; AttributeComm and AttributeText both go through the new rows with it and differ in
 * keeping the last or the first rise.
 */
#include "shared/screens/CommonUI/Attributes.h"

#include "core/print.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/player/PlayerInfo.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/PlayerInfo.h"
#include "shared/cells/CW.h"

using ScriptCallHost::String;

namespace CommonUI {
namespace {

// Bonuses against other races, in 1/10000.
std::string raceText(std::string_view source, int64_t id, int64_t value) {
  std::string_view bonus = id >= 47 && id <= 51   ? ".对克制种族伤害加成"
                           : id >= 52 && id <= 56 ? ".对克制种族伤害减免"
                                                  : "";
  // An empty result tells callers that the id is no race bonus, and they then fall back on nameOf
  // and gainText.
  return bonus.empty() ? "" : str(source, bonus, CW::WBlack(ScriptCallHost::GetPercent(value, 10000)));
}
constexpr std::string_view talent = "天赋", aura = "光环";

std::string nameOf(int64_t id) { return String(str("BuffAttributeName", id)); }
std::string gainText(int64_t gain) { return CW::WBlack(str("+", gain)); }

}  // namespace

std::string AttributeID(const AttributeRows& attributes, bool isTalent) {
  std::string lines;
  for (const auto& row : attributes)
    if (auto line = raceText(isTalent ? talent : aura, row[0], row[1]); !line.empty()) lines += line + "\n";
  return lines;
}

// A row with another value decides at once, while an equal one is only remembered. This keeps an
// unchanged attribute (0) apart from a new one, which gains its full value: with 100 before, 130
// gives 30, and an id without a row at 50 gives 50.
int64_t AttributeList(const AttributeRows& before, int64_t id, int64_t value) {
  bool known = false;
  for (const auto& row : before) {
    if (row[0] != id) continue;
    if (row[1] != value) return value - row[1];
    known = true;
  }
  return known ? 0 : value;
}

// Later rises replace earlier ones, and drops are only logged.
std::string AttributeComm(const AttributeRows& now, const AttributeRows& before) {
  std::string last;
  for (const auto& row : now) {
    int64_t id = row[0], gain = AttributeList(before, id, row[1]);
    if (gain < 0) print_e("配置错误：属性小于0.。");
    if (gain <= 0) continue;
    last = raceText(talent, id, gain);
    if (last.empty()) last = nameOf(id) + gainText(gain);
  }
  return last;
}

void AttributeText(const AttributeRows& now, const AttributeRows& before, const GainTexts& texts) {
  std::string race, name, value;
  for (const auto& row : now) {
    int64_t id = row[0], gain = AttributeList(before, id, row[1]);
    if (gain <= 0) continue;
    race = raceText(talent, id, gain);
    // Name and value are set only for a plain attribute, so the name also tells below whether to
    // show their parent node.
    if (race.empty()) std::tie(name, value) = std::pair(nameOf(id), gainText(gain));
    break;
  }
  // Written even when nothing rose, so that empty strings clear what the nodes showed before.
  texts.race.setText(race);
  texts.name.setText(name);
  texts.value.setText(value);
  texts.attribute.setActive(!name.empty());
}

// Keeps the last decimal digit: career 23 gives 3.
int64_t AttCareer() { return PlayerInfo::me().career % 10; }

// The first entry of each setup row is an item id; one such item in the bag is enough.
bool CanPower() {
  return std::ranges::any_of(ScriptCallHost::GetGlobalSetupTextParam2("FateStone"), [](const auto& stone) {
    return ItemBagBaseClass::GetItemCount(stone[0]) != 0;
  });
}

// The pair of career and cloak level must have a row in PonchoData, since its fields are read
// directly.
std::string CurrertPhocho(int64_t career, int64_t cloakLevel) {
  auto row = PonchoData.Get(key(career, cloakLevel));
  return String("StrongerPonchoDesc1", String(str("CharacterName", career)), row->PonchoLevel, row->Star);
}

// For the highest id there is no next row, so its own comes back; the result is empty if neither
// exists.
Found<FateLevelRow> FateLevelID(int64_t id) {
  auto next = FateLevelData.Get(id + 1);
  return next ? next : FateLevelData.Get(id);
}

}  // namespace CommonUI
