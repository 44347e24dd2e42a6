/*
 * Lets the piece worn in one place absorb stored pieces for that place, and advance once its
 * experience suffices. The place itself is read from the visit each time, while the page keeps the
 * uids of the chosen pieces in chosen_, which belong to the spot in place_. pick and pickAll
 * change that choice and redraw, and total() feeds it into the bar and the progress text. absorb
 * and advance check and then send a request, without changing the choice themselves.
 */
#include "features/deepholies/AbsorbPage.h"

#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/RowCells.h"
#include "screens/newDay.h"
#include "screens/restingButtons.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace DeepHolyManager;
using ScriptCallHost::phrase;

namespace {

int64_t expOf(const DeepHolyPiece& piece) { return DeepHolyEquipData.Get(piece.m_cfg_id).orEmpty().Exp; }

}  // namespace

void AbsorbPage::choose(int64_t holy, int64_t place) {
  // The main panel calls this whenever it follows the visit, often with the same spot. The choice
  // is therefore dropped only if the holy or the place differs from the last one.
  const std::pair at(holy, place);
  if (std::exchange(place_, at) != at) chosen_.clear();
}

Controls AbsorbPage::controls() {
  auto isWorn = [] { return bool(spot().piece); };
  auto grows = [] { return !next().isFull(); };
  // While the piece can still grow, isReady decides between the buttons: choosing and absorbing
  // before the experience is complete, advancing after that.
  auto absorbs = [] { return !next().isFull() && !isReady(); };
  // The bar has two parts: Now shows the experience that the piece has, After what the chosen
  // pieces would bring it to. After stays at 0 while they add nothing.
  return {
      {"None", label("DeepHoly_Text67"), showsWhile(std::not_fn(isWorn))},
      {"Fade", showsWhile(isWorn)},
      {"Fade/Outlook", says(outlook)},
      {"Fade/Pieces", copies("Fade/Piece", pieces, drawPiece)},
      {"Fade/ProgressTitle", label("DeepHoly_Text43")},
      {"Fade/ExpTitle", label("DeepHoly_Text11")},
      {"Fade/After", filled([this] { return total() > next().exp ? filledShare(total()) : 0; })},
      {"Fade/Now", filled([] { return filledShare(next().exp); })},
      {"Fade/Exp", says(&AbsorbPage::progress)},
      {"Fade/Costs", costs([=] { return grows() ? next().costs : List<Cost>(); })},
      {"Fade/Grid", rows(&AbsorbPage::cellCount, &AbsorbPage::drawCell)},
      {"Fade/Btn_Select/Text", label("DeepHoly_Text18")},
      {"Fade/Btn_Select", press(&AbsorbPage::pickAll), showsWhile(absorbs)},
      {"Fade/Btn_Fade/Text", label("DeepHoly_Text3")},
      {"Fade/Btn_Fade", press(&AbsorbPage::absorb), showsOnceRead(absorbs)},
      {"Fade/Btn_Advance/Text", label("DeepHoly_Text4")},
      {"Fade/Btn_Advance", press(advance), showsOnceRead([=] { return grows() && isReady(); }),
       redPoint([] { return hasRedDot(spot(), Dot::Advance); })},
      {"Fade/Btn_Hint",
       press([this] { CommonNotice::showBubble(phrase("DeepHoly_Text45"), child("Fade/Btn_Hint"), 4); })},
  };
}

void AbsorbPage::enable() {
  // If either of these holds, the page comes on with its choice and its scroll position as they
  // were.
  if (isPause() || isNewDay()) return;
  chosen_.clear();
  child("Fade/Grid").scrollTo(0);
}

WornPlace AbsorbPage::spot() { return spotAt(visit().holy, visit().place); }
bool AbsorbPage::isReady() {
  const Raise now = next();
  return now.exp >= now.fullExp;
}

std::string AbsorbPage::outlook() {
  const WornPlace at = spot();
  // Needs a worn piece, as at.piece is read unchecked. The results are taken to run from the least
  // to the best: the first gives the lower star and the last the higher one, so stars 2 and 4 read
  // "2~4". If the best one has a higher rank, the text names that rank instead.
  const auto results = advancedItems(*at.piece);
  if (results.empty()) return phrase("DeepHoly_Text38");
  if (!isReady()) return phrase("DeepHoly_Text66");
  const DeepHolyPiece least = preview(results.front()), most = preview(results.back());
  if (most.m_rank > at.piece->m_rank)
    return phrase("DeepHoly_Text69", rankName(most.m_rank), placeName(at.place.m_pos));
  return phrase(
      "DeepHoly_Text39", str(least.m_star, "~", most.m_star), rankName(at.piece->m_rank),
      placeName(at.place.m_pos));
}
List<DeepHolyPiece> AbsorbPage::pieces() {
  const DeepHolyPiece& worn = *spot().piece;
  List<DeepHolyPiece> all{worn};
  if (const auto results = advancedItems(worn); !results.empty()) all.push_back(preview(results.back()));
  return all;
}
void AbsorbPage::drawPiece(Node cell, const DeepHolyPiece& piece) {
  const Node frame = ItemDisplay::showItem(cell.child("Icon"), cellOf(piece)).frame;
  // A piece with a uid opens its own tips with its real attributes; one without gets the tips of
  // its item.
  if (piece.m_uid) frame.onPress([piece] { showTips(piece); });
  else Tips::reg(frame, cellOf(piece));
}

// ---- experience ----

int64_t AbsorbPage::total() const {
  // The sum runs over the stored pieces and not over chosen_, so a uid whose piece has left the
  // store adds nothing. With 50 experience and chosen pieces of 30 and 40, it is 120.
  int64_t sum = next().exp;
  for (const DeepHolyPiece& piece : fittingPieces())
    if (isChosen(piece)) sum = math::sum(sum, expOf(piece));
  return sum;
}
double AbsorbPage::filledShare(int64_t exp) {
  const Raise now = next();
  // A full piece, or a need that isn't positive, fills the bar without a division. More than is
  // needed stops at 1, as with 150 of 120.
  return now.isFull() || now.fullExp <= 0 ? 1 : std::min(double(exp) / double(now.fullExp), 1.0);
}
std::string AbsorbPage::progress() const {
  const Raise now = next();
  if (now.isFull()) return "Max";
  const int64_t all = total();
  const std::string text = str(all, "/", now.fullExp);
  // With 50 experience, chosen pieces worth 70 and a need of 100, this reads "120/100  +70".
  return all > now.exp ? str(text, "  ", Markup::inGreen(str("+", all - now.exp))) : text;
}

// ---- choosing the pieces to absorb ----

List<DeepHolyPiece> AbsorbPage::fittingPieces() {
  List<DeepHolyPiece> all;
  for (const DeepHolyPiece& piece : stored())
    if (piece.m_pos == visit().place) all.push_back(piece);
  return all;
}

int64_t AbsorbPage::cellCount() {
  // The grid's cells index this list, so it is taken anew with each count. The grid has at least
  // storeSize() cells, and those past the list stay empty.
  drawn_ = fittingPieces();
  return std::max(storeSize(), drawn_.size());
}
void AbsorbPage::drawCell(Node cell, int64_t index) {
  const Node icon = cell.child("Icon");
  clearCells(icon);
  const bool holds = index < drawn_.size();
  cell.child("Chosen").setActive(holds && isChosen(drawn_[index]));
  // The handler keeps its own copy of the piece, because drawn_ is replaced at the next count.
  if (holds)
    ItemDisplay::showItem(icon, storedCell(drawn_[index]))
        .frame.onPress(whileHere([this, piece = drawn_[index]] { pick(piece); }));
}
void AbsorbPage::pick(const DeepHolyPiece& piece) {
  const Raise now = next();
  if (now.isFull()) return say("DeepHoly_Text40");
  // This comes before the check of the total, so that a chosen piece can still be taken out once
  // the experience suffices.
  if (isChosen(piece)) {
    chosen_.erase(piece.m_uid);
    return redraw();
  }
  // Only the total so far is checked, so the last piece may go past the need: at 90 of 100, a
  // piece worth 50 is still accepted.
  if (total() >= now.fullExp) return say("DeepHoly_Text9");
  // The answer to the question below can come late. place_ is watched so that a piece agreed to
  // for one place isn't added to the choice for another.
  auto agreed = whileHere(unlessChanged(
      [this] { return place_; },
      [this, uid = piece.m_uid] {
        chosen_.insert(uid);
        redraw();
      }));
  // Only a piece that scores higher than the worn one needs the question.
  if (piece.m_score <= spot().piece->m_score) return agreed();
  CommonNotice::confirmOnceADay(
      "DeepHoly_FadeSelect",
      {.title = phrase("AutoExport270"),
       .content = phrase("DeepHoly_Text10"),
       .toggleText = phrase("AutoExport875"),
       .buttons = noOrYes("CANCEL", "SURE")},
      agreed);
}
void AbsorbPage::pickAll() {
  if (next().isFull()) return say("DeepHoly_Text40");
  const int64_t needs = next().fullExp, worn = spot().piece->m_score;
  int64_t sum = total();
  if (sum >= needs) return say("DeepHoly_Text9");
  bool isAny = false;
  // Takes pieces in the order of the store until the need is met, and passes over those that pick
  // would ask about. The insert stands last, so a piece that fails a check isn't chosen, and one
  // already chosen, which total() has counted, isn't added twice. With a need of 100 and a sum of
  // 40, pieces of 30, 50 and 20 give 70, then 120, and the third stays.
  for (const DeepHolyPiece& piece : fittingPieces())
    if (sum < needs && piece.m_score <= worn && chosen_.insert(piece.m_uid).second) {
      sum = math::sum(sum, expOf(piece));
      isAny = true;
    }
  if (isAny) redraw();
  else say("DeepHoly_Text20");
}
void AbsorbPage::absorb() {
  // Collected from the stored pieces, so that uids which are no longer in the store aren't sent.
  List<int64_t> uids;
  for (const DeepHolyPiece& piece : fittingPieces())
    if (isChosen(piece)) uids.push_back(piece.m_uid);
  if (uids.empty()) return say("DeepHoly_Text19");
  send(msg::U2GS_DeepHolyEquipFade{.m_holy_id = visit().holy, .m_pos = visit().place, .m_item_uids = uids});
}
void AbsorbPage::advance() {
  const Raise now = next();
  if (!now.allowed) return CommonNotice::floatText(now.why);
  // Stops at the first cost that the player can't meet, so at most one item is reported.
  for (const Cost& cost : now.costs)
    if (!ItemWayManager::hasEnoughOrShows(cost.item, cost.count, visit.way)) return;
  send(msg::U2GS_DeepHolyEquipAdvance{visit().holy, visit().place});
}

}  // namespace layer
