/*
 * Shows the cast lines of the piece in one place, and lets the player lock some and cast the
 * others, or raise the dan once its conditions are met. choose() sets the spot, and what shows is
 * worked out from it and from locks_. locks_ may hold line numbers that no longer count, so the
 * cost, the toggles and casting use lockedLines(), which leaves those out. A successful reply
 * about the dan clears the locks and plays the effect.
 */
#include "features/deepholies/CastPage.h"

#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "screens/restingButtons.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace DeepHolyManager;
using ScriptCallHost::phrase;

void CastPage::choose(int64_t holy, int64_t place) {
  // Compared before holy_ and place_ take the new values. The locks go only if the page is
  // showing; a spot chosen while it is hidden leaves them, and unlockAll is there for that case.
  const bool isOther = holy != holy_ || place != place_;
  if (isShown() && isOther) locks_.clear();
  if (isOther) effect_.end();  // else it would play again once a piece shows anew
  holy_ = holy;
  place_ = place;
  redraw();
}

Controls CastPage::controls() {
  auto isWorn = [this] { return spot().piece != nullptr; };
  auto rises = [this] { return nextDan(spot()).can(); };
  // The exact opposite of rises, so the buttons for casting and for the dan exclude each other.
  // The cost follows the one for casting.
  auto casts = [this] { return !nextDan(spot()).can(); };
  auto isHighest = [this] { return nextDan(spot()).isFull(); };
  return {
      {"None", label("DeepHoly_Text68"), showsWhile(std::not_fn(isWorn))},
      {"Piece", showsWhile(isWorn)},
      {"Piece/Icon", itemCells([this] { return List<ItemCellData>{cellOf(*spot().piece)}; })},
      {"Piece/Name", says(&CastPage::pieceName)},
      {"Piece/Dan", says([this] {
         return rankName(spot().piece->m_rank) + phrase("DeepHoly_Text60", spot().place.m_dan);
       })},
      {"Piece/NeedsTitle", says([=] { return isHighest() ? std::string() : phrase("DeepHoly_Text56"); })},
      {"Piece/Need1",
       says([=, this] { return isHighest() ? phrase("DeepHoly_Text59") : conditionText(scoreOfCast); })},
      {"Piece/Need2", says([=, this] { return isHighest() ? std::string() : conditionText(rankOfPiece); })},
      {"Piece/ScoreTitle", label("DeepHoly_Text27")},
      {"Piece/Score", says(&CastPage::score)},
      {"Piece/Lines", copies(
                          "Piece/Line", [this] { return castLines(spot()); }, &CastPage::drawLine)},
      {"Piece/Cost", showsWhile(casts)},
      {"Piece/Cost/Title", label("DeepHoly_Text41")},
      {"Piece/Cost/Items", costs([this] { return nextCast(spot(), lockedLines().size()).costs; })},
      {"Piece/Btn_Rise", press(&CastPage::raiseDan), showsOnceRead(rises), redPoint(rises)},
      {"Piece/Btn_Rise/Text", label("DeepHoly_Text28")},
      {"Piece/Btn_Cast", press(&CastPage::askToCast),
       showsOnceRead(
           casts,
           [this] {
             std::string lines;  // the button rests once they change, so that nobody casts over new ones
             for (const auto& line : spot().place.m_cast_list)
               lines += str(line.m_pos, ' ', line.m_index, ' ', line.m_value, ' ');
             return lines;
           })},
      {"Piece/Btn_Cast/Text", label("DeepHoly_Text29")},
      {"Piece/Btn_Preview/Text", label("DeepHoly_Text55")},
      {"Piece/Btn_Preview", press(&CastPage::showPreview)},
      {"Piece/Btn_Hint",
       press([this] { CommonNotice::showBubble(phrase("DeepHoly_Text46"), child("Piece/Btn_Hint"), 4); })},
  };
}

void CastPage::enable() { on(&CastPage::GS2U_DeepHolyCastDanUpRet); }
void CastPage::markSeenSoon() {
  // The exchange stands last, so looks_ is set only when the page shows and the dot is red. While
  // it is set, further calls don't start a second timer.
  if (!isShown() || !castIsRed(spot()) || std::exchange(looks_, true)) return;
  timer::delay(0.5, whileHere([this] {
                 looks_ = false;
                 markCastSeen();
               }));
}

std::string CastPage::pieceName() const {
  const DeepHolyPiece& piece = *spot().piece;
  return Markup::inColourOf(
      piece.m_character,
      str(ScriptCallHost::GetItemName(piece.m_cfg_id), "·", phrase("Equip_StarLevle_Text26", piece.m_star)));
}
double CastPage::score() const {
  const WornPlace spot = this->spot();
  // Lines that are closed for this spot keep their values but add nothing to the score.
  List<msg::DeepHolyCastLine> lines;
  for (const auto& line : spot.place.m_cast_list)
    if (!isLineClosed(spot, line.m_pos)) lines.push_back(line);
  return castScore(lines);
}
std::string CastPage::conditionText(DanNeeds kind) const {
  const WornPlace spot = this->spot();
  std::string text;
  // Each row of the condition is a kind and the least value for it. A kind without a row, or a dan
  // without one, leaves the text empty.
  for (const auto& [ofKind, least] : rowsOf<2>(danOf(spot).orEmpty().Condition)) {
    if (ofKind != kind) continue;
    const bool isScore = kind == scoreOfCast;
    // Reaching the value exactly is enough: with a least score of 120, a score of 120 shows in
    // green.
    const bool isMet = double(least) <= (isScore ? score() : double(spot.piece->m_rank));
    text = (isMet ? Markup::inGreen : Markup::inRed)(
        isScore ? str(phrase("DeepHoly_Text58"), least) : phrase("DeepHoly_Text57") + rankName(least));
  }
  return text;
}

// ---- lines and their locks ----

bool CastPage::isLockable(const CastLine& line) const {
  // An open line without a cast is in play as well. One that has a cast must also be castable for
  // this spot.
  return line.isOpen && (!line.cast || canBeCast(spot(), line.number));
}
int64_t CastPage::linesInPlay() const {
  const auto lines = castLines(spot());
  return std::ranges::count_if(lines, [this](const auto& line) { return isLockable(line); });
}
List<int64_t> CastPage::lockedLines() const {
  List<int64_t> all;
  // A number in locks_ counts only while its line has a cast and is in play. Others may stay in
  // the set without changing the cost or the request.
  for (const CastLine& line : castLines(spot()))
    if (line.cast && isLockable(line) && locks_.contains(line.number)) all.push_back(line.number);
  return all;
}

void CastPage::drawLine(Node row, const CastLine& line) {
  const WornPlace spot = this->spot();
  // The line has a cast that still fits but isn't open now: it keeps its text and is shown struck
  // out, with a lock.
  const bool isStruck = line.cast && !line.isOpen && canBeCast(spot, line.number);
  std::string text;
  double part = 0;
  // Without a cast, a closed line names the rank that it needs and an open one stays blank. A cast
  // that can't be cast here leaves the text blank too.
  if (!line.cast) {
    if (!line.isOpen) text = phrase("DeepHoly_Text36", rankName(line.rank));
  } else if (canBeCast(spot, line.number)) {
    const CastRange all = fullRange(spot, *line.cast);
    const int64_t value = line.cast->m_value;
    const std::string shown = phrase(
        "{0}：{1}", ItemDisplay::attributeName(all.attribute),
        Prefabs::attributeValueText(all.attribute, value));
    text = phrase("{0}({1})", Markup::inColourOf(rangeOf(spot, *line.cast).quality, shown), all.text());
    // The value's position in the full range: 150 between 100 and 300 fills a quarter. A range of
    // a single value fills the whole bar, which also avoids a division by zero.
    part = all.most > all.least ? double(value - all.least) / double(all.most - all.least) : 1;
  }
  row.child("Text").setText(text);
  // Clamped, since a value outside the range would give a share below 0 or above 1.
  row.child("Bar").setFill(std::clamp(part, 0.0, 1.0));
  row.child("Lock").setActive(isStruck);
  row.child("Strike").setActive(isStruck);
  row.child("Toggle").setPressable(isLockable(line));
  drawToggle(
      row.child("Toggle"), contains(lockedLines(), line.number), [=, this](bool on) { lock(line, on); });
}

void CastPage::lock(const CastLine& line, bool on) {
  const WornPlace spot = this->spot();
  auto refuse = [](std::string_view why) { say(why); };
  // Unlocking needs no check. Whatever happens, the redraw at the end sets the toggle from
  // lockedLines(), so a refused lock doesn't stay switched on.
  if (!on) locks_.erase(line.number);
  else if (!line.cast) refuse("DeepHoly_Text72");
  else if (!canLock(spot, line.cast->m_index)) refuse("DeepHoly_Text74");
  else if (DeepHolyBaptizeScoreData.Get(line.cast->m_index)) {
    locks_.insert(line.number);
    // The line is added first, so that lockedLines() counts it by its own rules, and taken out
    // again if nothing would be left to cast. With three lines in play two can be locked, and with
    // a single line none.
    if (lockedLines().size() == linesInPlay()) {
      locks_.erase(line.number);
      refuse("DeepHoly_Text71");
    }
  }
  redraw();
}

// ---- casting ----

void CastPage::raiseDan() {
  if (linesInPlay()) raiseDanOf(spot());
  else say("DeepHoly_Text32");
}
void CastPage::askToCast() {
  const WornPlace spot = this->spot();
  const auto kept = lockedLines();
  if (!linesInPlay()) return say("DeepHoly_Text32");
  // Checked again here, as the lines in play can have changed since they were locked.
  if (kept.size() == linesInPlay()) return say("DeepHoly_Text31");
  if (!hasAllOrShows(nextCast(spot, kept.size()).costs, "AutoExport1286", visit.way)) return;
  // Keeps the spot and the locked lines as they were at the tap, so that an answer to the question
  // below applies to what the player saw.
  auto cast = [kept, holy = holy_, place = place_] { castOn(holy, place, kept); };
  // The question comes only when the score already suffices; otherwise casting starts at once.
  if (!scoreSuffices(spot)) return cast();
  CommonNotice::confirm(
      {.title = phrase("AutoExport270"),
       .content = phrase("DeepHoly_Text30"),
       .canHide = false,
       .buttons = {
           {.text = phrase("CANCEL"), .image = "Atlas00/H00_btn_da01"},
           {.text = phrase("SURE"), .press = cast, .image = "Atlas00/H00_btn_da03"}}});
}
void CastPage::GS2U_DeepHolyCastDanUpRet(const msg::GS2U_DeepHolyCastDanUpRet& reply) {
  // A failed raise, or a reply about a spot that the page has since left, must not clear the locks
  // or play the effect.
  if (reply.m_err_code || std::pair(reply.m_holy_id, reply.m_pos) != std::pair(holy_, place_)) return;
  locks_.clear();
  redraw();
  effect_.play("Prefabs/VFX/UI/Fx_UI_qianghua_success", child("Piece/Effect"));
  SFXManager::Play2DSound("*qianghuachenggong");
}

void CastPage::showPreview() const {
  const WornPlace spot = this->spot();
  Sections all{.title = phrase("DeepHoly_Text55"), .none = phrase("DeepHoly_Text73")};
  // Lines with a cast are listed by number, open or not, as the set sorts them. If there are none,
  // the open lines are listed from 1 up to the first gap: with 1, 2 and 4 open, only 1 and 2 show.
  std::set<int64_t> cast, open;
  for (const auto& line : spot.place.m_cast_list) cast.insert(line.m_pos);
  for (const CastLine& line : castLines(spot))
    if (line.isOpen) open.insert(line.number);
  for (int64_t line : cast) all.sections.push_back(castPreview(spot, line));
  if (cast.empty())
    for (int64_t line = 1; open.contains(line); ++line) all.sections.push_back(castPreview(spot, line));
  DeepHolyAttributesPanel.Open(all);
}

}  // namespace layer
