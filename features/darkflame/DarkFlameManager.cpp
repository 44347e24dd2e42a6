/*
 * Holds what the server tells about the dark flame equipment, and works out suits, totals, costs,
 * red points and texts from it. The server handlers update the shared state and tell the screens
 * through the `changed` event; the functions after them compute their results anew from that state
 * and the config tables. Requests such as wear and requestForge only send a message, so nothing
 * here changes until the server answers. Place numbers tie the parts together: placeOf gives 0 for
 * whatever is no piece, and code that walks a bag relies on this to leave out dust.
 */
#include "features/darkflame/DarkFlameManager.h"

#include <map>

#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/darkflame/DarkFlameManagerPrivate.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/numberWords.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DarkFlameManager {

// A const at namespace scope would be visible in this file only; the extern declaration in the
// private header is what lets other files use it.
const EquipLine line{AnyanEquipBaseData, AnyanEquipAttriData};

namespace {

constexpr Gate gate{.functionId = 386, .switchId = 484};
constexpr int64_t storeBag = 40, wornBag = 41;

// The two maps need no setup: placeRecord and master() create an empty record when a number is
// first asked for, so readers work before the server has told anything.
struct State {
  Pieces<LinePiece> pieces{storeBag, wornBag, [](LinePiece& piece) { line.fillIn(piece); }};
  std::map<int64_t, msg::DarkFlamePlace> places;
  std::map<int64_t, msg::ForgeMaster> masters;
  bool forgeHint = true;  // the player hasn't looked at the forging since the login
};
AccountState<State> state;

// Keeps numbers outside 1 to 12 from the server out of the map: 0 and 13 are both refused.
bool isPlace(int64_t place) { return place >= 1 && place <= places; }

// Sets m_pos on each call, so a record that was just created also knows its place. The reference
// stays valid when other places are added, because a std::map doesn't move its elements.
msg::DarkFlamePlace& placeRecord(int64_t place) {
  auto& record = state->places[place];
  record.m_pos = place;
  return record;
}

// openScreen has four parameters with default values, which a function pointer would lose; hence
// the lambda.
const MainMenuEntry entry{
    {.name = "AnYanEquipBtn", .gate = gate, .red = isAnyRed, .press = [] { openScreen(); }}};

void emitChanged() { eventHub::emit(changed); }
// A change in either bag raises the same event as news from the server, so a screen has one event
// to listen to.
const OwnsBags bags{{.bags = {storeBag, wornBag}, .after = [](int64_t, bool) { emitChanged(); }}};

// ---- what the server tells ----

void GS2U_dark_flame_push_eq_info(const msg::GS2U_dark_flame_push_eq_info& news) {
  // Entries are matched by uid, and the event goes out once after the whole list.
  for (const auto& entry : news.m_eq_list) state->pieces.newsOf(entry.m_uid) = entry;
  emitChanged();
}
void GS2U_dark_flame_push_pos_info(const msg::GS2U_dark_flame_push_pos_info& news) {
  for (const auto& place : news.m_pos_list)
    if (isPlace(place.m_pos)) placeRecord(place.m_pos) = place;
  emitChanged();  // the answer to forging may have come before these values
}
void GS2U_dark_flame_push_grandmaster_info(const msg::GS2U_dark_flame_push_grandmaster_info& news) {
  for (const auto& master : news.m_grandmaster_list) state->masters[master.m_type] = master;
  emitChanged();
}
// Only m_uid is replaced, so the forged values of the place survive the change of piece. The
// screen then moves to the highest place in the reply: if 3 and 8 changed, 8 is chosen. With no
// valid place in it, `last` stays 0 and the choice is left alone.
void GS2U_dark_flame_pos_equip_ret(const msg::GS2U_dark_flame_pos_equip_ret& reply) {
  if (refused(reply.m_err_code)) return;
  int64_t last = 0;
  for (const auto& place : reply.m_pos_list)
    if (isPlace(place.m_pos)) {
      placeRecord(place.m_pos).m_uid = place.m_value;
      last = std::max(last, place.m_pos);
    }
  if (last) visit().place = last;
  emitChanged();
}
void GS2U_dark_flame_pos_forge_ret(const msg::GS2U_dark_flame_pos_forge_ret& reply) {
  if (succeeded(reply.m_err_code)) emitChanged();
}
void GS2U_dark_flame_eq_break_down_ret(const msg::GS2U_dark_flame_eq_break_down_ret& reply) {
  if (succeeded(reply.m_err_code)) BreakDown::tellDone(changed, "FLMZText023");
}
const Handlers handlers{GS2U_dark_flame_push_eq_info,          GS2U_dark_flame_push_pos_info,
                        GS2U_dark_flame_push_grandmaster_info, GS2U_dark_flame_pos_equip_ret,
                        GS2U_dark_flame_pos_forge_ret,         GS2U_dark_flame_eq_break_down_ret};

// A missing row comes back as an empty one, so nextForge finds no costs and forgedText no colour
// steps, without a check of their own.
const AnyanEquipWashRow& washRow(int64_t place, int64_t order) {
  return AnyanEquipWashData.Get(key(place, order)).orEmpty();
}

List<SynthesisManager::Piece> forSynthesis() {
  List<SynthesisManager::Piece> all;
  for (const LinePiece& piece : pieces().stored()) {
    if (!isPiece(piece)) continue;
    all.push_back(SynthesisManager::pieceOf(piece));
    // This reference is good only until the next push_back, so the traits are filled in within the
    // same round.
    auto& traits = all.back().traits;
    traits.kind = ScriptCallHost::GetItemDetailedType2(piece.m_cfg_id);
    traits.order = piece.m_order;
    traits.quality = piece.m_quality;
  }
  return all;
}
const SynthesisManager::Materials materials{{.pages = {15}, .all = forSynthesis}};

}  // namespace

// ---- what the pieces give ----

void add(PropertyList& sum, const List<msg::ForgeAttr>& forged) {
  for (const auto& attribute : forged) sum.add(attribute.m_key, double(attribute.m_value));
}
// The table lists several, but all after the first one only count for the score.
PropertyList baseAttributes(const LinePiece& piece) {
  PropertyList sum;
  if (const auto& base = line.base(piece.m_cfg_id); !base.empty()) line.add(sum, {base[0]}, piece.m_order);
  return sum;
}
// Forged values are left out because they belong to the place; totalAttributes adds them
// separately.
PropertyList attributes(const LinePiece& piece) {
  PropertyList sum = baseAttributes(piece);
  line.add(sum, piece.m_rand_prop, piece.m_order);
  line.add(sum, piece.m_beyond_prop, piece.m_order);
  return sum;
}

int64_t placeOf(const LinePiece& piece) { return isPlace(piece.m_part) ? piece.m_part : 0; }
bool isPiece(const LinePiece& piece) { return placeOf(piece) > 0; }
// Relies on the kinds being sorted by `last`: place 8 is past 6 but within 10, so it is kind 2.
// Place 0 would also match kind 1, and numbers above 12 fall back to it, so check isPiece first.
const PlaceKind& kindOf(int64_t place) {
  for (const PlaceKind& kind : kinds)
    if (place <= kind.last) return kind;
  return kinds[0];
}

bool isOpen() { return gate.isOpen(); }
const Pieces<LinePiece>& pieces() { return state->pieces; }
LookupResult<LinePiece> findPiece(int64_t uid) { return pieces().find(uid); }
LookupResult<LinePiece> worn(int64_t place) {
  const auto& all = pieces().worn();
  return lookUp(all, place, placeOf);
}
// Reading a place that the server hasn't mentioned inserts an empty record, which counts as not
// forged.
const msg::DarkFlamePlace& forged(int64_t place) { return placeRecord(place); }
const msg::ForgeMaster& master(int64_t type) { return state->masters[type]; }

Suit suit(const PlaceKind& kind) {
  Suit suit;
  for (const LinePiece& piece : pieces().worn()) {
    if (!isPiece(piece) || kindOf(piece.m_part).number != kind.number) continue;
    // The first piece sets the order, since the initial 0 would win every comparison. Orders 5, 3
    // and 4 give 5, then 3, then 3.
    suit.order = suit.count++ ? std::min(suit.order, piece.m_order) : piece.m_order;
  }
  suit.isActive = suit.count == kind.pieces();
  return suit;
}
// The key holds the full size of the kind, not the number of worn pieces: for kind 2 it is (order,
// 2, 4).
Rows suitAttributes(int64_t order, const PlaceKind& kind) {
  return AnyanEquipSuitData.Get(key(order, kind.number, kind.pieces())).orEmpty().Attribute;
}

// Adds up worn pieces, the forging of their places, complete suits and the masters' levels. Forged
// values of an empty place don't count, because the loop goes over pieces, not places.
PropertyList totalAttributes() {
  PropertyList sum;
  for (const LinePiece& piece : pieces().worn()) {
    sum.add(attributes(piece));
    add(sum, forged(placeOf(piece)).m_forge);
  }
  for (const PlaceKind& kind : kinds)
    if (const Suit all = suit(kind); all.isActive) sum.addRows(suitAttributes(all.order, kind));
  for (const auto& [type, master] : state->masters)
    sum.addRows(AnyanEquipWashAwardData.Get(key(type, master.m_level)).orEmpty().WaskAwarkAttri);
  return sum;
}
int64_t totalDarkFlame() {
  int64_t sum = 0;
  for (const LinePiece& piece : pieces().worn())
    sum += AnyanEquipBaseData.Get(piece.m_cfg_id).orEmpty().AnyanAttri;
  return sum;
}

List<int64_t> betterPieces() {
  List<int64_t> uids;
  for (const LinePiece* piece : pieces().better(placeOf)) uids.push_back(piece->m_uid);
  return uids;
}
void wear(const List<int64_t>& uids) {
  // Must not go out twice: it also takes off worn pieces, so the second request would undo the first.
  send(msg::U2GS_dark_flame_pos_equip{uids});
}
int64_t storeSize() { return capacityOf(storeBag); }
// Dust takes up room too: stored() holds the whole bag, not just pieces.
bool isStoreFull() { return pieces().stored().size() >= storeSize(); }

// Forging goes one step at a time. It isn't allowed without a worn piece, or where the table names
// no costs for the piece's place and order.
Raise nextForge(int64_t place) {
  const auto piece = worn(place);
  const auto& costs = washRow(place, piece.orEmpty().m_order).NeedExp;
  return {.most = 1, .allowed = piece && !costs.empty(), .costs = allCosts(costs)};
}
void requestForge(int64_t place, Forge action) {
  // It is held back until the last result has come, which it would overwrite unseen.
  send(msg::U2GS_dark_flame_pos_forge{place, int64_t(action)});
}
std::string forgedText(int64_t place, int64_t order, int64_t attribute, int64_t value) {
  const std::string text = Prefabs::attributeValueText(attribute, value);
  const auto& steps = washRow(place, order).WaskAttriColor;
  const auto mine =
      std::ranges::find_if(steps, [=](const auto& row) { return !row.empty() && row[0] == attribute; });
  if (mine == steps.end()) return text;
  // The row holds the attribute's id, then rising thresholds, and the quality is how many of them
  // the value reaches. With {7, 100, 200, 300}, 250 passes 100 and 200 and gives 2, while 99 gives
  // 0. The size check stops at the last threshold.
  int64_t quality = 0;
  while (quality + 1 < mine->size() && (*mine)[quality + 1] <= value) ++quality;
  return Markup::inColourOf(quality, text);
}

LookupResult<LinePiece> betterPiece(int64_t place) {
  const auto all = pieces().better(placeOf);
  const auto piece = lookUp(all, place, &LinePiece::m_part);
  // lookUp finds a pointer inside the local list, so it is dereferenced once to return the piece
  // itself and not an element that dies with the list.
  return piece ? *piece : nullptr;
}
// The hint is one flag for all places, and it is tested first, so once it is cleared the costs
// aren't looked at.
bool forgeIsRed(int64_t place) {
  return state->forgeHint && guarded([=] { return nextForge(place).can(); });
}
bool choiceWaits(int64_t place) { return worn(place) && !forged(place).m_forge_cache.empty(); }
// Also feeds the red point of the main menu entry, so a closed feature must answer false before
// anything else is asked.
bool isAnyRed() {
  if (!isOpen()) return false;
  if (!betterPieces().empty()) return true;
  for (int64_t place = 1; place <= places; ++place)
    if (forgeIsRed(place) || choiceWaits(place)) return true;
  return false;
}

// Silences only the hint that forging is affordable; a waiting choice or a better piece still
// shows red.
void markForgeSeen() { state->forgeHint = false; }

std::string placeName(int64_t place) {
  // Place 1 has the key FLMZText042 and place 12 FLMZText053; the fixed 0 in the prefix fits
  // because the numbers have two digits.
  return isPlace(place) ? phrase(str("FLMZText0", 41 + place)) : std::string();
}
std::string kindName(int64_t kind) {
  return kind < 1 || kind > std::ssize(kinds) ? std::string() : phrase(str("FLMZText0", 16 + kind));
}
std::string suitName(int64_t order, const PlaceKind& kind) {
  return phrase("FLMZText065", kindName(kind.number), numberWords::chineseNumeral(order));
}
int64_t obtainableItem(int64_t place) {
  return ScriptCallHost::GetGlobalSetupParam(str("Anyan_Obtain", place));
}
// Steps 12, 40 and 45 give 40. If no row has a step from 1 to 40, the result is 15.
int64_t highestOrder() {
  constexpr int64_t limit = 40;  // there are no texts for higher orders
  int64_t most = 0;
  for (const auto& row : AnyanEquipSuitData.rows())
    if (row.Step <= limit) most = std::max(most, row.Step);
  return most ? most : 15;
}

// A piece shows its quality and no amount, while dust shows its amount and no quality.
ItemCellData cellOf(const LinePiece& piece) {
  ItemCellData cell{.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_bind = piece.m_bind};
  if (isPiece(piece)) cell.quality = piece.m_quality;
  else cell.m_itemNum = piece.m_amount;
  return cell;
}

// ---- screens ----

void openScreen(int64_t page, int64_t place, int64_t above, Callback<> back) {
  // Page numbers from outside are forced into 1 to 2, so a jump with page 0 opens the overview.
  visit.open({std::clamp<int64_t>(page, 1, 2), place, above == 1, std::move(back)});
}

// A jump can't name a place: p1 is the page, p2 says what opens above it, and the place is passed
// as 0.
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openScreen(to.p1, 0, to.p2, to.back); }};

}  // namespace DarkFlameManager

namespace AnYanEquipManager = DarkFlameManager;  // its name outside the layer
MODULE("ui/AnYanEquipPanel/AnYanEquipManager", AnYanEquipManager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
