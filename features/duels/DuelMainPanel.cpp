/*
 * Draws the player's season, today's boxes and the search for a rival, and sends the player's
 * wishes to the server. A search begins with requestMatch(), but wait_ starts only when the server
 * confirms it; from then on wait_ decides which buttons and times show, and whether leaving needs
 * a question. A found rival, a resumed connection or a cancelled search ends it. Season and tasks
 * aren't kept here: they are read from DuelManager at each drawing, and its event for changes
 * causes a new one.
 */
#include "config/MapAi.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/duels/DuelManagerPrivate.h"
#include "features/duels/duels.h"
#include "features/rankings/RankingManager.h"
#include "features/shops/Shops.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/screens/AutoMatchSwitch.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/Effect.h"
#include "shared/screens/MatchWait.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/SceneReports.h"

namespace layer {

using namespace DuelManager;
using ScriptCallHost::phrase;

namespace {

// The main screen of duels: the player's season, the search for a rival,
// and the boxes for the fights of today.
class MainPanel final : public PanelScript, Matching {
  // The match and cancel buttons exclude each other through wait_. Pressing cancel only sends the
  // wish; the button changes back when the server's answer arrives.
  Controls controls() override {
    return {
        {"Background", sprite("bg03/bg03")},
        {"Title", label("YiWeiYi_Desc11")},
        {"Btn_Quit", quits(AssistantManager::unlessAssistantIsPlaying(whileHere(&MainPanel::quit)))},
        {"Fights", says([] { return phrase("Yuehui_text5", season().orEmpty().m_fightCount); })},
        {"Btn_Add", press([this] { buyFight(wayBack()); })},

        {"Btn_Match", label("YiWeiYi_Desc10"), showsOnceRead([this] { return !wait_; }),
         press(&MainPanel::requestMatch)},
        {"Btn_Cancel", label("YiWeiYi_Desc9"), showsOnceRead([this] { return bool(wait_); }),
         press([] { send(msg::U2GS_ChangeOneFightMatchState{idle}); })},
        {"Waited", showsWhile([this] { return bool(wait_); }),
         live(says([this] { return phrase("KF_Text20", timer::minutesSeconds(double(wait_.seconds()))); }))},
        {"Guess", showsWhile([this] { return bool(wait_); }),
         live(says([this] { return phrase("KF_Text21", timer::minutesSeconds(double(wait_.guess()))); }))},

        {"Boxes", label("YiWeiYi_Desc12")},
        {"Boxes/Box", hidden()},
        {"Boxes/List", copies("Boxes/Box", boxes, &MainPanel::drawBox)},
        {"Boxes/Progress",
         says([] { return phrase("YiWeiYi_Desc5", season().orEmpty().m_changedCount, lastBoxTarget()); })},
        {"Boxes/Bar",
         filled([] { return double(season().orEmpty().m_changedCount) / double(lastBoxTarget()); })},

        {"Btn_Level", label("Fight1V1MainPanel_Season"), press([] { DuelRewardPanel.Open(); })},
        {"Btn_Award", label("Fight1V1MainPanel_Tasks"), redPoint(rewardsWait),
         press([] { DuelTaskPanel.Open(); })},
        {"Btn_History", label("Fight1V1MainPanel_History"), press([] { DuelHistoryPanel.Open(); })},
        {"Btn_Shop", label("Fight1V1MainPanel_Shop"),
         press([this] { cancelMatchThen(&MainPanel::showShop); })},
        {"Btn_Rank", label("Fight1V1MainPanel_Ranking"),
         press([this] { cancelMatchThen(&MainPanel::showRanking); })},
        {"Btn_Help", label("Fight1V1MainPanel_Rules"),
         press([] { CommonNotice::showHelp("YiWeiYi_Desc32"); })},
        {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); }, CurrencyType::honour)},
        {"Model",
         Trait{
             .draw =
                 [this](Node place) {
                   figure_.show(
                       place,
                       Pattern{.kind = Pattern::localPlayer, .scale = 0.7, .clips = {"show_LoopIdle"}});
                 }}},
    };
  }
  void awake() override {
    standing_.turnOn(true);
    // These are heard in awake(), as the search for a rival goes on while something hides the screen.
    keep(matching.take(*this));
    // DuelManager hears this reply too, but steps in only while no screen has taken matching; here
    // the wait itself is started or ended.
    on(&MainPanel::GS2U_ChangeOneFightMatchStateRet);
    on(&MainPanel::GS2U_OneFightMatchSucceed);
    // After a lost connection the search is treated as over, and the player has to start it again.
    on(SceneReports::connectionResumed, &MainPanel::endWait);
  }
  void enable() override {
    wait_.noteShown();
    redrawsOn(changed);
    // The answer refills tasks() in DuelManager, which then emits the event that redraws the
    // boxes.
    send(msg::U2GS_GetOneFightRingAttainment{});
  }
  void disable() override {
    // wait_ decides from the way the screen was hidden whether the search may go on; if not, the
    // server is told to stop.
    if (wait_.noteHidden(isPause() && !isCovered())) tellToStop();
    figure_.releaseAll();
    glow_.end();
  }

  // The search for a rival

  enum MatchState : int64_t { idle, waits };

  // Checks in this order: may the map be entered, is it within the hours, are fights left. The
  // first that fails tells the player why and sends nothing. Nothing changes on the screen here,
  // as the server may still refuse.
  void requestMatch() {
    if (!DungeonManager::canEnterMapOrSays(MapAi::duel1v1)) return;
    const auto& now = season().orEmpty();
    // Both ends belong to the open time: a request at exactly the start or the stop still passes.
    if (timer::time() < double(now.m_activityStartTime) || timer::time() > double(now.m_activityStopTime)) {
      constexpr int64_t activity = 23;
      return CommonNotice::floatText(DailyTaskManager::hoursText(activity) + phrase("AutoExport1010"));
    }
    if (now.m_fightCount > 0) send(msg::U2GS_ChangeOneFightMatchState{waits});
    else say("Yuehui_text7");
  }
  void GS2U_ChangeOneFightMatchStateRet(const msg::GS2U_ChangeOneFightMatchStateRet& reply) {
    // Has to come before refused(), so that this error gets its own text.
    if (reply.m_result == duels::penaltyError) return say("YiWeiYi_Desc37");
    if (refused(reply.m_result)) return;
    // The server's consent may arrive after the player has gone away. Then the search is called
    // off at once and wait_ isn't started.
    if (reply.m_state == waits && wait_.isAway()) return tellToStop();
    if (reply.m_state == waits) wait_.start();
    else wait_.end();
    redraw();
  }
  static void tellToStop() { send(msg::U2GS_ChangeOneFightMatchState{idle}, quietlyForFree); }
  void GS2U_OneFightMatchSucceed(const msg::GS2U_OneFightMatchSucceed&) { endWait(); }
  // Does no harm without a search: it only leaves the screen in its idle state.
  void endWait() {
    wait_.end();
    redraw();
  }

  // Called through matching by DuelManager::findMatches(). A running search is left alone. The
  // switch is turned on before the request, so it stays on even if requestMatch() turns the player
  // away.
  void findMatches() override {
    if (wait_) return;
    auto_.set(true);
    requestMatch();
  }

  // Boxes for the fights of a day

  static List<Task> boxes() {
    // Boxes are the tasks with ids 1 to 3. They come out in the order of their ids, whatever the
    // order of tasks(), and an id the server hasn't sent is left out.
    constexpr int64_t count = 3;
    List<Task> boxes;
    for (int64_t id = 1; id <= count; ++id) {
      const auto known =
          std::ranges::find(tasks(), id, [](const Task& task) { return task.progress.m_attainmentDataID; });
      if (known != tasks().end()) boxes.push_back(*known);
    }
    return boxes;
  }
  // The third box fills the bar, also if there are more.
  static int64_t lastBoxTarget() {
    // With fewer than three tasks known the target is 10. It is never below 1, because the bar
    // divides by it: 4 fights of 10 fill it to 0.4.
    constexpr int64_t usual = 10, lastBox = 2;
    return tasks().size() > lastBox ? std::max<int64_t>(1, tasks()[lastBox].target) : usual;
  }
  void drawBox(Node node, const Task& box) {
    // A box is drawn open only once its reward has been taken; one that is done but unclaimed
    // stays closed and glows.
    const bool isOpen = box.isDone() && box.progress.m_isAward;
    node.setSprite(isOpen ? "Atlas59/59_oth_BaoXiangKai002" : "Atlas59/59_oth_BaoXiangGuan001");
    node.child("Text").setText(phrase("第{0}场", box.target));
    glow_.keep(node, box.waits() ? "Prefabs/VFX/UI/Fx_UI_qiandao" : "");
    // Keeps the id and not the box, which is only a reference to drawn data. The claim screen gets
    // a callback, so it can ask whatIsIn() for the present state after a claim.
    node.onPress([id = box.progress.m_attainmentDataID] {
      CommonNotice::RewardClaimPanel.Open([id] { return whatIsIn(id); });
    });
  }
  static CommonNotice::RewardClaim whatIsIn(int64_t id) {
    // The list is a fresh copy that box points into, so it has to live until the end of the
    // method.
    const auto all = boxes();
    const auto box =
        std::ranges::find(all, id, [](const Task& task) { return task.progress.m_attainmentDataID; });
    if (box == all.end()) return {};
    return {
        .title = phrase("XueSeDesc12"),
        .text = phrase("YiWeiYi_Desc35", box->target),
        .buttonText = phrase(box->progress.m_isAward ? "AwardItem_Geted" : "AwardItem_Get"),
        .items = rewardsOf(id),
        .claim = box->waits() ? Callback<>([id] { claim(id); }) : Callback<>()};
  }

  // The ways to other screens. While the server looks for a rival, the
  // player is asked first whether to cancel that.

  void cancelMatchThen(void (MainPanel::*then)()) {
    // Without a search the other screen opens at once, and no question is asked.
    if (!wait_) return (this->*then)();
    CommonNotice::askToConfirm(phrase("退出将取消匹配，是否确定退出"), whileHere([=, this] {
                                 // Looks at wait_ again, as the search may have ended while the
                                 // question was open; then there is nothing to cancel at the
                                 // server. The wait is ended here without waiting for the reply,
                                 // since the player leaves now.
                                 if (wait_) send(msg::U2GS_ChangeOneFightMatchState{idle});
                                 wait_.end();
                                 (this->*then)();
                               }));
  }
  void quit() { cancelMatchThen(&MainPanel::Back); }
  void showShop() { ShopManager::openShopFrom(ShopManager::honourShop, wayBack()); }
  void showRanking() {
    // This screen is left before the ranking opens; the ranking gets only the way back.
    const auto [leave, back] = wayBack();
    leave();
    RankingManager::openRanking(
        RankingManager::contests,
        WorldServerManager::isOpenWorldServer() ? RankingManager::ofDuelsAcross : RankingManager::ofDuels,
        back);
  }

  // True while the server looks for a rival. Set by the replies and not by the buttons, except
  // where the player leaves the screen.
  MatchWait wait_{30};
  AutoMatchSwitch auto_{*this, "Btn_Auto", autoMatch};
  ShownFigures figure_{*this};
  Effects glow_;
  // Read anew from season() through the callback, so an unknown season is shown with empty values.
  duels::StandingPage standing_{*this, "Standing", [] {
                                  const auto& now = season().orEmpty();
                                  return duels::Standing{
                                      division(now.m_office), now.m_score, now.m_seasonStartTime,
                                      now.m_seasonEndTime};
                                }};

 public:
  // again.take() stands first in the condition, so it runs at every showing, even if the switch is
  // off or a search is already running. Only with the switch on and no search does the next
  // request go out.
  void Show(const DuelVisit& opened) {
    comesBackTo(opened.back);
    if (opened.again.take() && auto_.isOn() && !wait_) requestMatch();
  }
};

}  // namespace

SCREEN(DuelMainPanel, MainPanel)

}  // namespace layer
