/*
 * Builds the room in which a player waits for two teammates and then for rivals. What it draws
 * comes from the shared room and season() of the manager, and from wait_, which follows the
 * server's replies about the search. Presses send requests; the replies and the changed event lead
 * to a redraw of the controls, the three slots and the figures on the backdrop screen. The search
 * outlives a hidden panel, so it is ended by leaving the room, not by disable(). Each way to
 * another screen leaves the room first and asks for a new one on the way back.
 */
#include "core/timeText.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/duels/RingFightManager.h"
#include "features/duels/duels.h"
#include "features/mail/MailManager.h"
#include "features/people/SocialManager.h"
#include "features/rankings/RankingManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/activities/WorldServer.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/looks/PlayerLook.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/MatchWait.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/SceneReports.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace RingFightManager;
using ScriptCallHost::phrase;

namespace {

// The screen behind this one shows the figures of the players in the room.
const Screen<> backdrop{.path = {}, .name = "CrossServerBGPanel", .chain = Chains::duelScreens};

int64_t me() { return PlayerInfo::me().id; }
// Without a room this is an empty record: its player list has no entries, so every slot draws as
// free and penalty() gives 0.
const msg::GS2U_RoomShortInfo& info() { return room.info().orEmpty(); }
// m_name is preferred; m_playerName stands in when it is empty.
std::string nameOf(const msg::RoomPlayer& player) {
  return Markup::safe(player.m_name.empty() ? player.m_playerName : player.m_name);
}

// The limit is the VIP value that the price row names, or 5 if there is no such row: with 4 fights
// bought the offer still comes, with 5 only the text does. The limit is checked before the offer,
// so nobody is asked about a fight they can't have.
void buyFight() {
  const int64_t prices = ScriptCallHost::GetGlobalSetupParam("Fight3V3_IntTime");
  const int64_t bought = season().orEmpty().m_buyHistory;
  const auto times = SuitTimeData.Get(prices);
  constexpr int64_t usually = 5;
  if (bought >= (times ? VipManager::valueOf(times->MaxBuyTimeID) : usually)) return say("AutoExport2446");
  duels::offerFight(
      {.dayMark = "Fight3v3Buy", .prices = prices, .usualPrice = 10, .tooPoor = "AutoExport1731"},
      [] { buyFights(1); });
}

// The room in which three players gather, until the server finds three rivals.
class Panel final : public PanelScript, public VisitListener {
  Controls controls() override {
    // Quitting, searching, cancelling and leaving for the ranking are all wrapped in the same two
    // guards here, so a new button that touches the room or the search should use this too.
    auto asks = [this](void (Panel::*step)()) {
      return AssistantManager::unlessAssistantIsPlaying(whileHere(step));
    };
    // wait_ changes when the server replies, not when a button is pressed. Until then Btn_Match
    // stays visible to the master; afterwards Btn_Cancel, Waited and Guess show, and Btn_Ready
    // hides for the others.
    auto waits = [this] { return bool(wait_); };
    auto isReady = [] { return room.isReady(me()); };
    // A player who was invited comes into the room before the server tells them the season.
    auto isKnown = [] { return bool(season()); };
    return {
        {"Btn_Quit", quits(asks(&Panel::quit))},
        {"Players/Player", hidden()},
        {"Players", copies("Players/Player", slots, &Panel::draw)},

        {"Season", showsWhile(isKnown),
         says([] { return phrase("KF_Text18", season().orEmpty().m_season); })},
        {"Opening", live(says(opening))},
        {"Fights", showsWhile(isKnown),
         says([] { return phrase("KF_Text17", season().orEmpty().m_fightCount); })},
        {"Btn_Add", press(buyFight)},
        {"Btn_FindBack", label("CrossServerPanel_FindBack"),
         showsWhile([] { return season().orEmpty().m_retrieveCount > 0; }),
         press([] { RingFightBuyPanel.Open(FurtherFights::missed); })},

        {"Btn_Match", label("CrossServerPanel_Match"),
         showsOnceRead([=] { return room.isMaster() && !waits(); }), press(asks(&Panel::requestMatch))},
        {"Btn_Cancel", label("CrossServerPanel_Cancel"),
         showsOnceRead([=] { return room.isMaster() && waits(); }), press(asks(&Panel::endMatch))},
        {"Waited", showsWhile(waits),
         live(says([this] { return phrase("KF_Text20", timer::minutesSeconds(double(wait_.seconds()))); }))},
        {"Guess", showsWhile(waits),
         live(says([this] { return phrase("KF_Text21", timer::minutesSeconds(double(wait_.guess()))); }))},
        {"Btn_Ready", showsWhile([=] { return !room.isMaster() && !waits(); }), press([] {
           // Readiness can be changed only in the main city, the same condition that
           // requestMatch() puts on the search.
           if (DungeonManager::isMainCity()) room.changeReady();
           else say("AutoExport2451");
         }),
         restsOnceChanged(isReady), says([=] { return phrase(isReady() ? "KF_Text38" : "KF_Text39"); })},
        {"Penalty", showsWhile([] { return penalty() > 0; }),
         countsDown(
             phrase("KF_Text32", "{0}:{1}"), [] { return penalty(); }, Node::Timer::minutes, &Panel::redraw)},

        {"Btn_Reward", label("CrossServerPanel_Rewards"), press([] { RingFightRewardPanel.Open(); })},
        {"Btn_Rank", label("CrossServerPanel_Ranking"), press(asks(&Panel::leaveForRanking))},
        {"Btn_Task", label("CrossServerPanel_Tasks"), redPoint(tasksAreRed),
         press([] { RingFightTaskPanel.Open(); })},
        {"Btn_History", label("CrossServerPanel_History"),
         press([] { RingFightHistoryPanel.Open(PastFights::ring); })},
        {"Btn_Friends", label("CrossServerPanel_Friends"), press([] { SocialManager::Open(); }),
         redPoint([] { return SocialManager::hasUnreadTalks() || MailManager::hasNewMail(); })},
        {"Btn_Help", label("CrossServerPanel_Rules"),
         press([] { CommonNotice::showHelpText(phrase("KF_Text25")); })},
        {"Buff", showsWhile([] { return buff() != 0; }), label("AutoExport2447")},
        {"Buff/Icon",
         texture([] { return str("Textures/png/skill/", BuffBaseData.Get(buff()).orEmpty().BUFF_ICON); }),
         Trait{.bind = [](Node icon) { Tips::reg(icon, ScriptCallHost::GetGlobalSetupParam("Threevs")); }}},
        {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); })},
    };
  }
  void askSeason() { send(msg::U2GS_GetCroFightRingInfo{.m_isInvite = 1}, quietly); }
  // These are heard in awake(), as the search for rivals goes on while something hides the room.
  void awake() override {
    on(&Panel::GS2U_ChangeCroFightRingMatchStateRet);
    // The room is given up after a lost connection. endMatch() clears isSearching_, so leaveRoom()
    // doesn't send the end of the search a second time.
    on(SceneReports::connectionResumed, [this] {
      if (room.info()) endMatch();
      leaveRoom();
      Close();
    });
    on(closes, &Panel::leave);
  }
  void enable() override {
    // draw() looks for the stands among the active screens by the backdrop's name, so the backdrop
    // is opened here before anything is drawn.
    keep(opened(backdrop));
    ChatManager::raiseAboveRoom(true);
    on(changed, &Panel::arrange);
    on(&Panel::GS2U_GetCroFightRingInviteListRet);
    on(RoomManager::inviteSubmitted, &Panel::invite);
    // No room: the player has left it while the screen was hidden. They get another one.
    if (!room.info()) openScreen(wayBackFrom(RingFightPanel.name));
    else if (!season()) askSeason();
    // Without a season there is no division or score to show, so the page stays off until
    // arrange() finds one.
    standing_.turnOn(bool(season()));
  }
  void disable() override {
    RoomManager::RoomInviteesPanel.Close();  // nobody would hear whom the player chooses
    figures_.releaseAll();
    ChatManager::raiseAboveRoom(false);
  }
  void gone() override { leaveRoom(); }
  // Shared by gone(), the way back and a resumed connection. The end of the search is sent while
  // the player is still in the room, and room.leave() comes last. As isSearching_ is cleared, a
  // second call sends no further end.
  void leaveRoom() {
    if (isSearching_ && DungeonManager::isMainCity()) endMatch();  // elsewhere the fight has begun already
    isSearching_ = false;
    wait_.end();
    room.leave();
  }
  // The season may come after enable() has run, so the standing page is switched again at each
  // change.
  void arrange() {
    standing_.turnOn(bool(season()));
    redraw();
  }

  // The three players

  static List<int64_t> slots() { return {0, 1, 2}; }
  // Fills one slot and its stand: place 0 goes with Stand1, place 2 with Stand3. With two players
  // in the room, place 2 is free, so it offers the invitation and its stand is given an empty
  // figure.
  void draw(Node slot, int64_t place) {
    const auto& players = info().m_playerList;
    const bool isTaken = place < players.size();
    const Node stand = ScriptCallHost::OnlyFindActiveUIScene(backdrop.name).child(str("Stand", place + 1));
    slot.child("Player").setActive(isTaken);
    slot.child("Btn_Invite").setActive(!isTaken);
    slot.child("Btn_Invite").setText(phrase("CrossServerPanel_Invite"));
    slot.child("Btn_Invite").onPress(whileHere(&Panel::askWhom));
    // This stays empty for a free place and for the player's own. It is set all the same, so that
    // a press left from an earlier draw can't open somebody who has gone or moved.
    Callback<> look;
    if (isTaken && players[place].m_playerID != me())
      look = [id = players[place].m_playerID] { SocialManager::openPlayer(id); };
    slot.child("Player").onPress(look);
    stand.onPress(look);
    // Everything below reads players[place], which exists only for a taken place.
    if (!isTaken) return void(figures_.show(stand, {}));

    const msg::RoomPlayer& player = players[place];
    Pattern shown = figure(player.m_ui_info);
    shown.scale = 0.4;
    shown.clips = {"show_LoopIdle"};
    figures_.show(stand, shown);
    slot.child("Player/Name").setText(nameOf(player));
    slot.child("Player/Power").setText(player.m_battle_value);
    slot.child("Player/Ready").setActive(room.isReady(player.m_playerID));
  }

  // Nobody can be invited during a search. Otherwise the server is asked for candidates, and its
  // reply opens the list of them.
  void askWhom() {
    if (wait_) return say("KF_Text44");
    send(msg::U2GS_GetCroFightRingInviteList{});
  }
  void GS2U_GetCroFightRingInviteListRet(const msg::GS2U_GetCroFightRingInviteListRet& reply) {
    if (refused(reply.m_result)) return;
    RoomManager::Invitees invitees{.friends = reply.m_friendList, .guild = reply.m_guildList};
    // The players in the room are read when the reply arrives, so one who joined after the request
    // is counted too.
    for (const auto& player : info().m_playerList) invitees.inRoom.push_back(player.m_playerID);
    RoomManager::RoomInviteesPanel.Open(std::move(invitees));
  }
  // Runs when the invitees' panel submits a choice. The text is said right after sending, without
  // waiting for a reply.
  void invite(const Value& chosen) {
    send(msg::U2GS_CroFightRingInvite{.m_playerIDList = RoomManager::playersOf(chosen)});
    say("AutoExport2452");
  }

  // The search for three rivals

  static double penalty(const msg::RoomPlayer& player) {
    // Seconds still to wait: with a quit time of 1000 and the clock at 940 it is 60. From 1000 on
    // it is 0 or less, which means no penalty.
    return double(player.m_croFightRingQuitTime) - timer::time();
  }
  // The countdown in the panel takes the first player of the list, whereas requestMatch() goes
  // through all of them. An empty list gives 0, which hides the countdown.
  static double penalty() {
    const auto& players = info().m_playerList;
    return players.empty() ? 0 : penalty(players[0]);
  }
  // One teammate's penalty is enough to stop the search, and the first one found is named, with a
  // text of its own if it is the player. Only then do the place and the readiness count. If
  // somebody isn't ready, the room is called to get ready and no search starts; the master has to
  // press again.
  void requestMatch() {
    const auto& players = info().m_playerList;
    for (const auto& player : players)
      if (penalty(player) > 0)
        return player.m_playerID == me() ? say("KF_Text31") : say("KF_Text33", nameOf(player));
    if (!DungeonManager::isMainCity()) return say("AutoExport2451");

    if (room.allReady()) setMatching(true);
    else room.callToReady();
  }
  // isSearching_ is set when the request goes out, wait_ only when the server confirms it. This
  // way leaveRoom() also ends a search that was requested but not yet answered.
  void setMatching(bool on) {
    isSearching_ = on;
    const msg::U2GS_ChangeCroFightRingMatchState request{on};
    if (on) send(request);
    else send(request, forFree);
  }
  void endMatch() { setMatching(false); }
  // A penalty has its own text, so it is sorted out before refused() deals with the other errors.
  // After a refusal wait_ stays as it was. State 1 starts the wait, and any other state ends it.
  void GS2U_ChangeCroFightRingMatchStateRet(const msg::GS2U_ChangeCroFightRingMatchStateRet& reply) {
    if (reply.m_result == duels::penaltyError) return say("KF_Text34");
    if (refused(reply.m_result)) return;
    if (reply.m_state == 1) wait_.start();
    else wait_.end();
    redraw();
  }

  // More than a day is told in whole days, rounded down: 90000 seconds are 1 day. Exactly 86400
  // seconds already go to the hours, minutes and seconds, and 0 or less to the text for an open
  // ring.
  static std::string opening() {
    constexpr int64_t day = 24 * 60 * 60;
    const int64_t left = secondsToOpening();
    if (left <= 0) return phrase("Melee_Desc3");
    if (left > day) return phrase("Melee_Desc2", phrase("{0}天", left / day));
    return phrase("Melee_Desc2", durationText("hh:mm:ss", double(left)));
  }
  // The first buff of the fight's map. 0, for a map without a row or without buffs, hides the
  // whole Buff node.
  static int64_t buff() {
    constexpr int64_t fightMap = 1310001;
    const auto& buffs = MapsettingData.Get(fightMap).orEmpty().BuffID;
    return buffs.empty() ? 0 : buffs[0];
  }

  // The ways to other screens. On all of them the player leaves the room.

  void quit() { CommonNotice::askToConfirm(phrase("KF_Text37"), whileHere(&Panel::leave)); }
  // Reached by a confirmed quit and by the closes event. The end of the search is sent whether or
  // not one runs.
  void leave() {
    endMatch();
    Back();
  }
  // The first part leaves the room and closes the panel. The second goes through openScreen() and
  // not just the panel's Open(), because the old room is gone by then and the season and a room
  // have to be asked for again.
  WayBack wayBack() override {
    auto leave = [this] {
      leaveRoom();
      Close();
    };
    return {whileHere(leave), [back = wayBackFrom(RingFightPanel.name)] { openScreen(back); }};
  }
  // A running search is asked about first, as it would be lost. Without one, a player who is alone
  // goes straight on, and from two players on they are asked about leaving the group.
  void leaveForRanking() {
    if (wait_)
      return CommonNotice::askToConfirm(phrase("退出将取消匹配，是否确定退出"), whileHere([this] {
                                          // This clears isSearching_, so leaveRoom(), which
                                          // showRanking() reaches through the way back, sends no
                                          // second end.
                                          endMatch();
                                          showRanking();
                                        }));
    if (info().m_playerList.size() < 2) return showRanking();
    CommonNotice::askToConfirm(phrase("前往将会退出当前队伍，是否前往？"), whileHere(&Panel::showRanking));
  }
  void showRanking() {
    // Both parts are fetched before leave() closes the panel; the ranking then gets only the one
    // that returns here.
    const auto [leave, back] = wayBack();
    leave();
    RankingManager::openRanking(
        RankingManager::contests,
        WorldServerManager::isOpenWorldServer() ? RankingManager::ofRingAcross : RankingManager::ofRing,
        back);
  }

  bool isSearching_ = false;  // the server looks for rivals
  MatchWait wait_{60};
  ShownFigures figures_{*this, backdrop.name};
  duels::StandingPage standing_{*this, "Standing", [] {
                                  const auto& now = season().orEmpty();
                                  auto held = division(now.m_office);
                                  // StandingPage has its own text for an empty name; filling the
                                  // name in here makes the ring show this one instead.
                                  if (held.name.empty()) held.name = phrase("暂无");
                                  return duels::Standing{
                                      held, now.m_score, now.m_seasonStartTime, now.m_seasonEndTime};
                                }};
};

}  // namespace

SCREEN(RingFightPanel, Panel)

}  // namespace layer
