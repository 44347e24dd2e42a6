/*
 * Decides whether the ornament at a place can be cast, at what cost, and what an earlier cast adds
 * to it. The slot of a place holds the result in use and, in the fields ending in _temp, one that
 * still waits for the player's decision. A waiting result keeps canCast false but still lights the
 * red dot. markCastsSeen puts that dot out for the rest of the day.
 */
#include "config/columns.h"
#include "core/message.h"
#include "features/ornaments/OrnamentManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace OrnamentManager {

constexpr Gate castingGate{.functionId = 269, .switchId = 213};
constexpr std::string_view dayMark = "OrnBlessOutRedPoint";

bool isCastingOpen() { return castingGate.isOpen(); }

// Both limits are inclusive, and a piece has to meet both.
bool isFitForCasting(const LinePiece& piece) {
  return piece.m_quality >= GetGlobalSetupParam("Peishi_qj11") &&
         piece.m_order >= GetGlobalSetupParam("Peishi_qj14");
}
std::string castLimit() {
  return phrase(
      "AutoExport2111", phrase("Wing_text5", GetGlobalSetupParam("Peishi_qj14")),
      qualityText(GetGlobalSetupParam("Peishi_qj11")));
}

// A place without a row gives an empty list.
List<Cost> castCost(int64_t place) { return allCosts(OrnamentForgeData.Get(place).orEmpty().NeedItem); }
// Either a waiting attribute or a waiting skill is enough; a place without a slot has nothing
// waiting.
bool castWaits(int64_t place) {
  const auto slot = slotAt(place);
  return slot && (!slot->m_cast_prop_temp.empty() || !slot->m_cast_skill_temp.empty());
}
bool canCast(int64_t place) {
  const auto piece = ornamentWornAt(place);
  const auto costs = castCost(place);
  return piece && !castWaits(place) && isFitForCasting(*piece) && std::ranges::all_of(costs, &Cost::enough);
}
CastGains castGains(int64_t place) {
  constexpr int64_t attribute = 1;
  List<int64_t> attributes, skills;
  // Each row is a kind and an id. {1, 7} adds 7 to the attributes, while {2, 7} adds it to the
  // skills.
  for (const auto& [kind, id] : rowsOf<2>(OrnamentForgeData.Get(place).orEmpty().AttrShow))
    (kind == attribute ? attributes : skills).push_back(id);
  return {line.props(attributes, 1), skills};
}
void changeCast(CastAction action, int64_t place) {
  // Casting again before the result has come would throw it away. So the schema has the request wait for both
  // answers, the second of which brings the result.
  send(msg::U2GS_OrnamentCast{action, place});
}

// The bonus is a share in ten-thousandths: 2500 gives 0.25. It belongs to the very piece named in
// the slot, so another piece for the same place, or one without a uid, gets 0.
double castBonus(const LinePiece& piece, int64_t attribute) {
  const auto slot = slotAt(piece.m_part);
  if (!slot || !piece.m_uid || slot->m_uid != piece.m_uid || !isFitForCasting(piece)) return 0;
  for (const auto& cast : line.props(slot->m_cast_prop, 1))
    if (cast.m_index == attribute) return double(cast.m_value) / 10000;
  return 0;
}

bool castsAreRed() {
  if (!isCastingOpen() || !ServerValueManager::isNewDayFor(dayMark)) return false;
  for (int64_t place = 1; place <= places; ++place)
    if (canCast(place) || castWaits(place)) return true;
  return false;
}
void openCasting(int64_t place) {
  if (!castingGate.isOpenOrSays()) return;
  // A place below 1 opens the first one.
  OrnamentCastingPanel.Open(std::max<int64_t>(place, 1));
}
void markCastsSeen() { ServerValueManager::markToday(dayMark); }

}  // namespace OrnamentManager
}  // namespace layer
