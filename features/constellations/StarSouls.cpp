/*
 * Keeps the account's star souls and the rules for wearing and raising them. Server messages write
 * souls into the state and emit changed, on which the panels redraw; requests such as wear or
 * raiseSoul only send, and the new state arrives later as news. nextRaise finds the place and
 * works out its next step from the configuration tables, and the pages, red dots and automatic
 * strengthening all rely on that answer. Which orders a place accepts comes from ordersAt, for
 * wearing as well as for choosing the best soul.
 */
#include "features/constellations/StarSouls.h"

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/say.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

namespace layer {

using EquipManager::asProperties, ScriptCallHost::phrase;

namespace ConstellationManager {

const EquipLine soulLine{ConstellationEquipData, ConstellationAttriData};

namespace {

using Slot = msg::StarSoulSlot;
constexpr int64_t storeBag = 29, wornBag = 30;
constexpr int64_t parts = 10;

struct State {
  Pieces<LinePiece> souls{storeBag, wornBag, [](LinePiece& piece) { soulLine.fillIn(piece); }};
  SoulGrowthVisit growing;
};
AccountState<State> state;

void emitChanged() { eventHub::emit(changed); }
// A change in either bag, stored or worn, is passed on as changed, so listeners need no knowledge
// of bags.
const OwnsBags bags{{.bags = {storeBag, wornBag}, .after = [](int64_t, bool) { emitChanged(); }}};
const EventHandler items{ItemBags::itemsChanged, emitChanged};

// What the server tells

template <class News>
void storeSouls(const News& news) {
  // The full list and the updates take this same path: entries are written by uid, and souls that
  // the message doesn't name stay as they are.
  for (const auto& entry : news.m_equipment_list) state->souls.newsOf(entry.m_uid) = entry;
  emitChanged();
}
void GS2U_constellation_equip_star_soul_equipmen_ret(
    const msg::GS2U_constellation_equip_star_soul_equipmen_ret& reply) {
  // The reply carries no soul that is read here; success merely makes listeners read the state
  // anew.
  if (succeeded(reply.m_err_code, "AutoExport27")) emitChanged();
}
void GS2U_U2GS_constellation_equip_star_soul_equipment_one_ret(
    const msg::GS2U_U2GS_constellation_equip_star_soul_equipment_one_ret& reply) {
  if (succeeded(reply.m_err_code, "AutoExport2527")) emitChanged();
}
void GS2U_constellation_remove_star_soul_equipment_ret(
    const msg::GS2U_constellation_remove_star_soul_equipment_ret& reply) {
  if (succeeded(reply.m_err_code, "AstrolabeText37")) emitChanged();
}
void GS2U_constellation_enhance_star_soul_ret(const msg::GS2U_constellation_enhance_star_soul_ret& reply) {
  const bool well = succeeded(reply.m_err_code, "STRENGTHEN_SUCC", "*longyinshengji");
  if (well) emitChanged();
  // Told of failures too, so that the automatic run learns how its request ended. Listeners hear
  // of a success first.
  autoStrengthening.takeAnswer(well);
}
void GS2U_constellation_eq_awaken_ret(const msg::GS2U_constellation_eq_awaken_ret& reply) {
  if (succeeded(reply.m_err_code, "XZJX_Text29", "*longyinshengji")) emitChanged();
}
template <class Reply>
void receiveBlessing(const Reply& reply) {
  if (succeeded(reply.m_err_code, "XZJX_Text30", "*longyinshengji")) emitChanged();
}
void GS2U_constellation_breakdown_star_soul_equipment_ret(
    const msg::GS2U_constellation_breakdown_star_soul_equipment_ret& reply) {
  // The text for success goes to tellDone instead of succeeded, which here gets the error code
  // alone.
  if (succeeded(reply.m_err_code)) BreakDown::tellDone(changed, "AutoExport2528");
}

List<SynthesisManager::Piece> forSynthesis() {
  List<SynthesisManager::Piece> pieces;
  for (const auto& soul : state->souls.stored()) {
    // Pieces outside the parts of souls must not reach the synthesis, where kindOf gives them
    // their kind.
    if (!isSoul(soul)) continue;
    pieces.push_back(SynthesisManager::pieceOf(soul));
    pieces.back().traits.kind = kindOf(soul.m_part);
    pieces.back().traits.order = soul.m_order;
    pieces.back().traits.quality = soul.m_quality;
  }
  return pieces;
}
const SynthesisManager::Materials materials{{.pages = {9}, .all = forSynthesis}};

// Places

LookupResult<Slot> slotAt(LookupResult<Constellation> constellation, int64_t position) {
  // Positions count from 1, so position 1 is index 0. A missing constellation, position 0 and a
  // position past the end all give null, which spares callers these checks.
  return constellation && position >= 1 && position <= constellation->m_star_soul.size()
             ? &constellation->m_star_soul[position - 1]
             : nullptr;
}
LookupResult<LinePiece> wornIn(const Slot& slot) {
  // An equipment id of 0 means that the place is empty.
  return slot.m_equipment_id ? souls().find(slot.m_equipment_id) : nullptr;
}

Orders ordersAt(int64_t constellationId, int64_t position) {
  const auto& row = ConstellationBaseData.Get(constellationId).orEmpty();
  // An unknown constellation has an empty row and ends here too, as no position fits.
  if (position < 1 || position > row.EquipLevel.size()) return {};
  const auto [part, lowest, highest] = columns<3>(row.EquipLevel[position - 1]);
  const int64_t ofSeason = resultOfStep(
      row.SeasonEquipLevel, [](const List<int64_t>& step) { return step[0]; },
      [](const List<int64_t>& step) { return step[1]; }, BorderInvasionManager::seasonNumber());
  // The season can lower the highest order, but not below the lowest. With 3 to 9 in the row, a
  // season step of 6 gives 3 to 6, and a step of 2 gives 3 to 3.
  return {lowest, std::max(lowest, std::min(highest, ofSeason))};
}

// Notes first what each place needs, then goes through the store once, rather than searching the
// store for every place.
int64_t firstPlaceWithBetter(const Constellation& constellation) {  // 0: no stored soul beats a worn one
  struct Need {
    Orders orders;
    int64_t score = 0;
  };
  List<Need> needs;
  for (const Slot& slot : constellation.m_star_soul)
    needs.push_back({ordersAt(constellation.id, slot.m_position), wornIn(slot).orEmpty().m_score});
  // Once first is 3, only souls for places 1 and 2 are still looked at, so the result is the
  // lowest place whatever the order of the store.
  int64_t first = 0;
  for (const LinePiece& piece : souls().stored()) {
    const int64_t at = piece.m_part;
    if (at < 1 || at > needs.size() || (first && at >= first)) continue;
    // needs is filled in slot order but read by part, so the slots must be stored by ascending
    // position from 1.
    const Need& need = needs[at - 1];
    if (piece.m_score > need.score && need.orders.has(piece.m_order)) first = at;
  }
  return first;
}

// Growth

struct Rules {
  Gate gate;
  Table<SoulLineRow, std::string>& rows;
  // A pointer to the member that holds the level, so that one function can serve awakening and
  // both blessings.
  int64_t Slot::* level;
};
const Rules& rulesOf(Improvement improvement) {
  static const Rules awaken{awakenGate, ConstellationAwakenData, &Slot::m_awaken_lv},
      bless{blessGate, ConstellationBlessData, &Slot::m_bless_lv},
      blessPro{blessProGate, ConstellationBlessProData, &Slot::m_bless_pro_lv};
  // Whatever is neither awaken nor bless gets the rules of blessPro. Callers must therefore deal
  // with wear and strengthen beforehand.
  return improvement == Improvement::awaken ? awaken : improvement == Improvement::bless ? bless : blessPro;
}

int64_t strengthLimit(const LinePiece& piece) {
  return ConstellationStrLimitData.Get(piece.m_order).orEmpty().Number;
}

Raise strengthening(const Slot& slot, LookupResult<LinePiece> piece) {
  const int64_t kind = kindOf(slot.m_position);
  // The highest level stands in the row for level 0 of the kind, so it is known even when the
  // current level has no row.
  Raise next{.level = slot.m_level, .most = ConstellationStrengthData.Get(key(kind, 0)).orEmpty().MaxLv};
  if (const auto row = ConstellationStrengthData.Get(key(kind, slot.m_level))) {
    next.allowed = true;
    next.costs = allCosts(row->NeedExp);
  }
  // A soul's order limits the level: with a limit of 20, level 19 may rise and level 20 may not.
  // Without a soul the limit is set one above the level, so this reason doesn't appear;
  // nextRaiseOfSlot gives its own.
  if (const int64_t limit = piece ? strengthLimit(*piece) : slot.m_level + 1; limit <= slot.m_level) {
    next.allowed = false;
    next.why = phrase("XZSoulUpPanel_NeedsOrder", limit);
  }
  return next;
}

// The level of awakening that all places of the constellation need before; 0: none.
int64_t neededAwakening(const SoulLineRow& row, int64_t position) {
  // Condition is indexed by position, and the second number of an entry is the level.
  return row.Condition.empty() ? 0 : row.Condition[position - 1][1];
}

Raise growth(Improvement improvement, const Constellation& constellation, const Slot& slot) {
  const Rules& rules = rulesOf(improvement);
  Raise next{.level = slot.*rules.level};
  // The row belongs to the current level and holds the price of leaving it.
  const auto row = rules.rows.Get(key(constellation.id, slot.m_position, next.level));
  if (!row) return next;
  next.most = row->LevelLimit;
  // A cost needs at least two numbers; a row with fewer offers no raise.
  if (row->Consume.size() >= 2) {
    next.allowed = true;
    next.costs = {flatCost(row->Consume)};
  }
  const int64_t least = neededAwakening(*row, slot.m_position);
  // A needed level of 0 skips the loop. Otherwise a single place below it is enough to refuse: if
  // 5 is needed, levels 5, 6 and 4 fail at the third place.
  for (int64_t i = 0; least && i < std::min(row->Condition.size(), constellation.m_star_soul.size()); ++i)
    if (constellation.m_star_soul[i].m_awaken_lv < least) {
      next.allowed = false;
      next.why = phrase("XZSoulUpPanel_NeedsAwaken", least);
      break;
    }
  return next;
}

Raise nextRaiseOfSlot(Improvement improvement, const Constellation& constellation, const Slot& slot) {
  const auto piece = wornIn(slot);
  Raise next = improvement == Improvement::strengthen ? strengthening(slot, piece)
                                                      : growth(improvement, constellation, slot);
  // Level, maximum and costs remain filled in below, so a page can still show them while the raise
  // is refused.
  if (piece && constellation.isActive) return next;
  next.allowed = false;
  // Replaces a reason set earlier, as no raise is possible without these two. An inactive
  // constellation is named before a missing soul.
  next.why = phrase(constellation.isActive ? "XZSoulUpPanel_NeedsSoul" : "XZSoulUpPanel_Inactive");
  return next;
}

// One step of automatic strengthening: asks to raise the lowest place that can be raised and
// returns that raise, or an empty one after telling the player that there is none.
Raise raiseWeakest() {
  const int64_t constellationId = growthVisit().place.constellationId;
  const Slot* weakest = nullptr;
  Raise step;
  if (const auto constellation = find(constellationId))
    for (const Slot& slot : constellation->m_star_soul)
      if (!weakest || slot.m_level < weakest->m_level)
        if (const Raise next = nextRaiseOfSlot(Improvement::strengthen, *constellation, slot); next.can()) {
          weakest = &slot;
          step = next;
        }
  if (weakest) raiseSoul(Improvement::strengthen, {constellationId, weakest->m_position});
  else say("ZDYC_text9");
  return step;
}

}  // namespace

const Handlers soulHandlers{
    storeSouls<msg::GS2U_constellation_equipment_info>,
    storeSouls<msg::GS2U_constellation_equipment_update>,
    GS2U_constellation_equip_star_soul_equipmen_ret,
    GS2U_U2GS_constellation_equip_star_soul_equipment_one_ret,
    GS2U_constellation_remove_star_soul_equipment_ret,
    GS2U_constellation_enhance_star_soul_ret,
    GS2U_constellation_eq_awaken_ret,
    receiveBlessing<msg::GS2U_constellation_eq_bless_ret>,
    receiveBlessing<msg::GS2U_constellation_eq_bless_pro_ret>,
    GS2U_constellation_breakdown_star_soul_equipment_ret};

// Pieces

const Pieces<LinePiece>& souls() { return state->souls; }
// The store may hold other pieces, so the part decides: 1 to 10 are souls.
bool isSoul(const LinePiece& piece) { return piece.m_part >= 1 && piece.m_part <= parts; }

LookupResult<LinePiece> worn(const Place& place) {
  const auto slot = slotAt(find(place.constellationId), place.position);
  return slot ? wornIn(*slot) : nullptr;
}
Place placeOf(int64_t uid) {
  for (const Constellation& constellation : allConstellations())
    for (const Slot& slot : constellation.m_star_soul)
      if (uid && slot.m_equipment_id == uid) return {constellation.id, slot.m_position};
  return {};
}
WornAt wornAt(int64_t uid) {
  const Place place = placeOf(uid);
  const auto slot = slotAt(find(place.constellationId), place.position);
  return slot ? WornAt{place.constellationId, *slot} : WornAt();
}

std::string partName(int64_t part) {
  // The texts are numbered from 14: part 1 reads Constellation_Desc14 and part 10 reads
  // Constellation_Desc23.
  return part < 1 || part > parts ? std::string() : phrase(str("Constellation_Desc", part + 13));
}
std::string attackOrDefence(int64_t kind) {
  return kind == attack ? phrase("Text2") : kind == defence ? phrase("Shouhu5") : std::string();
}
std::string qualityText(int64_t quality) { return OrnamentManager::qualityText(quality); }

Orders orders(const Place& place) { return ordersAt(place.constellationId, place.position); }

int64_t highestOrder() {
  // The answer is at least 1, even while no constellation is active.
  int64_t most = 1;
  for (const Constellation& constellation : allConstellations())
    if (constellation.isActive)
      guarded([&] {
        for (const Slot& slot : constellation.m_star_soul)
          most = std::max(most, ordersAt(constellation.id, slot.m_position).most);
      });
  return most;
}

// The pointers lead into the store, so use them at once and keep uids for later.
List<const LinePiece*> soulsFor(const Place& place) {
  List<const LinePiece*> pieces;
  for (const LinePiece& piece : souls().stored())
    if (piece.m_part == place.position) pieces.push_back(&piece);
  std::ranges::stable_sort(pieces, std::greater(), [taken = orders(place)](const LinePiece* piece) {
    // Souls that the place accepts come first, then higher orders, then higher quality. If it
    // takes 3 to 6, orders 7, 4 and 6 are listed as 6, 4, 7: the 7 is shown, but last.
    return std::tuple(taken.has(piece->m_order), piece->m_order, piece->m_quality);
  });
  return pieces;
}

void wear(int64_t constellationId, const LinePiece& piece) {
  const Orders taken = ordersAt(constellationId, piece.m_part);
  // Both limits are checked before sending, so that the player reads which way the order misses.
  if (piece.m_order < taken.least) return say("AutoExport2532");
  if (piece.m_order > taken.most) return say("AutoExport2533");
  send(msg::U2GS_constellation_equip_star_soul_equipment{{constellationId, piece.m_part, piece.m_uid}});
}

void takeOff(const Place& place) {
  send(msg::U2GS_constellation_remove_star_soul_equipment{{place.constellationId, place.position}});
}

void wearBest(int64_t constellationId) {
  static constexpr auto rank = [](const LinePiece& piece) { return std::pair(piece.m_score, piece.m_order); };
  List<int64_t> ids;
  if (const auto constellation = find(constellationId))
    for (const Slot& slot : constellation->m_star_soul) {
      const Place place{constellationId, slot.m_position};
      const Orders taken = orders(place);
      const auto now = wornIn(slot);
      // The worn soul competes only if the place still accepts its order; otherwise any fitting
      // soul replaces it.
      const LinePiece* best = now && taken.has(now->m_order) ? &*now : nullptr;
      for (const LinePiece* piece : soulsFor(place))
        if (taken.has(piece->m_order) && (!best || rank(*piece) > rank(*best))) best = piece;
      // A soul that is already on isn't sent, so an empty list means that nothing better was
      // found.
      if (best && !best->m_isEquipOn) ids.push_back(best->m_uid);
    }
  if (ids.empty()) return say("AutoExport2526");
  send(msg::U2GS_constellation_equip_star_soul_equipment_one{constellationId, ids});
}

// Growth

SoulGrowthVisit& growthVisit() { return state->growing; }
AutoRaise autoStrengthening{0.3, raiseWeakest};

std::string_view nameKey(Improvement improvement) {
  constexpr std::string_view keys[] = {
      "Talisman_text23", "OrnamentPanel_Strengthen", "XZSoulUpPanel_Awaken", "XZSoulUpPanel_Bless",
      "XZSoulUpPanel_BlessPro"};
  // The enumerators count from 1, so the keys must stand in their order.
  return keys[static_cast<size_t>(improvement) - 1];
}

bool isOpen(Improvement improvement) {
  // Relies on wear and strengthen standing before awaken in the enum. They have no gate and must
  // not reach rulesOf.
  if (improvement < Improvement::awaken) return true;
  return rulesOf(improvement).gate.isOpen();
}

Raise nextRaise(Improvement improvement, const Place& place) {
  const auto constellation = find(place.constellationId);
  const auto slot = slotAt(constellation, place.position);
  // A place that doesn't exist gives an empty raise, so callers need no check of their own.
  return slot ? nextRaiseOfSlot(improvement, *constellation, *slot) : Raise();
}

void raiseSoul(Improvement improvement, const Place& place) {
  // The four requests share one body; wear matches none of them and sends nothing.
  const msg::XZAsk ask{.m_id = place.constellationId, .m_position = place.position};
  if (improvement == Improvement::strengthen) send(msg::U2GS_constellation_enhance_star_soul{ask});
  if (improvement == Improvement::awaken) send(msg::U2GS_constellation_eq_awaken{ask});
  if (improvement == Improvement::bless) send(msg::U2GS_constellation_eq_bless{ask});
  if (improvement == Improvement::blessPro) send(msg::U2GS_constellation_eq_bless_pro{ask});
}

int64_t levelOf(Improvement improvement, const Slot& slot) {
  // Strengthening isn't covered by rulesOf, so its level is read directly.
  return improvement == Improvement::strengthen ? slot.m_level : slot.*rulesOf(improvement).level;
}
PropertyList attributesFrom(
    Improvement improvement, const Place& place, int64_t level, LookupResult<LinePiece> piece) {
  if (improvement == Improvement::wear) return {};
  // Uses the level passed in, not the place's own, so a page can compare the present level with a
  // later one.
  if (improvement != Improvement::strengthen)
    return asProperties(
        rulesOf(improvement).rows.Get(key(place.constellationId, place.position, level)).orEmpty().AttrAdd);
  // Strengthening counts only up to the limit of the soul's order: at level 25 with a limit of 20,
  // the attributes are those of 20. Without a soul the level is taken as it is.
  if (piece) level = std::min(level, strengthLimit(*piece));
  return asProperties(
      ConstellationStrengthData.Get(key(kindOf(place.position), level)).orEmpty().StrengthAttribute);
}

// Red dots

bool canImprove(Improvement improvement, const Place& place) {
  if (improvement != Improvement::wear) return isOpen(improvement) && nextRaise(improvement, place).can();
  const auto constellation = find(place.constellationId);
  const Orders taken = orders(place);
  // An empty place has score 0, so any fitting soul with a positive score lights the dot.
  const int64_t score = worn(place).orEmpty().m_score;
  return constellation && constellation->isActive &&
         std::ranges::any_of(souls().stored(), [&](const LinePiece& piece) {
           return piece.m_part == place.position && piece.m_score > score && taken.has(piece.m_order);
         });
}

std::optional<Place> firstToImprove(Improvement improvement, int64_t constellationId) {
  if (!isOpen(improvement)) return {};
  // Gives the position within one constellation, or 0 for none; 0 is free for this because
  // positions count from 1.
  auto firstOf = [improvement](const Constellation& constellation) -> int64_t {
    if (improvement == Improvement::wear) return guarded([&] { return firstPlaceWithBetter(constellation); });
    for (const Slot& slot : constellation.m_star_soul)
      if (slot.m_equipment_id &&
          guarded([&] { return nextRaiseOfSlot(improvement, constellation, slot).can(); }))
        return slot.m_position;
    return 0;
  };
  for (const Constellation& constellation : allConstellations()) {
    // An id of 0 stands for every active constellation; the first with a hit, in the order of
    // allConstellations, wins.
    if (!constellation.isActive || (constellationId && constellation.id != constellationId)) continue;
    if (const int64_t position = firstOf(constellation)) return Place{constellation.id, position};
  }
  return {};
}

}  // namespace ConstellationManager
}  // namespace layer
