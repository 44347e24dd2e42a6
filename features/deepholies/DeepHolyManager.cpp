/*
 * Keeps what the account holds of deep holies and answers what screens, menus and red dots ask
 * about it. Server news is written into one shared state, while pieces are read through two bags;
 * the functions below work out ranks, costs and dots from these on demand instead of storing them.
 * Changes are announced by the event `changed`, after the state has been written, so that
 * listeners read the new values. Requests aren't sent from here: replies are handled for their
 * error code and for what the screen shows next.
 */
#include "features/deepholies/DeepHolyManager.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/recordText.h"
#include "core/textAndNumbers.h"
#include "features/deepholies/cast.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/FedBy.h"
#include "shared/cells/ItemDisplay/CellFamily.h"
#include "shared/gains/GotItems.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DeepHolyManager {
namespace {

constexpr Gate gate{.functionId = 562, .switchId = 517};
// The same two bags feed State::pieces and the listener that emits `changed`; storeSize() asks for
// the capacity of the first alone.
constexpr int64_t storeBag = 61, wornBag = 62;

// Derives the fields that follow from the item's id, both for real pieces and for preview(). If
// the item has no row in DeepHolyEquipData, the score is that of an empty row, and fits() turns
// down a piece whose score isn't above 0.
void fillInDetails(DeepHolyPiece& piece) {
  using namespace ScriptCallHost;
  const int64_t item = piece.m_cfg_id;
  piece.m_holy_id = GetItemOrder(item);
  piece.m_pos = GetItemDetailedType(item);
  piece.m_rank = GetItemDetailedType2(item);
  piece.m_star = GetItemDetailedType3(item);
  piece.m_character = GetItemPinzhi(item);
  piece.m_score = DeepHolyEquipData.Get(item).orEmpty().Score;
}

struct State {
  Pieces<DeepHolyPiece> pieces{storeBag, wornBag, fillInDetails};
  std::map<int64_t, Holy> holies;  // only the unlocked ones
};
AccountState<State> state;

// The press goes through a lambda because a plain pointer to openScreen would lose its default
// arguments.
const MainMenuEntry entry{
    {.name = "DeepHolyBtn", .gate = gate, .red = isAnyRed, .press = [] { openScreen(); }}};

void emitChanged() { eventHub::emit(changed); }
const OwnsBags bags{{.bags = {storeBag, wornBag}, .after = [](int64_t, bool) { emitChanged(); }}};

// ---- what the server tells ----

void GS2U_DeepHolySync(const msg::GS2U_DeepHolySync& news) {
  for (const auto& entry : news.m_list) {
    // The first news of a holy creates its entry, and that is what makes it count as unlocked
    // elsewhere. Fields are set one by one rather than by replacing the Holy, which would wipe the
    // places that GS2U_DeepHolyPosSync has filled.
    Holy& holy = state->holies[entry.m_holy_id];
    holy.m_holy_id = entry.m_holy_id;
    holy.m_rank = entry.m_rank;
    holy.m_grade = entry.m_grade;
    holy.m_score = entry.m_score;
    holy.isUnlocked = true;
  }
  emitChanged();
}
void GS2U_DeepHolyPosSync(const msg::GS2U_DeepHolyPosSync& news) {
  // Places of a holy without an entry are dropped, so the holy's own news has to come first.
  // Places that the list doesn't name keep their old content.
  const auto holy = lookUp(state->holies, news.m_holy_id);
  if (!holy) return;
  for (const auto& place : news.m_list) holy->places[place.m_pos] = place;
  emitChanged();
}
void GS2U_DeepHolyEquipOpRet(const msg::GS2U_DeepHolyEquipOpRet& reply) {
  if (!succeeded(reply.m_err_code, reply.m_op == EquipOn ? "AutoExport27" : "AutoExport2117")) return;
  DeepHolyVisit& at = visit();  // the screen shows the place that has changed
  // Compare before the next two lines overwrite the visit. With holy 2, place 3 on the page Cast,
  // a reply for place 3 leaves the page alone, while one for place 4 turns it to Bag.
  if (at.holy != reply.m_holy_id || at.place != reply.m_pos) at.page = Bag;
  at.holy = reply.m_holy_id;
  at.place = reply.m_pos;
  emitChanged();
}
void GS2U_DeepHolyEquipFadeRet(const msg::GS2U_DeepHolyEquipFadeRet& reply) {
  if (succeeded(reply.m_err_code, "DeepHoly_Text26")) emitChanged();
}
void GS2U_DeepHolyEquipAdvanceRet(const msg::GS2U_DeepHolyEquipAdvanceRet& reply) {
  if (refused(reply.m_err_code)) return;
  // The reply names only the place, so the piece to present is looked up in the present state. If
  // none is worn there, only the event goes out.
  if (const auto spot = spotAt(reply.m_holy_id, reply.m_pos); spot.piece)
    CommonNotice::showGained({cellOf(*spot.piece)});
  emitChanged();
}
void GS2U_DeepHolyUnlockRet(const msg::GS2U_DeepHolyUnlockRet& reply) {
  if (refused(reply.m_err_code)) return;
  // Listeners hear of the unlocking even when the main screen is closed; only the presentation
  // depends on that screen. The visit's way back is handed on, so that the new screen can return
  // to where the player came from.
  emitChanged();
  if (!DeepHolyMainPanel.isOpen()) return;
  visit.way.leave();
  openUnlocked(reply.m_holy_id, visit.way.back);
}
// For replies of which only the error code matters here. New ranks, grades and places aren't taken
// from them but from the two sync messages.
template <class Reply>
void emitIfSucceeded(const Reply& reply) {
  if (succeeded(reply.m_err_code)) emitChanged();
}
const Handlers handlers{
    GS2U_DeepHolySync,
    GS2U_DeepHolyPosSync,
    GS2U_DeepHolyEquipOpRet,
    GS2U_DeepHolyEquipFadeRet,
    GS2U_DeepHolyEquipAdvanceRet,
    GS2U_DeepHolyUnlockRet,
    emitIfSucceeded<msg::GS2U_DeepHolyEquipCastRet>,
    emitIfSucceeded<msg::GS2U_DeepHolyCastDanUpRet>,
    emitIfSucceeded<msg::GS2U_DeepHolyAdvanceRet>};

// A piece with m_holy_id 0 fits any holy. For a holy of rank 3, such a piece of rank 3 fits and
// one of rank 4 doesn't.
bool fits(const DeepHolyPiece& piece, const Holy& holy) {
  return piece.m_score > 0 && piece.m_rank <= holy.m_rank &&
         (!piece.m_holy_id || piece.m_holy_id == holy.m_holy_id);
}
// A place is free both when the server has never told of it and when its entry has the uid 0.
bool isFree(const Holy& holy, int64_t place) {
  const auto entry = lookUp(holy.places, place);
  return !entry || !entry->m_item_uid;
}
bool canWear(const Holy& holy) {  // a stored piece fits a place where none is worn
  return std::ranges::any_of(pieces().stored(), [&](const DeepHolyPiece& piece) {
    return isFree(holy, piece.m_pos) && fits(piece, holy);
  });
}

// Only stored pieces are offered as materials, so a worn one can't be picked for synthesis from
// this list.
List<SynthesisManager::Piece> forSynthesis() {
  List<SynthesisManager::Piece> all;
  for (const DeepHolyPiece& piece : pieces().stored()) all.push_back(SynthesisManager::pieceOf(piece));
  return all;
}
const SynthesisManager::Materials materials{{.pages = {19}, .all = forSynthesis}};

}  // namespace

// ---- holies and pieces ----

List<int64_t> allHolies() {
  List<int64_t> all;
  for (const auto& row : DeepHolyBaseData.rows()) all.push_back(row.ID);
  return all;
}
// Returns a copy, so changing it doesn't touch the state. A locked holy takes rank and grade from
// its row, or 1 and 1 without a row, and keeps isUnlocked false.
Holy holyOf(int64_t holy) {
  if (const auto held = lookUp(state->holies, holy)) return *held;
  const auto row = DeepHolyBaseData.Get(holy);
  return {.m_holy_id = holy, .m_rank = row ? row->Rank : 1, .m_grade = row ? row->Grade : 1};
}
int64_t totalScore() {
  int64_t sum = 0;
  for (const auto& [id, holy] : state->holies) sum += holy.m_score;
  return sum;
}
// The result carries the asked holy and place number even when nothing is known of them, so
// callers can still name the place. The piece is a borrowed pointer, not a copy, and stays null
// for an empty place.
WornPlace spotAt(int64_t holy, int64_t place) {
  WornPlace spot{.place = {.m_pos = place}, .holy = holy};
  const auto held = lookUp(state->holies, holy);
  if (!held) return spot;
  if (const auto entry = lookUp(held->places, place)) spot.place = *entry;
  if (const auto piece = pieces().find(spot.place.m_item_uid)) spot.piece = &*piece;
  return spot;
}
// The uid 0 has to match nothing: empty places have m_item_uid 0 and would otherwise be taken for
// the piece's place.
WornPlace spotOf(int64_t uid) {
  for (const auto& [id, holy] : state->holies)
    for (const auto& [number, place] : holy.places)
      if (uid && place.m_item_uid == uid) return spotAt(id, number);
  return {};
}

const Pieces<DeepHolyPiece>& pieces() { return state->pieces; }
DeepHolyPiece preview(int64_t itemId) {
  DeepHolyPiece piece{.m_cfg_id = itemId};
  fillInDetails(piece);
  return piece;
}
List<DeepHolyPiece> stored() {
  List<DeepHolyPiece> all = pieces().stored();
  // Negated values sort downwards, the rest upwards: rank 3 with 1 star comes before rank 2 with
  // 5, as -3 is less than -2. The uid comes last to settle ties, since this sort doesn't keep the
  // order of equal elements.
  std::ranges::sort(all, {}, [](const DeepHolyPiece& piece) {
    return std::tuple(
        -piece.m_rank, -piece.m_star, -piece.m_score, piece.m_cfg_id, piece.m_bind, piece.m_uid);
  });
  return all;
}
int64_t storeSize() { return capacityOf(storeBag); }
PropertyList attributes(const DeepHolyPiece& piece) {
  const auto& row = DeepHolyEquipData.Get(piece.m_cfg_id).orEmpty();
  PropertyList sum;
  for (const Rows* list : {&row.Attr1, &row.Attr2, &row.Attr3}) sum.addRows(*list);
  return sum;
}
// Whether a piece is worn is decided by its uid, so a copy of a worn piece is valued by its
// attributes too.
int64_t battleValue(const DeepHolyPiece& piece) {
  return spotOf(piece.m_uid).piece ? BattleValueManager::battleValue(attributes(piece)) : piece.m_score;
}

const DeepHolyEquipAdvanceRow& advanceRow(const DeepHolyPiece& piece) {
  return DeepHolyEquipAdvanceData.Get(key(piece.m_pos, piece.m_rank, piece.m_star)).orEmpty();
}
// The item's id is the second value of an entry; shorter entries are skipped. A piece without an
// advance row gives an empty list.
List<int64_t> advancedItems(const DeepHolyPiece& piece) {
  List<int64_t> items;
  for (const auto& entry : advanceRow(piece).StarWeight)
    if (entry.size() > 1) items.push_back(entry[1]);
  return items;
}
// Gives an empty Raise without a piece and for the fifth place, as growingPlaces is 4. The
// experience belongs to the place, while the amount needed comes from the row of the piece worn
// there.
Raise nextPiece(const WornPlace& spot) {
  if (!spot.piece || spot.place.m_pos > growingPlaces) return {};
  const DeepHolyPiece& piece = *spot.piece;
  const auto& row = advanceRow(piece);
  Raise next{
      .most = !row.StarWeight.empty(),
      .allowed = true,
      .costs = firstCost(row.EvolveItem),
      .exp = spot.place.m_exp,
      .fullExp = row.NeedExp};
  // Both limits must be reached before growth is refused. With StarMax 3 and a holy of rank 2, a
  // piece of rank 2 may still grow at 2 stars but not at 3; once the holy has rank 3, it may go
  // on.
  if (row.StarMax <= piece.m_star && holyOf(spot.holy).m_rank <= piece.m_rank) {
    next.allowed = false;  // a piece can't reach a higher rank than its holy
    next.why = phrase("DeepHoly_Text23");
  }
  return next;
}

// Starts from an empty piece, which is also the answer for a locked holy or when nothing fits. The
// comparison is strict, so of the scores 80, 120 and 120 the first 120 wins.
DeepHolyPiece bestFor(const WornPlace& spot) {
  const Holy holy = holyOf(spot.holy);
  DeepHolyPiece best;
  if (!holy.isUnlocked) return best;
  for (const DeepHolyPiece& piece : pieces().stored())
    if (piece.m_pos == spot.place.m_pos && piece.m_score > best.m_score && fits(piece, holy)) best = piece;
  return best;
}

bool hasRedDot(const WornPlace& spot, Dot dot) {
  switch (dot) {
    // Red only while the place is empty. A stored piece that beats a worn one is marked by the
    // arrow of storedCell() instead.
    case Dot::EquipOn: return !spot.place.m_item_uid && bestFor(spot).m_uid;
    case Dot::Advance: return nextPiece(spot).can();
    case Dot::Dan: return nextDan(spot).can();
    case Dot::Cast: return castIsRed(spot);
  }
  return false;
}
bool hasRedDot(const WornPlace& spot) {
  return hasRedDot(spot, Dot::EquipOn) || hasRedDot(spot, Dot::Advance) || hasRedDot(spot, Dot::Dan) ||
         hasRedDot(spot, Dot::Cast);
}
bool hasRedDot(const Holy& holy) {
  if (!holy.isUnlocked) return canUnlock(holy);
  // canWear() covers the empty places, also those without an entry, so the loop below needs to
  // look only at places where a piece is worn.
  if (nextStage(holy).can() || canWear(holy)) return true;
  return anyOf(holy.places, [&](const auto& place) {
    return place.second.m_item_uid && hasRedDot(spotAt(holy.m_holy_id, place.first));
  });
}

bool isOpen() { return gate.isOpen(); }
bool canUnlock(const Holy& holy) {
  // Reaching the threshold exactly is enough: with 500 asked, a total of 500 unlocks.
  return !holy.isUnlocked && DeepHolyBaseData.Get(holy.m_holy_id).orEmpty().UnlockRand <= totalScore();
}
bool isAnyRed() {
  // Goes through the configured holies rather than the held ones, because a locked holy that can
  // be unlocked counts as well. While the function is closed, nothing is red.
  return isOpen() && anyOf(DeepHolyBaseData.rows(), [](const auto& row) {
           const auto held = lookUp(state->holies, row.ID);
           return held ? hasRedDot(*held) : canUnlock(holyOf(row.ID));
         });
}

// ---- names ----

std::string holyName(int64_t holy) { return phrase(DeepHolyBaseData.Get(holy).orEmpty().name); }
std::string rankName(int64_t rank) { return phrase(str("DeepHoly_Rank_", rank)); }
std::string rankAndGrade(const Holy& holy) {
  return str(rankName(holy.m_rank), " ", phrase(str("DeepHoly_HolyGrade_", holy.m_grade)));
}
std::string placeName(int64_t place) { return phrase(str("DeepHoly_PosName_", place)); }
std::string chatLink(int64_t uid) {
  const auto piece = pieces().find(uid);
  if (!piece) return "";
  const WornPlace spot = spotOf(uid);
  const msg::DeepHolyLink link{
      .m_id = uid,
      .m_uid = uid,
      .m_cfg_id = piece->m_cfg_id,
      .m_bind = piece->m_bind,
      .m_amount = piece->m_amount,
      .m_holy_id = piece->m_holy_id,
      .m_pos = piece->m_pos,
      .m_character = piece->m_character,
      .m_star = piece->m_star,
      .m_rank = piece->m_rank,
      .m_score = piece->m_score,
      .m_battleValue = battleValue(*piece)};
  // Only the first record gets the prefix "return "; the place's record follows after a comma, and
  // only if the piece is worn.
  const std::string text = normalizedText(msg::DeepHolyLink::shape, &link, "return ");
  if (!spot.piece) return text;
  const auto& place = spot.place;
  // Filled by position, so these values must keep the order of the fields of DeepHolyLinkPlace.
  const msg::DeepHolyLinkPlace where{spot.holy,   place.m_pos, place.m_item_uid,
                                     place.m_exp, place.m_dan, place.m_cast_list};
  return text + "," + normalizedText(msg::DeepHolyLinkPlace::shape, &where);
}
ItemCellData cellOf(const DeepHolyPiece& piece) {
  return {
      .m_itemId = piece.m_cfg_id,
      .m_id = piece.m_uid,
      .m_bind = piece.m_bind,
      .quality = piece.m_character,
      .m_star = piece.m_star,
      .m_rank = piece.m_rank};
}
// Compares with the chosen holy's piece in the same place. A score of 120 gets the arrow against
// 100 or an empty place, but not against 120, and a piece bound to another holy never gets it.
ItemCellData storedCell(const DeepHolyPiece& piece) {
  ItemCellData cell = cellOf(piece);
  const WornPlace rival = spotAt(visit().holy, piece.m_pos);
  const bool isOfAnother = piece.m_holy_id && piece.m_holy_id != visit().holy;
  cell.m_compare = !isOfAnother && (!rival.piece || piece.m_score > rival.piece->m_score);
  return cell;
}

// ---- screens ----

void openScreen(int64_t holy, int64_t place, int64_t page, Callback<> back, Callback<int64_t> opened) {
  // A page out of range becomes the nearest one: 0 opens Bag and 7 opens Cast.
  visit.open({holy, place, std::clamp<int64_t>(page, Bag, Cast), std::move(back), std::move(opened)});
}

static const FedBy food{{.materials = {234, 235}, .events = {{foodChanged, gate.functionId}}}};

// Holy and place are passed as 0 to let the screen choose them. For p1 1 the next stage opens only
// after the main screen has, since openNextStage needs the holy that is shown there.
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        if (to.p1 == 1) openScreen(0, 0, Bag, to.back, openNextStage);
                        else if (to.p1 == 2) openScreen(0, 0, Absorb, to.back);
                        else if (to.p1 == 3) openScreen(0, 0, Cast, to.back);
                        else to.refuse();
                      }};

// Up to five stars are drawn singly, more as a number: 3 lights Star1 to Star3, 7 hides the grid
// and writes "7", and 0 hides both.
static void drawMarks(const CellFamily::Piece& piece) {
  constexpr int64_t most = 5;
  const int64_t stars = piece.stars;
  Node grid = piece.marks.child("StarGrid"), over = piece.marks.child("OverStar"),
       tag = piece.marks.child("Tag");
  grid.setActive(stars > 0 && stars <= most);
  over.setActive(stars > most);
  for (int64_t i = 1; i <= most; ++i) grid.child(str("Star", i)).setActive(i <= stars);
  over.child("Count").setText(stars > most ? str(stars) : "");
  for (Node node : {grid, over, tag}) node.setScale(ItemDisplay::scaleOf(piece.cell));
  // The cell's own rank goes first; the item's rank serves cells that carry none.
  tag.child("Text").setText(
      rankName(piece.item.m_rank.value_or(ScriptCallHost::GetItemDetailedType2(piece.id()))));
}
const CellFamily cells{
    {.itemType = ItemType::deepHoly,
     .marks = drawMarks,
     .overlay = {"Node_DeepHolyEquip", "UI/Prefabs/DeepHolyPanel/ItemClassPrefab_DeepHolyEquip", 3},
     .shinesByStars = false}};

}  // namespace DeepHolyManager

namespace DeepHolyMrg = DeepHolyManager;  // its name outside the layer
MODULE("ui/DeepHolyPanel/DeepHolyMrg", DeepHolyMrg, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
