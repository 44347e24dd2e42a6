/*
 * Runs the screen of a date. The progress sits in theDate, while the panel keeps just the state of
 * its own display and questions. A press on a firework or a deed is checked here and then sent to
 * the server; points, uses and pauses change when GS2U_IntimacyAddByTrystRet comes back. update()
 * drives the countdown and the pauses. GS2U_TrystFinish ends it all: either the result opens with
 * its rewards, or the player learns that the partner has left.
 */
#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/couples/DateManager.h"
#include "host/Dates.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace DateManager;
using ScriptCallHost::phrase;

// The screen of a date. Fireworks, and what the two do together, bring
// them closer, until the time of the date is over.
namespace {

// Columns 1 to 5 of a row in PointFW. The player needs count pieces of the item to light it, pause
// is in seconds, and uses is the limit for one date.
struct Firework {
  int64_t intimacy, itemId, count, pause, uses;
};
struct Deed {  // something that the two do together
  int64_t pause, points;
};
const LoveEngaRow& kind() { return LoveEngaData.Get(usualDate).orEmpty(); }
Firework fireworkOf(const List<int64_t>& row) { return {row[1], row[2], row[3], row[4], row[5]}; }
Deed deedOf(const List<int64_t>& row) { return {row[1], row[2]}; }

// After a firework all fireworks rest for a while, and after a deed all deeds.
struct Pause {
  // end is a moment on timer::time() and not a countdown, so a pause goes on while the screen is
  // closed. length is kept to work out which share of the pause is left.
  double end = 0, length = 0;
  void begin(int64_t seconds) {
    length = double(seconds);
    end = timer::time() + length;
  }
  double left() const { return std::max(end - timer::time(), 0.0); }
};

// The date that the player is on. It belongs to the map, so it stays
// when the screen opens anew after a lost connection.
struct Date {
  // 0 until awake() sets it for the first time.
  double end = 0;
  int64_t points = 0, fireworksGave = 0;  // intimacy from what the two do together, and from fireworks
  std::map<int64_t, int64_t> used;        // how often each firework was lit, by its number
  Pause fireworksPause, deedsPause;
  bool runs = false, isFull = false, partnerLeft = false, isOver = false;
  bool isRewarded = false;  // the screen with the result has opened
};
MapState<Date> theDate;

// Joins the phrases with line breaks: lines({39, 40}) gives Yuehui_text39, a break, and
// Yuehui_text40.
std::string lines(std::initializer_list<int64_t> texts) {
  std::string all;
  for (int64_t text : texts) all += str(all.empty() ? "" : "\n", phrase(str("Yuehui_text", text)));
  return all;
}
void showQuestion(std::string content, List<ConfirmQuestion::Button> buttons) {
  CommonNotice::confirm(
      {.title = phrase("Elitist_copy5"), .content = std::move(content), .buttons = std::move(buttons)});
}
ConfirmQuestion::Button stayButton(std::string_view textKey) {
  return {phrase(textKey), {}, "Atlas00/H00_btn_da01"};
}

class DatePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"MapOption/Help", label("Yuehui_text18"), press([] { DateHelpPanel.Open(); })},
        {"MapOption/Exit", quits(&DatePanel::askToLeave), restsOnceUncovered()},
        {"Time/Text1", label("Yuehui_text16")},
        {"Intimacy/Text1", label("Yuehui_text17")},
        {"Intimacy/Text2", says([] { return str(theDate->points, "/", kind().PointMax); })},
        {"Intimacy1/Text1", label("Yuehui_text44")},
        {"Intimacy1/Text2", says([] { return theDate->fireworksGave; })},
        {"Firework", hidden()},
        {"Fireworks", copies(
                          "Firework", [] { return kind().PointFW; }, &DatePanel::drawFirework)},
        {"Deed", hidden()},
        {"Deeds", copies(
                      "Deed", [] { return kind().PointInte; }, &DatePanel::drawDeed)},
        {"Gain1", hidden()},
        {"Gain2", hidden()},
    };
  }
  void awake() override {
    if (theDate->isRewarded) return Close();  // the map has loaded anew
    time_ = double(ScriptCallHost::GetMapSettingTimeLimit(DungeonManager::map().id));
    // Set once for each date. When the screen opens anew, the old end still counts, so the player
    // gains no time by it.
    if (!theDate->end) theDate->end = timer::time() + time_;
    on(&DatePanel::GS2U_TrystStart);
    on(&DatePanel::GS2U_IntimacyAddByTrystRet);
    on(&DatePanel::GS2U_DatingIntimacyMax);
    on(&DatePanel::GS2U_TrystFinish);
    // The player's id is part of the key, so the help opens by itself once for each player and not
    // once for each device.
    const std::string helped = str("DatingHelp_", PlayerInfo::me().id);
    if (!PlayerPrefs::GetInt(helped)) {
      PlayerPrefs::SetInt(helped, 1);
      DateHelpPanel.Open();
    }
    // Sent after the handlers are registered, so that the answer finds them.
    send(msg::U2GS_TrystStart{});
  }

  void disable() override {  // hides what showGain() shows
    for (auto gain : {"Gain1", "Gain2"}) child(gain).setActive(false);
  }

  // ---- time ----

  void GS2U_TrystStart(const msg::GS2U_TrystStart&) {
    theDate->runs = true;
    // The partner has come, so the question whether to go on waiting is out of date. asksAlone_
    // makes sure that no other question gets closed here.
    if (std::exchange(asksAlone_, false)) CommonNotice::ConfirmPanel.Close();
  }
  void update(double seconds) override {
    // Worked out from the fixed end instead of adding up frames, so it stays right after a break.
    // Before the start, time_ keeps the full limit.
    if (theDate->runs) time_ = std::max(theDate->end - timer::time(), 0.0);
    else waitForOther(seconds);
    constexpr double soon = 10;
    const std::string left = durationText("hh:mm:ss", double(math::ceil(time_)));
    // Sets the text only when it changes. Rounding up makes text and colour change together: 10.4
    // seconds show as 11 in the usual colour, and 10.0 as 10, the first one in red.
    if (std::exchange(shown_, left) != left)
      child("Time/Text2").setText(time_ <= soon ? Markup::inRed(left) : left);
    // isOver lets this happen once, as update() goes on running after the request to leave.
    if (time_ == 0 && theDate->partnerLeft && !std::exchange(theDate->isOver, true))
      DungeonManager::enterOrLeaveMap();
    showPause("Fireworks", theDate->fireworksPause);
    showPause("Deeds", theDate->deedsPause);
  }
  void waitForOther(double seconds) {
    const auto patience = double(ScriptCallHost::GetGlobalSetupParam("yuehui_chaoshi"));
    waited_ += seconds;
    // A setting of 0 or less turns the question off. Otherwise it comes back after each further
    // wait: with 30 it is asked after 30 seconds, after 60, and so on.
    if (patience <= 0 || waited_ < patience) return;
    waited_ = 0;
    tellPartnerGone();
    asksAlone_ = true;
  }
  // One pause covers all cells of its list. With a length of 20 and 5 seconds left, the fill is
  // 0.25 and the text 5.
  void showPause(std::string_view list, Pause& pause) {
    if (!pause.length) return;
    const double left = pause.left();
    for (Node cell : child(list).children()) {
      cell.child("CD").setActive(left > 0);
      cell.child("CD").setFill(left / pause.length);
      cell.child("CD/Text").setText(math::ceil(left));
    }
    // Comes after the loop, so the cells are drawn once more with nothing left, which hides their
    // CD. From then on the method returns at its first line.
    if (!left) pause.length = 0;
  }

  // ---- what they do ----

  void drawFirework(Node cell, const List<int64_t>& row, int64_t index) {
    const Firework firework = fireworkOf(row);
    // Actions count from 1 and places in the list from 0. The handler of the reply takes the 1 off
    // again to find the row.
    const int64_t action = index + 1;
    cell.child("Gain").setText(str("+", firework.intimacy));
    // For a firework that hasn't been lit yet, the map adds an entry of 0 here.
    cell.child("UseLimit").setActive(theDate->used[action] >= firework.uses);
    cell.child("CD").setActive(theDate->fireworksPause.left() > 0);
    ItemDisplay::showItem(
        cell.child("Item"), {.m_itemId = CurrencyType::asItem(firework.itemId),
                             .countText = str(ItemBags::countOf(firework.itemId))})
        .frame.onPress(whileHere([this, firework, action] { lightFirework(action, firework); }));
  }
  void drawDeed(Node cell, const List<int64_t>& row, int64_t index) {
    const Deed deed = deedOf(row);
    const int64_t action = index + 1;
    const auto& icons = kind().PointBC;
    // The icons have a list of their own, which may be shorter than that of the deeds. A deed
    // without an icon leaves the picture of the cell as it is.
    if (index < icons.size()) cell.child("Icon").setTexture(str("Textures/png/itemicon/", icons[index]));
    cell.child("Gain").setText(str("+", deed.points));
    cell.child("CD").setActive(theDate->deedsPause.left() > 0);
    cell.onPress(whileHere([this, action] { doDeed(action); }));
  }

  // Changes nothing in theDate: each check that fails ends the press with its own message, or with
  // the purchase if items are lacking. Uses and pause are counted once the server has replied.
  void lightFirework(int64_t action, const Firework& firework) {
    if (!theDate->runs) return say("Yuehui_text37");
    if (theDate->fireworksPause.left() > 0) return say("活动冷却中！");
    if (theDate->used[action] >= firework.uses) return say("Yuehui_text36");
    if (ItemBags::countOf(firework.itemId) < firework.count)
      return ShopManager::openQuickPurchase(firework.itemId);
    DateManager::doOnDate(fireworkLit, action);
  }
  void doDeed(int64_t action) {
    if (!theDate->runs) return say("Yuehui_text37");
    if (theDate->deedsPause.left() > 0) return say("Yuehui_text38");
    // Below the maximum the request goes out at once. From PointMax on, the player has to confirm
    // first, and then the same request is sent.
    if (theDate->points < kind().PointMax) return DateManager::doOnDate(deedBegun, action);
    showQuestion(lines({39, 40}), {stayButton("CANCEL"), {phrase("SURE"), [action](bool) {
                                                            DateManager::doOnDate(deedBegun, action);
                                                          }}});
  }

  void GS2U_IntimacyAddByTrystRet(const msg::GS2U_IntimacyAddByTrystRet& reply) {
    if (refused(reply.m_errorCode)) return;
    const int64_t action = reply.m_param;
    switch (reply.m_addType) {
      case fireworkLit: {
        const Firework firework = fireworkOf(kind().PointFW[action - 1]);
        // Fireworks are summed up apart from the points, because m_intimacy holds both together.
        // Uses and pause count here whoever m_sourcePlayerID names.
        theDate->fireworksGave += firework.intimacy;
        ++theDate->used[action];
        theDate->fireworksPause.begin(firework.pause);
        GameSceneManager::PlayDateFireworks(usualDate, action, reply.m_sourcePlayerID);
        showGain(firework.intimacy);
        break;
      }
      case deedBegun:
        // The pause starts when the deed begins; its points come later, with deedDone.
        theDate->deedsPause.begin(deedOf(kind().PointInte[action - 1]).pause);
        playTogether(action, reply.m_sourcePlayerID);
        break;
      case deedDone:
        showGain(deedOf(kind().PointInte[action - 1]).points);
        theDate->points = reply.m_intimacy - theDate->fireworksGave;
        break;
      case total: {
        // This reply names no action, so the gain is the difference to the old points. With
        // m_intimacy at 130, 30 from fireworks and 80 points before, the points become 100 and the
        // gain shown is 20.
        const int64_t before = std::exchange(theDate->points, reply.m_intimacy - theDate->fireworksGave);
        showGain(theDate->points - before);
      }
    }
    redraw();
  }
  void showGain(int64_t gain) {  // shows the number over both heads
    for (auto [name, playerId] :
         {std::pair("Gain1", PlayerInfo::me().id), std::pair("Gain2", datePartner())}) {
      Node text = child(name);
      text.setText(str("+", gain));
      ScriptCallHost::FlyTo(text, GameSceneManager::GetPlayerHeadPosition(playerId), 0);
      text.setActive(true);
      text.play({}, [text] {
        // This callback isn't bound to the panel by whileHere(), so the node may be gone when the
        // animation ends.
        if (text) text.setActive(false);
      });
    }
  }

  // ---- the end ----

  void leaveMap() {
    asksAlone_ = false;
    DungeonManager::enterOrLeaveMap();
    awaitLeaving();
  }
  void finish() {
    send(msg::U2GS_FinishTryst{});
    awaitLeaving();
  }
  // Follows the request that was just sent. If the server refuses it, the player stays, and can try again.
  void awaitLeaving() {
    leaves_ = message::follow(0, {.otherwise = whileHere([this] {
                                    leaves_ = false;
                                    // While leaves_ was set, GS2U_TrystFinish didn't ask anything.
                                    // If the partner left in that time, the question is made up
                                    // for here.
                                    if (theDate->partnerLeft) tellPartnerGone();
                                  })});
  }
  void askToLeave() {
    // From here on another question is open, which GS2U_TrystStart must not close.
    asksAlone_ = false;
    if (theDate->partnerLeft) return tellPartnerGone();
    if (theDate->isFull) return void(send(msg::U2GS_FinishTryst{}));
    // Who has all points by the time they agree is asked anew: then the date can end with its rewards.
    auto leave =
        unlessChanged([] { return theDate->isFull; }, [this] { leaveMap(); }, [this] { askToLeave(); });
    showQuestion(
        lines({28, 29, 30, 31}), {stayButton("Yuehui_text33"), {phrase("Yuehui_text32"), whileHere(leave)}});
  }
  // Unlike the other questions this one has a single button, which leaves the map. It serves both
  // a partner who never came and one who has gone.
  void tellPartnerGone() {
    showQuestion(lines({34, 35, 29, 30}), {{phrase("Yuehui_text26"), whileHere([this] { leaveMap(); })}});
  }
  void GS2U_DatingIntimacyMax(const msg::GS2U_DatingIntimacyMax&) {
    // isFull is set in any case, even if an open question keeps this one from showing. The exit
    // button then ends the date through askToLeave().
    if (std::exchange(theDate->isFull, true) || CommonNotice::ConfirmPanel.isOpen()) return;
    showQuestion(
        lines({22, 23, 24, 25}),
        {stayButton("Yuehui_text27"), {phrase("Yuehui_text26"), whileHere([this] { finish(); })}});
  }
  void GS2U_TrystFinish(const msg::GS2U_TrystFinish& end) {
    constexpr int64_t success = 0;
    // With all points reached the date counts as a success, whatever type the server gives.
    if (end.m_type == success || theDate->isFull) {
      // The map may load again before the player has left it; awake() then closes the panel
      // instead of starting the date anew.
      theDate->isRewarded = true;
      CommonNotice::ConfirmPanel.Close();
      ScriptCallHost::TryHideUIScene("ChatDynamicPanel");
      List<ItemCellData> rewards;
      for (const auto& [currency, count] : rowsOf<2>(kind().EndAward))
        rewards.push_back({.m_itemId = CurrencyType::asItem(currency), .m_itemNum = count, .m_multiple = 1});
      StoryDungeonManager::openDateResult({kind().MapID, theDate->fireworksGave + theDate->points, rewards});
      return Close();
    }
    theDate->partnerLeft = true;
    // While a request to leave is under way there is nothing to ask. If it gets refused,
    // awaitLeaving() asks instead.
    if (!leaves_) tellPartnerGone();
  }

  double time_ = 0, waited_ = 0;
  std::string shown_;
  bool asksAlone_ = false;  // the player was asked whether to leave, as the partner hasn't come
  bool leaves_ = false;     // the player has asked the server to leave, or to end the date
};

}  // namespace

SCREEN(DateManager::DatingPanel, DatePanel)

}  // namespace layer
