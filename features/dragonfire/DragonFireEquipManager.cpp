/*
 * Keeps what the server tells about dragon-fire equipment and answers questions about pieces,
 * places, strength, suits, souls and red dots. The push messages write into State and then emit
 * `changed`, after which others read anew. putIn(), takeOut(), strengthen() and raiseSoul() just
 * send a request, and State changes when the server pushes the result. A Place is the key that
 * ties the data together: it leads to a strength level and to a uid, and the uid leads to the
 * piece.
 */
#include "features/dragonfire/DragonFireEquipManager.h"

#include <map>
#include <ranges>

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/dragonfire/DragonFireEquipManagerPrivate.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/CellFamily.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DragonFireEquipManager {

const EquipLine line{LongyanEquipBaseData, LongyanEquipAttriData};

namespace {

// The menu entry and the jump target share this gate, so both depend on the same function number.
constexpr Gate gate{.functionId = 396};
constexpr int64_t storeBag = 42, wornBag = 43;  // numbers of bags; collected pieces lie in wornBag as well

struct State {
  Pieces<LinePiece> pieces{storeBag, wornBag, [](LinePiece& piece) { line.fillIn(piece); }};
  std::map<Place, int64_t> places;    // the open places, each with the uid of its piece; 0: it is empty
  std::map<Place, int64_t> strength;  // the level to which each place was strengthened
  std::map<int64_t, int64_t> levels;  // of the nine dragon souls
};
AccountState<State> state;

const MainMenuEntry entry{
    {.name = "DragonFireBtn", .gate = gate, .red = isAnyRed, .press = [] { openDragonFire(); }}};
void emitChanged() { eventHub::emit(changed); }
// A change in either bag can alter red dots and lists, so it is announced like a push from the
// server.
const OwnsBags bags{{.bags = {storeBag, wornBag}, .after = [](int64_t, bool) { emitChanged(); }}};

// ---- what the server tells ----

void GS2U_dragon_flame_push_eq_info(const msg::GS2U_dragon_flame_push_eq_info& news) {
  // Stored by uid, so later news of a piece overwrites the earlier.
  for (const auto& entry : news.m_eq_list) state->pieces.newsOf(entry.m_uid) = entry;
  emitChanged();
}
// Sets the uid and the strength of each place named in the message. Places that aren't named keep
// their values, so the list may be partial. An entry with uid 0 leaves the place open but empty,
// and a place once entered is not removed here.
void GS2U_dragon_flame_push_pos_info(const msg::GS2U_dragon_flame_push_pos_info& news) {
  for (const auto& entry : news.m_pos_list) {
    const Place place{Use(entry.m_used_type), entry.m_soul_type, entry.m_equip_type, entry.m_pos};
    state->places[place] = entry.m_uid;
    state->strength[place] = entry.m_level;
  }
  emitChanged();
}
// As with the places, souls that the message leaves out keep their level.
void GS2U_dragon_flame_push_soul_info(const msg::GS2U_dragon_flame_push_soul_info& news) {
  for (const auto& soul : news.m_soul_list) state->levels[soul.m_soul] = soul.m_level;
  emitChanged();
}
// This reply and the ones below don't write State: they report success or failure, and the new
// values come with the push messages.
void GS2U_dragon_flame_equip_ret(const msg::GS2U_dragon_flame_equip_ret& reply) {
  if (succeeded(reply.m_err_code)) emitChanged();
}
void GS2U_dragon_flame_strengthen_ret(const msg::GS2U_dragon_flame_strengthen_ret& reply) {
  if (succeeded(reply.m_err_code, {}, "*yangchengshengji")) emitChanged();
}
void GS2U_dragon_flame_spell_up_ret(const msg::GS2U_dragon_flame_spell_up_ret& reply) {
  if (succeeded(reply.m_err_code, {}, "*yangchengshengji")) emitChanged();
}
void GS2U_dragon_flame_decompose_ret(const msg::GS2U_dragon_flame_decompose_ret& reply) {
  if (succeeded(reply.m_err_code)) BreakDown::tellDone(changed, {});
}
// A new handler has to be added to this list as well as written above.
const Handlers handlers{GS2U_dragon_flame_push_eq_info,   GS2U_dragon_flame_push_pos_info,
                        GS2U_dragon_flame_push_soul_info, GS2U_dragon_flame_equip_ret,
                        GS2U_dragon_flame_spell_up_ret,   GS2U_dragon_flame_decompose_ret,
                        GS2U_dragon_flame_strengthen_ret};

// ---- pieces ----

bool fits(const LinePiece& piece, const Place& place) {
  // A piece with order 0 belongs to no dragon: it can be worn in the matching place of any dragon
  // but not collected. Collecting also needs attributes for it, see canCollect(). isPiece() keeps
  // out other items that lie in the same bags.
  const bool isOfDragon = piece.m_order == place.dragon || (!piece.m_order && place.use == EquipOn);
  return piece.m_part == place.number && isOfDragon && isPiece(piece) &&
         fitOf(piece.m_cfg_id).kind == place.kind && (place.use == EquipOn || canCollect(piece));
}

// Calls `call` with each piece that is worn, or collected, and with its place.
template <class F>
void forEachHeld(Use use, F call) {
  // Skips empty places, and also uids whose piece isn't known, so `call` gets a real piece each
  // time.
  for (const auto& [place, uid] : state->places)
    if (place.use == use && uid)
      if (const auto piece = pieces().find(uid)) call(place, *piece);
}

// One message serves both directions; `on` tells putting in from taking out.
void equip(bool on, Use use, int64_t dragon, int64_t uid) {
  send(msg::U2GS_dragon_flame_equip{.m_op = on, .m_used_type = use, .m_soul_type = dragon, .m_uid = uid});
}

const SynthesisManager::Materials materials{
    {.pages = {16}, .all = [] {
       List<SynthesisManager::Piece> all;
       for (const LinePiece& piece : pieces().stored()) {
         // The store can hold items that aren't equipment, and fitOf() would give them a kind all
         // the same.
         if (!isPiece(piece)) continue;
         const Fit fit = fitOf(piece.m_cfg_id);
         // Here `score` carries the dragon's number, not the piece's m_score.
         all.push_back(
             {.id = piece.m_uid, .cfgId = piece.m_cfg_id, .score = fit.dragon, .bound = piece.m_bind == 1});
         // Places up to 4 form group 1, places 5 and 6 group 2, and higher ones group 3. So place
         // 5 shares its first trait with place 6 but not with place 4.
         const int64_t groupOfPlaces = fit.place <= 4 ? 1 : fit.place <= 6 ? 2 : 3;
         all.back().traits = {groupOfPlaces, piece.m_quality, fit.star};
       }
       return all;
     }}};

}  // namespace

bool isPiece(const LinePiece& piece) { return ItemDisplay::isDragonFireEquip(piece.m_cfg_id); }
// Whether a piece can be collected depends on its config row alone; an unknown item can't be.
bool canCollect(const LinePiece& piece) {
  return !LongyanEquipBaseData.Get(piece.m_cfg_id).orEmpty().StoreAttribute.empty();
}
PropertyList attributes(const LinePiece& piece) {
  PropertyList sum;
  // A worn piece adds three lists: the base attributes of its item, and the random and beyond ones
  // of this single piece.
  for (const auto* ids : {&line.base(piece.m_cfg_id), &piece.m_rand_prop, &piece.m_beyond_prop})
    line.add(sum, *ids, piece.m_order);
  return sum;
}
// Collected pieces use a column of their own, so what a piece gives when worn doesn't count here.
PropertyList collectionAttributes(const LinePiece& piece) {
  PropertyList sum;
  line.add(sum, LongyanEquipBaseData.Get(piece.m_cfg_id).orEmpty().StoreAttribute, piece.m_order);
  return sum;
}
// An empty or closed place scores 0, so any fitting piece with a higher score counts as better.
int64_t scoreAt(const Place& place) { return heldAt(place).orEmpty().m_score; }

Fit fitOf(int64_t itemId) {
  using namespace ScriptCallHost;
  // The kind is held between 1 and `kinds`, so an item whose value is 0 is treated as kind 1.
  return {
      GetItemOrder(itemId), std::clamp<int64_t>(GetItemDetailedType2(itemId), 1, kinds),
      GetItemDetailedType(itemId), GetItemDetailedType3(itemId)};
}
const Pieces<LinePiece>& pieces() { return state->pieces; }
LookupResult<LinePiece> findPiece(int64_t uid) { return pieces().find(uid); }

List<Place> places(Use use, int64_t dragon) {
  List<Place> all;
  for (const Place& place : state->places | std::views::keys)
    if (place.use == use && place.dragon == dragon) all.push_back(place);
  return all;
}
// A key in the map means open, even when its uid is 0; closed places have no key.
bool isOpen(const Place& place) { return state->places.contains(place); }
LookupResult<LinePiece> heldAt(const Place& place) {
  const auto held = lookUp(state->places, place);
  // Gives nothing in three cases: the place is closed, it is empty, or its piece isn't known.
  return !held || !*held ? nullptr : pieces().find(*held);
}
// Both limits must be reached, so the higher one counts: TypeUnlock 200 with the condition {1,
// 260} gives 260. Conditions of other kinds are ignored.
int64_t openingLevelOf(const LongyanEquipTypeRow& row) {
  constexpr int64_t playerLevel = 1;
  int64_t level = row.TypeUnlock;
  for (const auto& condition : row.PosUnlock)
    if (const auto [kind, least] = columns<2>(condition); kind == playerLevel) level = std::max(level, least);
  return level;
}
List<ClosedPlace> closedPlaces(int64_t dragon) {
  const auto open = places(EquipOn, dragon);
  List<ClosedPlace> all;
  // Comparing the number is enough, because both sides are already limited to this dragon.
  for (const auto& row : LongyanEquipTypeData.rows())
    if (row.Type == dragon && std::ranges::find(open, row.Pos, &Place::number) == open.end())
      all.push_back({row.Pos, openingLevelOf(row)});
  return all;
}
int64_t openingLevelOf(int64_t dragon) {
  // One open place is enough for the dragon to count as open, which gives 0. Otherwise the place
  // with the lowest level decides. A dragon without any places gives 0 as well.
  if (!places(EquipOn, dragon).empty()) return 0;
  const auto closed = closedPlaces(dragon);
  const auto first = std::ranges::min_element(closed, {}, &ClosedPlace::atLevel);
  return first == closed.end() ? 0 : first->atLevel;
}

Raise nextStrength(const Place& place) {
  const auto held = lookUp(state->strength, place);
  Raise next{.level = held ? *held : 0};
  // The row of the level to come holds the price. At level 5 the row for 6 is read: if it exists,
  // the limit is the place's StrLimit, otherwise `most` is 5 and nothing is left to raise.
  const auto row = LongyanEquipStrData.Get(key(place.kind, math::sum(next.level, 1)));
  next.most = row ? LongyanEquipTypeData.Get(key(place.dragon, place.number)).orEmpty().StrLimit : next.level;
  if (row) next.costs = allCosts(row->NeedExp);
  // A row without costs can't be bought. Whether a piece lies in the place doesn't matter, since
  // strength belongs to the place.
  next.allowed = place.use == EquipOn && isOpen(place) && !next.costs.empty();
  return next;
}
void strengthen(const Place& place) {
  send(msg::U2GS_dragon_flame_strengthen{
      .m_soul_type = place.dragon, .m_equip_type = place.kind, .m_pos = place.number});
}
// Takes the row of exactly this level; the rows below it aren't added.
PropertyList strengthAttributes(const Place& place, int64_t level) {
  PropertyList sum;
  sum.addRows(LongyanEquipStrData.Get(key(place.kind, level)).orEmpty().StrengthAttribute);
  return sum;
}
bool canStrengthen(int64_t dragon) {
  return anyOf(places(EquipOn, dragon), [](const Place& place) {
    return place.use == EquipOn && nextStrength(place).can();
  });
}

// Empty places hold uid 0, so without the first test a uid of 0 would count as worn.
bool isWorn(int64_t uid) {
  return uid && std::ranges::any_of(state->places, [&](const auto& held) {
           return held.first.use == EquipOn && held.second == uid;
         });
}
List<LinePiece> fittingPieces(const Place& place) {
  List<LinePiece> all;
  for (const LinePiece& piece : pieces().stored())
    if (fits(piece, place)) all.push_back(piece);
  // The best piece comes first, and pieces with equal scores keep their order from the store.
  std::ranges::stable_sort(all, std::greater(), &LinePiece::m_score);
  return all;
}
int64_t obtainableItem(const Place& place) {
  for (const auto& row : LongyanEquipBaseData.rows()) {
    // Makes up a piece from the row and completes it with fillIn(), so that fits() can judge it
    // like a held one. The first fitting row wins, and 0 means that no item fits.
    LinePiece piece{.m_cfg_id = row.ID};
    line.fillIn(piece);
    if (fits(piece, place)) return row.ID;
  }
  return 0;
}
List<int64_t> dragons() {
  List<int64_t> all;
  for (const auto& row : LongyanEquipTypeData.rows())
    if (!contains(all, row.Type)) all.push_back(row.Type);
  std::ranges::sort(all);
  return all;
}
void putIn(int64_t uid, Use use, int64_t dragon) { equip(true, use, dragon, uid); }
void takeOut(int64_t uid, Use use, int64_t dragon) { equip(false, use, dragon, uid); }
int64_t storeSize() { return capacityOf(storeBag); }
// Compares the stored pieces with the capacity of the store bag; worn and collected ones take no
// room there.
bool isStoreFull() { return pieces().stored().size() >= storeSize(); }
bool hasRedDot(const Place& place) {
  return isOpen(place) &&
         std::ranges::any_of(pieces().stored(), [&, score = scoreAt(place)](const LinePiece& piece) {
           return piece.m_score > score && fits(piece, place);
         });
}
bool anyPlaceIsRed(Use use) {
  return std::ranges::any_of(state->places | std::views::keys, [&](const Place& place) {
    return place.use == use && hasRedDot(place);
  });
}

// A suit of one dragon, kind and number of pieces comes in several qualities: only the highest one that
// enough worn pieces reach is active.
List<Suit> activeSuits() {
  // With worn qualities 5, 5, 4, 4, the row for four pieces of quality 4 is met and the one for
  // four of quality 5 isn't. For two pieces both qualities are reached, and 5 replaces 4. So suits
  // with different numbers of pieces are active side by side.
  std::map<std::pair<int64_t, int64_t>, List<int64_t>> qualities;  // of the worn pieces, by dragon and kind
  forEachHeld(EquipOn, [&](const Place& place, const LinePiece& piece) {
    qualities[{place.dragon, place.kind}].push_back(piece.m_quality);
  });
  List<Suit> all;
  for (const auto& row : LongyanEquipSuitData.rows()) {
    const auto reach = [&](int64_t quality) { return quality >= row.Quality; };
    // For a dragon and kind without worn pieces the map makes an empty list, so the count is 0.
    if (std::ranges::count_if(qualities[{row.TypeID1, row.TypeID2}], reach) < row.Number) continue;
    const Suit suit{row.TypeID1, row.TypeID2, row.Quality, row.Number, row.Attribute};
    auto same = lookUpIf(all, [&](const Suit& other) {
      return std::tie(other.dragon, other.kind, other.number) ==
             std::tie(suit.dragon, suit.kind, suit.number);
    });
    // Replacing the entry in place keeps one suit per dragon, kind and number, whatever the order
    // of the rows.
    if (!same) all.push_back(suit);
    else if (suit.quality > same->quality) *same = suit;
  }
  std::ranges::sort(
      all, {}, [](const Suit& suit) { return std::tuple(suit.dragon, suit.kind, suit.number); });
  return all;
}
PropertyList wornAttributes() {
  PropertyList sum;
  forEachHeld(EquipOn, [&](const Place&, const LinePiece& piece) { sum.add(attributes(piece)); });
  // Strength counts for each worn place, also while no piece lies in it. Suits aren't part of this
  // sum; battleValue() adds them.
  for (const auto& [place, level] : state->strength)
    if (place.use == EquipOn) sum.add(strengthAttributes(place, level));
  return sum;
}
PropertyList collectedAttributes() {
  PropertyList sum;
  forEachHeld(Collect, [&](const Place&, const LinePiece& piece) { sum.add(collectionAttributes(piece)); });
  return sum;
}
// Covers worn pieces, strength and active suits. Collected pieces and souls don't enter this
// value.
int64_t battleValue() {
  PropertyList all = wornAttributes();
  for (const Suit& suit : activeSuits()) all.addRows(suit.attributes);
  return BattleValueManager::battleValue(all);
}

// ---- souls ----

List<int64_t> souls() {
  constexpr int64_t most = 9;
  List<int64_t> all;
  // Souls are numbered without gaps: the list ends at the first one that has no row for level 0,
  // or after nine.
  for (int64_t soul = 1; soul <= most && LongyanSoulData.Get(key(soul, 0)); ++soul) all.push_back(soul);
  return all;
}
Raise nextSoul(int64_t soul) {
  const auto held = lookUp(state->levels, soul);
  // A soul the server hasn't mentioned counts as level 0.
  const int64_t level = held ? *held : 0;
  const auto& row = LongyanSoulData.Get(key(soul, level)).orEmpty();
  constexpr int64_t playerLevel = 1;
  const auto& needs = row.UpConditions;
  Raise next{.level = level, .most = row.LevelLimit};
  // Just a player-level condition can hold the soul back; a short list or another kind lets it
  // pass. For {1, 300} the player needs level 300.
  next.allowed = needs.size() < 2 || needs[0] != playerLevel || PlayerInfo::me().level >= needs[1];
  // needs[1] exists here, because `allowed` is true for lists with fewer than two values.
  if (!next.allowed) next.why = phrase("DragonFire_Needs", needs[1]);
  // The cost is read from the last two values: with four values it starts at index 2.
  if (row.UpConsumption.size() > 1) next.costs = {flatCost(row.UpConsumption, row.UpConsumption.size() - 2)};
  return next;
}
void raiseSoul(int64_t soul) { send(msg::U2GS_dragon_flame_spell_up{soul}); }
bool isSoulRed(int64_t soul) { return nextSoul(soul).can(); }
PropertyList soulAttributes(int64_t soul, int64_t level) {
  PropertyList sum;
  sum.addRows(LongyanSoulData.Get(key(soul, level)).orEmpty().SoulAttri);
  return sum;
}
// Worn places are red for a possible strengthening or a better piece, collection places just for a
// better piece. Places with another use stay without a dot.
bool isAnyRed() {
  return anyOf(souls(), isSoulRed) || anyOf(state->places | std::views::keys, [](const Place& place) {
           return place.use == EquipOn ? nextStrength(place).can() || hasRedDot(place)
                                       : place.use == Collect && hasRedDot(place);
         });
}

// ---- names ----

std::string kindName(int64_t kind) { return phrase(str("LongYanKind", kind)); }
std::string kindNameOf(int64_t itemId) { return kindName(fitOf(itemId).kind); }
// standsAlone picks between two sets of texts for the same dragon. Type 0, no dragon, gives an
// empty name.
std::string dragonName(int64_t type, bool standsAlone) {
  return type ? phrase(str(standsAlone ? "LongYanSoulType" : "LongYanSoul", type)) : "";
}
std::string soulName(int64_t soul) { return phrase(str("LongYanSoulName", soul)); }
ItemCellData cellOf(const LinePiece& piece) {
  ItemCellData cell{.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_bind = piece.m_bind};
  // The bags hold other items too: those show their amount, while a piece shows quality and star.
  if (isPiece(piece)) {
    cell.quality = piece.m_quality;
    cell.m_star = fitOf(piece.m_cfg_id).star;
  } else {
    cell.m_itemNum = piece.m_amount;
  }
  return cell;
}

// ---- screens ----

void openDragonFire(int64_t page, Callback<> back, Callback<> opened) {
  // A page number outside the range leads to the nearest page, as callers pass numbers from
  // elsewhere.
  visit.open({std::clamp<int64_t>(page, Equip, Strength), 0, std::move(back), std::move(opened)});
}
void openSouls() { DragonFireSoulPanel.Open(); }
void openCollection() { DragonFireCollectionPanel.Open(); }
void jumpHere(const JumpRequest& to) {
  if (to.p1 == 2) return openDragonFire(Strength, to.back);
  // p1 picks the target: 2 is the strength page, 3 the souls, 4 the collection, and 1 with p2 1
  // the breaking down. The last three are handed over as `opened`, on top of the equipment page.
  // Other values end on that page alone.
  void (*opened)() = to.p1 == 1 && to.p2 == 1 ? openBreakDown
                     : to.p1 == 3             ? openSouls
                     : to.p1 == 4             ? openCollection
                                              : nullptr;
  openDragonFire(Equip, to.back, opened ? Callback<>(opened) : Callback<>());
}
const JumpTarget jump{{gate.functionId}, jumpHere};
// Others call it by name, with the page as the third argument.
static void openScreen(const Value&, const Value&, int64_t page, Callback<> back, Callback<> opened) {
  openDragonFire(page, std::move(back), std::move(opened));
}

const CellFamily cells{
    {.itemType = ItemType::dragonFire, .marks = [](const CellFamily::Piece& piece) {
       piece.say("");
       Node marks = ItemDisplay::loadOverlay(
           piece.cell, {"Node_DragonFire", "UI/Prefabs/DragonFireEquipPanel/ItemClassPrefab_DragonFire", 3});
       // The overlay is laid out for 100 by 100 and then scaled to the cell: at a width of 80 the
       // factor is 0.8.
       marks.setSize({100, 100});
       const Size size = piece.cell.size();
       marks.setScale({size.width / 100, size.height / 100, 1});
       Node type = marks.child("EquipType");
       // Pieces of no dragon have order 0 and show no type badge.
       type.setActive(ScriptCallHost::GetItemOrder(piece.id()) != 0);
       type.setSprite("Atlas16/16_oth_ShouTong");
       type.child("Text").setText(kindNameOf(piece.id()));
     }}};

}  // namespace DragonFireEquipManager

// Callers that use the name "OpenMainPanel" reach openScreen(), so its order of arguments must
// stay as it is.
MODULE(
    "ui/DragonFireEquipPanel/DragonFireEquipManager", DragonFireEquipManager,
    knownAs("OpenMainPanel", openScreen))

}  // namespace layer
