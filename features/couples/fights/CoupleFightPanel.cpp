/*
 * Shows the room where a couple prepares for its fights, the choice of a career and the result of
 * a fight. The room's panel keeps no data: it reads the season, the members and their readiness
 * from CoupleFightManager and redraws on its changed event. Buttons send requests or open other
 * screens, and the news that follows updates the display. The result screen works on a copy of the
 * fight it was given, which lets it open again after the map has been left.
 */
#include "core/message.h"
#include "core/timeText.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/careers/ActiveCareers.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using namespace CoupleFightManager;
using ScriptCallHost::phrase;

namespace {

// The room in which a couple gathers for its fights.
class Panel final : public PanelScript {
  Controls controls() override {
    // Asked anew at each use, so the button's text, its rest and its press agree on the current
    // state.
    auto ready = [] { return room.isReady(PlayerInfo::me().id); };
    // Rank and reset time are hidden without a season, as for a guest, who doesn't ask for it. The
    // fights left have a check of their own, because they can be unknown while the season is
    // known.
    return {
        {"Title", label("LoverFight_Title")},
        {"Btn_Quit", quits(&Panel::quit), restsOnceUncovered()},
        {"Rank", showsWhile([] { return bool(season()); }), says(ownRank)},
        {"Fights", showsWhile([] { return fightsLeft().has_value(); }),
         says([] { return phrase("LoverFight_Left", fightsLeft().value_or(0)); })},
        {"Reset", showsWhile([] { return bool(season()); }),
         countsDown(
             "LoverFight_Reset", [] { return nextWeekStart() - timer::time(); }, Node::Timer::hours)},
        {"Players", copies(
                        "Player", [] { return room.info().orEmpty().m_playerList; }, &Panel::drawPlayer)},
        {"Btn_Invite",
         showsWhile([] { return PlayerInfo::partnerId() && room.info().orEmpty().m_playerList.size() < 2; }),
         press([] { send(msg::U2GS_InvatePartner{}); })},
        {"Btn_Invite/Text", label("LoverFight_Invite")},
        {"Btn_Rank", label("LoverFight_Rank"), press([] { CoupleFightRankPanel.Open(); })},
        {"Btn_Reward", label("LoverFight_Rewards"), press([] { CoupleFightRewardPanel.Open(); })},
        {"Btn_Task", label("LoverFight_Tasks"), redPoint(tasksAreRed), press(openTasks)},
        {"Btn_History", label("CrossServerHistoryPanel_Title"),
         press([] { CoupleFightHistoryPanel.Open(PastFights::couples); })},
        {"Btn_Career", press([] { CoupleFightCareerPanel.Open(); })},
        {"Btn_Career/Text", label("LoverFight_Career")},
        {"Btn_Ready", press([=] {
           // Both checks apply only to getting ready, so a player who is ready can take it back
           // even with no fights left. An unknown number of fights passes the first check.
           if (!ready() && isOutOfFights()) return say("challage_no");
           if (!ready() && !careersMatch()) return say("LoverFight_SameSex");
           room.changeReady();
         }),
         restsOnceChanged(ready)},
        {"Btn_Ready/Text",
         says([=] { return phrase(ready() ? "LoverFight_NotReady" : "LoverFight_Ready"); })},
    };
  }
  // The manager emits this event when the room closes, also when the player didn't quit
  // themselves.
  void awake() override { on(closed, &Panel::Back); }
  // Guests are left out of the request because it would give them a room of their own.
  void enable() override {
    redrawsOn(changed);
    // After midnight there are new ones, but only the answer to this tells.
    if (!fightsLeft() && !isGuest()) send(msg::U2GS_GetCoupleFightInfo{}, quietly);
  }
  void drawPlayer(Node node, const msg::RoomPlayer& player) {
    // A chosen career of 0 means none, and the head then shows the player's own.
    const int64_t career = player.m_useCareer ? player.m_useCareer : player.m_ui_info.m_career;
    HeadManager::createHead(node.child("Head"), player.m_headID, career, player.m_frame);
    node.child("Name").setText(Markup::safe(player.m_playerName));
    node.child("BattleValue").setText(player.m_battle_value);
    node.child("Ready").setActive(room.isReady(player.m_playerID));
    const int64_t me = PlayerInfo::me().id;
    // Only the master sees this button, and not on their own row: with master 5, player 5 gets it
    // beside player 8 and player 8 gets none.
    node.child("Btn_Kick").setActive(room.info().orEmpty().m_masterID == me && player.m_playerID != me);
    node.child("Btn_Kick").setText(phrase("LoverFight_Kick"));
    // Only the id is captured, since the member it comes from may be replaced before the press.
    node.child("Btn_Kick").onPress([id = player.m_playerID] {
      send(msg::U2GS_KickRoomPlayer{.m_playerID = id});
    });
  }
  // Quitting gives up the place in the room as well as the screen.
  void quit() {
    room.leave();
    Back();
  }
};

// The player chooses the career with which they fight.
class CareerPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&CareerPanel::Close)},
        {"Careers", copies("Career", ActiveCareers::offeredCareers, &CareerPanel::draw)}};
  }
  void draw(Node node, int64_t career) {
    node.child("Name").setText(ActiveCareers::nameOf(career));
    node.setTexture(ItemDisplay::careerHead(career));
    // Closes without waiting for an answer; the room's panel shows the new career when the changed
    // event redraws it.
    node.onPress(whileHere([this, career] {
      send(msg::U2GS_RoomUseCareer{career});
      Close();
    }));
  }
};

// The result of a fight: one that has just ended, or an earlier one.
class ResultPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Result", says([this] {
           // The order follows Outcome, whose value is the index: won is 0, lost is 1 and fled is
           // 2.
           static constexpr std::string_view texts[] = {
               "LoverFight_Won", "LoverFight_Lost", "LoverFight_Fled"};
           return phrase(texts[outcome(shown_.fight)]);
         })},
        {"Time", says([this] { return dateText("Y-MM-DD hh:mm", double(shown_.fight.m_time)); }),
         showsWhile([this] { return !shown_.hasJustEnded; })},
        {"Players", copies(
                        "Player", [this] { return shown_.fight.m_players; },
                        [this](Node node, const msg::CoupleFighter& player) {
                          // Sides are told by group, so the partner counts as own too. If the
                          // player isn't among the fighters, the comparison is with the group of
                          // an empty fighter.
                          const bool isOwn = player.m_group == ownPart(shown_.fight).m_group;
                          node.child("Name").setText(Markup::safe(player.m_name));
                          node.child("Side").setText(phrase(isOwn ? "LoverFight_Own" : "LoverFight_Other"));
                          node.child("Fled").setText(
                              player.m_state == hasFled ? phrase("LoverFight_Fled") : "");
                        })},
        {"Btn_Quit", quits(&ResultPanel::quit)},
    };
  }
  void quit() {
    // Holds its own copy of the result, so that the screen can be opened again later from outside
    // this panel.
    auto again = [shown = shown_] { CoupleFightResultPanel.Open(shown); };
    Close();
    // An earlier fight just closes. After one that has just ended the player also leaves the map,
    // unless they are in the main city already.
    if (shown_.hasJustEnded && !DungeonManager::isMainCity())
      DungeonManager::goOn([] { DungeonManager::enterOrLeaveMap(); }, again);
  }

  // Set by Show and read by the controls whenever they are drawn.
  CoupleFightResult shown_;

 public:
  void Show(const CoupleFightResult& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(CoupleFightManager::CoupleFightPanel, Panel)
SCREEN(CoupleFightCareerPanel, CareerPanel)
SCREEN(CoupleFightResultPanel, ResultPanel)

}  // namespace layer
