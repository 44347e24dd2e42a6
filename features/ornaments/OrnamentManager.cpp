/*
 * Keeps the player's ornaments as the server tells them and answers what can be worn, raised and
 * shown. The handlers store pieces and slots in the account's state and then emit changed, after
 * which the screens read anew through pieces(), slotAt() and ornamentWornAt(). Requests such as
 * changeWorn() and wearThese() alter nothing here; the worn pieces change when the server's
 * messages arrive. The objects near the end tie ornaments to their tab, to jumps and to pushed
 * items.
 */
#include "features/ornaments/OrnamentManager.h"

#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/anyOf.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/anyGroupHolds.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/items/PushedKind.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerTabs.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/TabbedScreen.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/ways/JumpTarget.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace OrnamentManager {

const EquipLine line{OrnamentEquipData, OrnamentAttriData};

namespace {

constexpr int64_t storeBag = 22, wornBag = 23;

struct State {
  Pieces<LinePiece> pieces{storeBag, wornBag, [](LinePiece& piece) { line.fillIn(piece); }};
  // By place, from 1 to 6. A place that the server has not told of has no entry, which counts as
  // empty just like an entry whose m_uid is 0.
  std::map<int64_t, msg::OrnamentSlot> slots;
  bool betterCame = false;  // a piece that beats the worn one has come since markSeen()
  int64_t strengthened = 0;
};
AccountState<State> state;

void tellScreens() { eventHub::emit(changed); }
const EventHandler bags{ItemBags::itemsChanged, tellScreens};

LookupResult<msg::OrnamentSlot> slot(int64_t place) { return lookUp(state->slots, place); }
bool isWorn(const LinePiece& piece) { return piece.m_isEquipOn; }
int64_t setupNumber(std::string_view key) { return ScriptCallHost::GetGlobalSetupParam(key); }

// What the server tells

void storeNews(const List<msg::OrnamentEntry>& news) {
  for (const auto& entry : news) state->pieces.newsOf(entry.m_uid) = entry;
}
void storeNews(const List<msg::OrnamentSlot>& slots) {
  // Positions outside 1 to 6 are dropped. A slot is replaced as a whole, and slots that the news
  // does not mention stay as they are.
  for (const auto& slot : slots)
    if (slot.m_pos >= 1 && slot.m_pos <= places) state->slots[slot.m_pos] = slot;
}
void GS2U_OrnamentSync(const msg::GS2U_OrnamentSync& all) {
  storeNews(all.m_orn_list);
  // This message lists all slots, so a place that is missing from it must not keep its old one.
  // The news of pieces is only written over by id.
  state->slots.clear();
  storeNews(all.m_orn_pos_list);
  tellScreens();
}
void GS2U_OrnamentUpdate(const msg::GS2U_OrnamentUpdate& news) {
  // Has to come before the loop, which reads part and score of the pieces just stored.
  storeNews(news.m_orn_list);
  for (const auto& entry : news.m_orn_list) {
    auto piece = pieces().find(entry.m_uid);
    // Only loose pieces that are in the bags matter below. One that beats the worn piece sets
    // betterCame while the panel is closed, and the mark stays set when later pieces in the list
    // are worse.
    if (!piece || isWorn(*piece)) continue;
    if (!OrnamentPanel.isOpen())
      state->betterCame |= piece->m_score > ornamentWornAt(piece->m_part).orEmpty().m_score;
    // A piece is offered for wearing only if its place is empty. A better piece for a filled place
    // gets no more than the red dot.
    auto held = slot(piece->m_part);
    if (isOpen() && (!held || !held->m_uid)) PushItemManager::offerSoon(*ItemBags::findStack(entry.m_uid));
  }
  tellScreens();
}
void GS2U_OrnamentPosUpdate(const msg::GS2U_OrnamentPosUpdate& news) {
  storeNews(news.m_orn_pos_list);
  tellScreens();
}

void refreshAfterWearing() {
  eventHub::emit(PushItemManager::showFirst);
  tellScreens();
  NextFunctionManager::updateNotices(true);
}
void GS2U_OrnamentOpRet(const msg::GS2U_OrnamentOpRet& reply) {
  if (succeeded(reply.m_err_code, reply.m_op == wear ? "AutoExport27" : "AstrolabeText37"))
    refreshAfterWearing();
}
void GS2U_OrnamentOneKeyOpRet(const msg::GS2U_OrnamentOneKeyOpRet& reply) {
  if (succeeded(reply.m_err_code, "AutoExport27")) refreshAfterWearing();
}
// Serves the replies for a level and for an order alike. A failure is passed to autoStrengthening
// too, so that it gets an answer to each request.
template <class Reply>
void finishRaise(const Reply& reply) {
  bool well = succeeded(reply.m_err_code, {}, "*longyinshengji");
  if (well) tellScreens();
  autoStrengthening.takeAnswer(well);
}
void GS2U_OrnamentCast(const msg::GS2U_OrnamentCast& reply) {
  // The rows are indexed by CastAction, so they must keep its order: casts 0, takes 1, drops 2. An
  // m_op outside these, such as 7, falls back to row 0 instead of reading past the end.
  constexpr std::pair<std::string_view, std::string_view> effects[] = {
      {"AutoExport2114", ""}, {"AstrolabeText20", "*ui_hs_tihuan"}, {"AutoExport2116", "*ui_hs_fangqi"}};
  const auto& [text, sound] = effects[reply.m_op == takes || reply.m_op == drops ? reply.m_op : casts];
  if (succeeded(reply.m_err_code, text, sound)) tellScreens();
}
void GS2U_OrnamentFadeRet(const msg::GS2U_OrnamentFadeRet& reply) {
  if (refused(reply.m_err_code)) return;
  BreakDown::tellDone(changed, "AutoExport2118");
  tellScreens();
  eventHub::emit(PushItemManager::showFirst);
}
// The score of an item that a recipe would make. Previewed attributes count as they are in the first order.
int64_t scoreOf(int64_t itemId) {
  const auto& row = OrnamentEquipData.Get(itemId).orEmpty();
  return line.score(row.BaseAttribute, ScriptCallHost::GetItemOrder(itemId)) +
         line.score(row.PreviewAttribute, 1) + line.score(row.PreviewAttribute2, 1);
}
const SynthesisManager::Materials materials{
    {.pages = {8},
     .all =
         [] {
           // Offers only loose pieces of level 0, so that a strengthened piece is not used up as
           // material.
           List<SynthesisManager::Piece> pieces;
           for (const LinePiece& piece : state->pieces.stored())
             if (piece.m_level == 0) {
               pieces.push_back(SynthesisManager::pieceOf(piece));
               pieces.back().traits.quality = piece.m_quality;
               pieces.back().traits.star = ScriptCallHost::GetItemDetailedType3(piece.m_cfg_id);
             }
           return pieces;
         },
     .isBetter =
         [](const SynthesisManager::Recipe& recipe) {
           // Product and worn piece are both scored from their configuration. The worn piece's
           // m_score is left out, since the product has no score of its own to set against it. An
           // empty place counts as 0.
           auto worn = ornamentWornAt(ScriptCallHost::GetItemDetailedType(recipe.product));
           return scoreOf(recipe.product) > (worn ? scoreOf(worn->m_cfg_id) : 0);
         }}};

const Handlers handlers{
    GS2U_OrnamentSync,
    GS2U_OrnamentUpdate,
    GS2U_OrnamentPosUpdate,
    GS2U_OrnamentOpRet,
    GS2U_OrnamentOneKeyOpRet,
    finishRaise<msg::GS2U_OrnamentIntRet>,
    finishRaise<msg::GS2U_OrnamentBreakRet>,
    GS2U_OrnamentCast,
    GS2U_OrnamentFadeRet};

}  // namespace

const Pieces<LinePiece>& pieces() { return state->pieces; }

LookupResult<msg::OrnamentSlot> slotAt(int64_t place) { return slot(place); }

LookupResult<LinePiece> ornamentWornAt(int64_t place) {
  auto held = slot(place);
  auto piece = held ? pieces().find(held->m_uid) : nullptr;
  // The slot names the piece, but the piece itself must also be in the bags and marked as worn.
  // While the two disagree, the place counts as having none.
  return piece && isWorn(*piece) ? piece : nullptr;
}

PropertyList attributesOf(const LinePiece& piece) {
  PropertyList all;
  // The two cast attributes raise only the base and the random attributes. What comes from
  // m_beyond_prop and from strengthening is added as it is.
  constexpr int64_t toBase = 149, toRandom = 150;
  // castBonus() gives a share, so 0.05 multiplies the base attributes by 1.05.
  line.add(all, line.base(piece.m_cfg_id), piece.m_order, 1 + castBonus(piece, toBase));
  PropertyList random;  // of an attribute that is listed twice only the last value counts
  // If props() gives 10 and then 20 for the same attribute and the bonus is 0.1, set() replaces 11
  // by 22, and 22 is what counts. Adding straight to the total would make it 33.
  for (const auto& prop : line.props(piece.m_rand_prop, piece.m_order))
    random.set(prop.m_index, double(prop.m_value) * (1 + castBonus(piece, toRandom)));
  all.add(random);
  all.add(EquipManager::asProperties(line.props(piece.m_beyond_prop, piece.m_order)));
  // The row is found by place and level together; a level without a row adds nothing.
  all.addRows(OrnamentStrengthData.Get(key(piece.m_part, piece.m_level)).orEmpty().StrengthAttribute);
  return all;
}

namespace {
// Returns a function that tells whether a loose piece could be worn in a place that is empty.
auto fillsPlace() {
  // The highest order is worked out once, when the function is made, and not for each piece. Use
  // the function for one pass and do not keep it, as the limit can rise.
  return [most = wearableOrder()](const LinePiece& piece) {
    auto held = slot(piece.m_part);
    return piece.m_part >= 1 && piece.m_part <= places && piece.m_order <= most && (!held || !held->m_uid);
  };
}
}  // namespace

bool isRed() {
  if (!isOpen()) return false;
  // While the panel is open, the player sees the better piece there, so this reason is left out.
  if (state->betterCame && !OrnamentPanel.isOpen()) return true;
  if (std::ranges::any_of(pieces().stored(), fillsPlace())) return true;
  if (anyOf(pieces().worn(), [](auto& piece) { return nextRaise(piece).can(); })) return true;
  if (castsAreRed()) return true;
  // Until markSeen() marks the day, better pieces that came earlier light the dot as well. Their
  // order is not compared with wearableOrder() here.
  return ServerValueManager::isNewDayFor("AnyLoginBetterRedPoint") &&
         !pieces().better(&LinePiece::m_part).empty();
}

void markSeen() {
  state->betterCame = false;
  ServerValueManager::markToday("AnyLoginBetterRedPoint");
}

// Wearing

int64_t wearableOrder() {
  // A kind other than these two counts as met, so an unknown condition does not hold the player
  // back.
  auto isMet = [](int64_t kind, int64_t value) {
    enum Kind { level = 1, dungeon };
    if (kind == level) return PlayerInfo::myLevel() >= value;
    return kind != dungeon || value <= ServerValueManager::info().abyssPassed;
  };
  // The rows are walked until the first whose conditions fail, and the order before it is the
  // answer: if 1 to 3 hold and 4 fails, it is 3. If row 1 fails it is 0. This needs the rows in
  // rising order of ID without gaps; a row without conditions always passes.
  int64_t order = 0;
  for (const auto& row : OrnamentWearData.rows()) {
    if (!row.OrnamentDungeon.empty() && !anyGroupHolds(row.OrnamentDungeon, isMet)) return row.ID - 1;
    order = row.ID;
  }
  return order;
}

bool canFill(int64_t place) {
  return std::ranges::any_of(pieces().stored(), [place, fills = fillsPlace()](auto& piece) {
    return piece.m_part == place && fills(piece);
  });
}

List<int64_t> bestPieces() {
  List<int64_t> ids;
  // A piece of too high an order is put under 0, which is none of the six places. Otherwise it
  // could stand as the best of its place and push out a piece that can be worn.
  auto place = [most = wearableOrder()](const LinePiece& piece) {
    return piece.m_order <= most ? piece.m_part : 0;
  };
  for (auto piece : pieces().better(place)) ids.push_back(piece->m_uid);
  return ids;
}

LookupResult<LinePiece> bestFor(int64_t place) {
  // Stays null when no loose piece fits. Of equal scores the first one wins, and the worn piece is
  // not compared at all.
  const LinePiece* best = nullptr;
  for (const LinePiece& piece : pieces().stored())
    if (piece.m_part == place && piece.m_order <= wearableOrder() && (!best || piece.m_score > best->m_score))
      best = &piece;
  return best;
}

void tryToWear(int64_t id) {
  auto piece = pieces().find(id);
  // An id that is no longer in the bags is passed over without a word.
  if (!piece) return;
  int64_t most = wearableOrder();
  if (piece->m_order <= most) return changeWorn(wear, id);
  // The jump leaves the player's tabs and carries a way back to the tab of ornaments.
  auto go = [](bool) {
    UIJumpManager::jumpToFunction(270, {PlayerTabs::leave, PlayerTabs::back(tabOfOrnaments)});
  };
  CommonNotice::confirm(
      {.title = phrase("Yingqin_text100"),
       .content = phrase("AutoExport2119", most),
       .buttons = noOrYes("CANCEL", "GOTO_CHALL", go)});
}

void changeWorn(WearAction action, int64_t id) { send(msg::U2GS_OrnamentOp{.m_op = action, .m_uid = id}); }
void wearThese(const List<int64_t>& ids) { send(msg::U2GS_OrnamentOneKeyOp{.m_op = wear, .m_uids = ids}); }

// Raising

bool needsOrder(const LinePiece& piece) {
  auto row = OrnamentAdvanceData.Get(piece.m_cfg_id);
  // The level must match exactly: with StrengthLvNeed 10, a piece at 10 has to rise in order,
  // while at 9 it goes on with levels. A piece without a row never needs an order.
  return row && row->StrengthLvNeed == piece.m_level;
}

namespace {

// No piece can be raised: tells the player what is missing for the one that was chosen or raised last.
void explain(const LinePiece& piece) {
  // The tests go from the final to the passing reason. A piece that is neither full nor refused
  // can only lack its costs, and those are shown with a way back to strengthening.
  Raise step = nextRaise(piece);
  if (step.isFull()) say("DressHeadFrameResolvePanel2");
  else if (!step.allowed) CommonNotice::floatText(step.why);
  else hasAllOrShows(step.costs, "Shouhu13", wayOfStrengthening());
}

Raise raiseWeakest() {
  // Compares the level first and the place second: level 3 in place 5 goes before level 4 in place
  // 1, but after level 3 in place 2.
  static constexpr auto weakness = [](const LinePiece& piece) {
    return std::pair(piece.m_level, piece.m_part);
  };
  const LinePiece* weakest = nullptr;
  // Pieces that cannot be raised now are skipped, so one that is full or too dear does not stop
  // the rest.
  for (const LinePiece& piece : pieces().worn())
    if (nextRaise(piece).can() && (!weakest || weakness(piece) < weakness(*weakest))) weakest = &piece;
  // Without a piece to raise, an empty Raise is returned, and the player reads why instead.
  const Raise step = weakest ? nextRaise(*weakest) : Raise();
  if (weakest) raise(*weakest);
  else if (auto last = pieces().find(strengthenedId())) explain(*last);
  else say("AutoExport2104");
  return step;
}
}  // namespace

WayBack wayOfStrengthening() {
  // The first function clears the way for another screen, the second returns. The way back to the
  // tab is made right away, but the id is read only on return, so it is that of the piece raised
  // last by then.
  return {
      [] {
        PlayerTabs::leave();
        OrnamentStrengthenPanel.Close();
      },
      [back = PlayerTabs::back(tabOfOrnaments)] {
        back();
        openStrengthening(strengthenedId());
      }};
}

AutoRaise autoStrengthening{0.3, raiseWeakest};
int64_t& strengthenedId() { return state->strengthened; }

Raise nextRaise(const LinePiece& piece) {
  auto limit = OrnamentStrengthLimitData.Get(piece.m_quality);
  Raise next{.level = piece.m_level, .most = limit ? limit->Number : 0};
  // Quality is tested first. In this branch neither costs nor permission are set, only the reason.
  if (int64_t least = setupNumber("Peishi_qj10"); piece.m_quality < least) {
    next.why = phrase("AutoExport2110", qualityText(least));
  } else if (needsOrder(piece)) {
    int64_t most = wearableOrder();
    // The piece must still be wearable after it rises. With a limit of 3, a piece of order 3 is
    // refused and one of order 2 is allowed.
    next.allowed = piece.m_order < most;
    // needsOrder() holds only if this row exists, so it can be read without a test. The costs are
    // filled in even when the step is refused, so they can still be shown.
    next.costs = allCosts(OrnamentAdvanceData.Get(piece.m_cfg_id)->NeedItem);
    if (!next.allowed) next.why = phrase("AutoExport2119", most);
  } else if (auto step = OrnamentStrengthData.Get(key(piece.m_part, piece.m_level))) {
    next.allowed = true;
    // The costs stand in the row of the level that the piece has now, not of the one it will
    // reach.
    next.costs = allCosts(step->NeedExp);
  }
  return next;
}

void raise(const LinePiece& piece) {
  // Noted before the request is sent, so that explain() and the way back speak of this piece. The
  // costs are not checked here: raiseWeakest() asks nextRaise() first.
  strengthenedId() = piece.m_uid;
  if (needsOrder(piece)) send(msg::U2GS_OrnamentBreak{.m_uid = piece.m_uid});
  else send(msg::U2GS_OrnamentInt{.m_uid = piece.m_uid});
}

void openStrengthening(int64_t id) {
  if (pieces().worn().empty()) return say("AutoExport2104");
  OrnamentStrengthenPanel.Open(id);
}

// What the player sees of a piece

ItemCellData cellOf(const LinePiece& piece) {
  return {
      .m_itemId = piece.m_cfg_id,
      .m_id = piece.m_uid,
      .m_bind = piece.m_bind,
      .quality = piece.m_quality,
      .m_order = piece.m_order,
      .m_score = piece.m_score,
      .m_level = piece.m_level,
      .m_isOrnament = true};
}

std::string nameOfPlace(int64_t place) {
  // The keys run on from the number: place 1 reads AutoExport2098 and place 6 reads
  // AutoExport2103. Other places have no name.
  return place < 1 || place > places ? std::string() : phrase(str("AutoExport", 2097 + place));
}
std::string qualityText(int64_t quality) {
  return quality < 0 || quality > 7 ? std::string() : ConfigTexts::textOfKey(str("Character", quality));
}

int64_t countWorn(int64_t quality, int64_t order) {
  return std::ranges::count_if(
      pieces().worn(), [=](auto& piece) { return piece.m_quality >= quality && piece.m_order >= order; });
}

namespace {

const FeatureTab tab{
    PlayerTabs::panel,
    tabOfOrnaments,
    {.name = "Ornaments_Title",
     .show =
         [] {
           // Opening the tab counts as seeing the better pieces. While the panel stays open,
           // GS2U_OrnamentUpdate() sets no new mark.
           markSeen();
           OrnamentPanel.Open();
         },
     .hide = [] { OrnamentPanel.Close(); },
     .functionId = gate.functionId,
     .shows = isOpen,
     .redPoint = isRed}};

void openOrnaments() { PlayerTabs::Open(tabOfOrnaments); }

}  // namespace

const JumpTarget jump{
    {gate.functionId},
    [](const JumpRequest& to) {
      // Refuses before anything opens. 0 opens just the tab, and 1 opens the screen for breaking
      // down on top of it.
      if (to.p1 != 0 && to.p1 != 1) return to.refuse();
      PlayerTabs::Open(tabOfOrnaments, to.back);
      if (to.p1 == 1) openBreakDown();
    },
    isOpen};

const PushedKind emptyPlaces{
    {.type = PushedKind::PushType::Ornament,
     .itemTypes = {ItemType::ornament},
     .isUseful =
         [](const PushedKind::Item& item) {
           // The piece is looked up by id again, since it may have been worn or used up after it
           // was pushed. It is useful only while its place is empty and its order can be worn.
           auto piece = pieces().find(item.m_id);
           if (!piece) print("推送的配饰没在背包了");
           return piece && !piece->m_isEquipOn && !ornamentWornAt(piece->m_part) &&
                  piece->m_order <= wearableOrder();
         },
     .place = [](const PushedKind::Item& item) { return ScriptCallHost::GetItemDetailedType(item.m_cfg_id); },
     .verb = "PushItemPanel_Wear",
     .use = [](const PushedKind::Push& push) { tryToWear(push.item.m_id); }}};

}  // namespace OrnamentManager

MODULE(
    "manager/OrnamentManager", OrnamentManager, knownAs("OpenOrnamentPanel", openOrnaments),
    knownAs("OpenOrnamentStrengthenPanel", openStrengthening), knownAs("OpenOrnamentBlessPanel", openCasting),
    knownAs("OpenOrnamentResolvePanel", openBreakDown), knownAs("GetEquipedDragonNum", countWorn),
    knownAs("GetCurrCanWear", wearableOrder))

}  // namespace layer
