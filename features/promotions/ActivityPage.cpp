/*
 * Draws the page of one activity from content that a subclass computes. Show() and events lead to
 * renew(), which fetches the activity, collects lines, buttons and the over state in drawn_, and
 * redraws. lookAgain() collects them again and redraws only if something differs. The controls
 * read activity_ and drawn_ while they are drawn, so both must be up to date before redraw().
 */
#include "features/promotions/ActivityPage.h"

#include "core/timeText.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "screens/restingButtons.h"
#include "screens/tabs.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::phrase;

ItemCellData cellOf(const msg::ActivityItem& item) {
  return {.m_itemId = item.m_itemID, .m_itemNum = item.m_count, .m_bind = item.m_bind};
}
ItemCellData cellOf(const msg::ActivityEquip& piece) {
  return {
      .m_itemId = piece.m_cfg_id,
      .m_itemNum = piece.m_count,
      .m_bind = piece.m_bind,
      .quality = piece.m_character,
      .m_star = piece.m_star};
}
// The cell's item id is the currency's type plus 1000: type 3 becomes item 1003.
ItemCellData currencyCell(int64_t type, int64_t count) {
  return {.m_itemId = type + 1000, .m_itemNum = count};
}
List<ItemCellData> cellsOf(const List<msg::ActivityItem>& items) {
  List<ItemCellData> cells;
  for (const auto& item : items) cells.push_back(cellOf(item));
  return cells;
}
List<ItemCellData> cellsOf(const msg::ActivityEntry& entry) {
  List<ItemCellData> cells = cellsOf(entry.m_itemList);
  for (const auto& coin : entry.m_coin_List) cells.push_back(currencyCell(coin.m_type, coin.m_amount));
  for (const auto& piece : entry.m_eq_list) cells.push_back(cellOf(piece));
  return cells;
}

Controls ActivityPage::controls() {
  Controls all{
      {"Btn_Quit", showsWhile([this] { return !tabs::hostOf(scene()); }), press(&ActivityPage::Back)},
      {"Background", sprite([this] { return PromotionCenterManager::backgroundOf(activity_); })},
      {"Banner", sprite([this] { return PromotionCenterManager::bannerOf(activity_); })},
      {"Name", says([this] { return PromotionCenterManager::titleOf(activity_); })},
      {"Rules", says([this] { return PromotionCenterManager::rulesOf(activity_); })},
      {"Time", showsWhile([this] { return ends() && !drawn_.isOver; }),
       says([this] { return phrase("PromotionPage_Until", timer::shortDateAndTime(double(ends()))); })},
      {"Over", label("PromotionPage_Over"), showsWhile([this] { return drawn_.isOver; })},
      {"Btn_Chances", label("PromotionPage_Chances"), showsWhile(&ActivityPage::tellsChances),
       press([this] { PromotionCenterManager::askForChances(id()); })},
      {"Lines",
       rows([this] { return drawn_.lines.size(); }, [this](Node row, int64_t index) { draw(row, index); })},
      {"Button", hidden()},
      {"Buttons", copies(
                      "Button", [this] { return drawn_.buttons; },
                      [this](Node node, const Button& button, int64_t index) {
                        draw(node, button, "", [this, index] { return &drawn_.buttons[index]; });
                      })},
  };
  // The loop keeps the list that others() returned alive until it ends, so its controls can be
  // moved out.
  for (Control& other : others()) all.push_back(std::move(other));
  return all;
}

void ActivityPage::enable() {
  on(PromotionCenterManager::changed, &ActivityPage::renew);
  // The answer may belong to another activity than the one shown here, so the ids are compared
  // first.
  on(PromotionCenterManager::chancesTold, [this](const Value& record) {
    const auto& reply = record.as<msg::GS2U_getBrobabilityTextRet>();
    if (reply.m_id == id()) CommonNotice::showChances(reply.m_bro_text);
  });
  subscribeToEvents();
  if (id()) renew();  // the server may have told something while the page was hidden
}

// Everything but the id is reset, so that nothing of the previous activity stays if renew() finds
// no record, as can happen with a ranking. Showing the same activity again keeps the scroll
// position.
void ActivityPage::Show(int64_t id) {
  const bool isOther = activity_.m_id != id;
  activity_ = {.m_id = id};
  renew();
  if (isOther) child("Lines").scrollTo(0);
}

// The end itself no longer counts as running: with an end of 1000 the page is over at time 1000.
// An end of 0 skips the comparison.
bool ActivityPage::isOver() const {
  return !isThere_ || !opener().isOpen() || (ends() && double(ends()) <= timer::time());
}

// isThere_ must be set before currentContent(), because isOver() reads it. If the server has
// dropped the activity, activity_ keeps its last state, so the page still has a name and lines
// while it says that it is over.
void ActivityPage::renew() {
  auto latest = PromotionCenterManager::activity(id());
  isThere_ = latest || PromotionCenterManager::ranking(id());
  if (latest) activity_ = *latest;
  day_ = timer::daysSinceOpening();
  looked();
  PromotionCenterManager::markSeen(activity_);
  drawn_ = currentContent();
  redraw();
}

ActivityPage::Content ActivityPage::currentContent() { return {lines(), buttons(), isOver()}; }

// Some things change without an event: the hour, the day, what the player holds.
void ActivityPage::lookAgain() {
  // A new day needs all of renew(), even if the content is alike, since looked() sets marks that
  // hold for one day.
  if (day_ != timer::daysSinceOpening()) return renew();
  // What two callbacks do can't be compared, so it counts only whether there is one.
  auto alike = [](const Button& a, const Button& b) {
    return a.text == b.text && a.red == b.red && bool(a.press) == bool(b.press);
  };
  Content latest = currentContent();
  const bool same =
      latest.isOver == drawn_.isOver && std::ranges::equal(latest.buttons, drawn_.buttons, alike) &&
      std::ranges::equal(latest.lines, drawn_.lines, [&](const Line& a, const Line& b) {
        return a.text == b.text && a.progress == b.progress && a.items == b.items && a.costs == b.costs &&
               a.sparkles == b.sparkles && alike(a.button, b.button) && alike(a.more, b.more);
      });
  // Replaced even if nothing visible differs, so that a press finds the latest callbacks.
  drawn_ = std::move(latest);
  if (!same) redraw();
}

void ActivityPage::draw(Node row, int64_t index) {
  const Line& line = drawn_.lines[index];
  row.child("Text").setInLineText(line.text);  // texts of conditions may show items
  row.child("Progress").setText(line.progress);
  showItemCells(row.child("Items"), line.items, wayBack());
  showItemCells(row.child("Costs"), line.costs, wayBack());
  sparkles_.keep(row, line.sparkles ? "Prefabs/VFX/UI/Fx_UI_jubaopen_biankuang" : "");
  // Ids and counts of all cells in one text: 5 of item 1001 for 1 of item 2003 gives "1001 5 2003
  // 1 ". Together with the price it tells onPressOnceRead() what the player has to have read.
  std::string offer;
  for (const auto* cells : {&line.items, &line.costs})
    for (const ItemCellData& cell : *cells) offer += str(cell.m_itemId, ' ', cell.m_itemNum, ' ');
  draw(row.child("Button"), line.button, offer, [this, index] { return &drawn_.lines[index].button; });
  draw(row.child("More"), line.more, offer, [this, index] { return &drawn_.lines[index].more; });
}
// A press does what the button means by now, even if that is newer than what was drawn: `pressed` tells it.
void ActivityPage::draw(
    Node node, const Button& button, std::string_view offer, Function<const Button*()> pressed) {
  node.setActive(!button.text.empty());
  node.setText(button.text);
  node.setRedPoint(button.red && !drawn_.isOver);
  node.setEnabled(button.press && !drawn_.isOver);
  onPressOnceRead(node, str(offer, button.price), whileHere([this, pressed = std::move(pressed)] {
                    // Time may have run out since the button was drawn, so this is checked again
                    // at the press.
                    if (isOver()) return say("PromotionPage_Over");
                    // Copied before it runs, because it may lead to renew(), which replaces the
                    // button that holds it.
                    Callback<> press = pressed()->press;
                    press();
                  }));
}

// The way back is taken when the callback is made, not when it is pressed.
Callback<> ActivityPage::afterPaying(int64_t currency, int64_t price, Callback<> then) {
  return [currency, price, then, way = wayBack()] { pay({currency, price}, "", then, way); };
}
// isTaken chooses the text alone. A caller has to pass isDue as false for a reward that was taken,
// or its button stays red and can be pressed.
ActivityPage::Button ActivityPage::takeButton(bool isDue, bool isTaken, Callback<> take) {
  return {phrase(isTaken ? "JiJin23" : "YuyanNewDesc13"), isDue ? take : Callback<>(), isDue};
}
std::string ActivityPage::partText(int64_t count, int64_t target) {
  return str(ScriptCallHost::GetNumberString(count), "/", ScriptCallHost::GetNumberString(target));
}

// Holds the id instead of the page, so the request still goes to this activity if the page shows
// another one by then.
Callback<> ActivityPage::actionCallback(Action action, int64_t index, int64_t count, int64_t list) const {
  return [id = id(), action, index, count, list] {
    PromotionCenterManager::requestAction(id, action, index, count, list);
  };
}

}  // namespace layer
