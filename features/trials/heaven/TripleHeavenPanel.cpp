/*
 * Draws the trial's hours and the room's players, and passes the buttons on to the manager and the
 * room. The main panel keeps no data of its own: each drawing reads the window, the room and the
 * red point afresh, and the room's event starts a new drawing. Three side screens share one base
 * class and differ only in their title.
 */
#include "core/timeText.h"
#include "features/trials/heaven/TripleHeavenManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/player/Me.h"

namespace layer {

using namespace TripleHeavenManager;
using ScriptCallHost::phrase;

namespace {

// When the trial runs, and the room that the player stands in: who is there, and who is ready.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", quits(&Panel::quit), restsOnceUncovered()},
        {"Text_Title", label("TripleHeavenPanel_Title")},
        {"Text_Time", says([] {
           // The manager gives one span a day at most, so the first one is all there is to show.
           // It may be read only after the check for an empty list.
           const auto hours = window.today();
           if (hours.empty()) return phrase("TripleHeavenPanel_Closed");
           return phrase(
               "TripleHeavenPanel_Time", durationText("hh:mm", hours[0].start),
               durationText("hh:mm", hours[0].end));
         })},
        {"Text_NoRoom", label("TripleHeavenPanel_NoRoom"), showsWhile([] { return !room.info(); })},
        {"Players", rows([] { return info().m_playerList.size(); }, &Panel::draw)},
        {"Btn_Ready", showsWhile([] { return bool(room.info()); }), press([] { room.changeReady(); }),
         restsOnceChanged([] { return room.isReady(PlayerInfo::me().id); }), says([] {
           return phrase(
               room.isReady(PlayerInfo::me().id) ? "TripleHeavenPanel_Wait" : "TripleHeavenPanel_Ready");
         })},
        {"Btn_Call", label("TripleHeavenPanel_Call"),
         showsWhile([] { return room.isMaster() && !room.allReady(); }), press([] { room.callToReady(); })},
        {"Btn_Rank", label("TripleHeavenPanel_Rank"), press([] { TripleHeavenRankPanel.Open(); })},
        {"Btn_Reward", label("TripleHeavenPanel_Reward"), press([] { TripleHeavenRewardPanel.Open(); })},
        {"Btn_Task", label("TripleHeavenPanel_Task"), redPoint(tasksAreRed), press([this] {
           // openTasks() clears the red point but emits no event, so the panel redraws itself, and
           // does so afterwards in order to read the cleared value.
           openTasks();
           redraw();
         })},
    };
  }
  // The manager emits the same event when a task gets its reward, so this covers the red point as
  // well as the room.
  void enable() override { redrawsOn(room.definition.changed); }

  // Without a room this is an empty record, so the list has no rows and draw() isn't called.
  static const msg::GS2U_RoomShortInfo& info() { return room.info().orEmpty(); }
  // Leaving also drops the subscription that would show the panel again, unlike hideForTalk(),
  // which hides the panel but keeps the room.
  void quit() {
    leaveRoom();
    Back();
  }

  // Sets each mark both on and off and always sets the press, so that a row drawn again for
  // another player keeps nothing of the one before.
  void draw(Node row, int64_t index) {
    const msg::RoomPlayer& player = info().m_playerList[index];
    row.child("Name").setText(Markup::safe(player.m_playerName));
    row.child("Level").setText(player.m_level);
    row.child("BattleValue").setText(player.m_battle_value);
    row.child("Master").setActive(player.m_playerID == info().m_masterID);
    row.child("Ready").setActive(room.isReady(player.m_playerID));
    const bool isOther = player.m_playerID != PlayerInfo::me().id;
    // The player is captured by value, because the room's list may have changed by the time of the
    // press. The player's own row gets an empty callback. hideForTalk goes along so that the
    // room's panel can make way for a talk.
    row.onPress(isOther ? [player] { RoomMemberPanel.Open({player, &room, hideForTalk}); } : Callback<>());
  }
};

// Three more screens. They are still empty, as the server tells nothing for them.
class BesidePanel : public PanelScript {
 protected:
  explicit BesidePanel(std::string_view title) : title_(title) {}

 private:
  Controls controls() override {
    return {
        {"Btn_Quit", press(&BesidePanel::Close)},
        {"Text_Title", label(title_)},
        {"Text_Empty", label("TripleHeavenPanel_Empty")}};
  }
  // Only a view, so the text must outlive the panel; the three titles below are literals.
  const std::string_view title_;
};
struct RankPanel final : BesidePanel {
  RankPanel() : BesidePanel("TripleHeavenPanel_Rank") {}
};
struct RewardPanel final : BesidePanel {
  RewardPanel() : BesidePanel("TripleHeavenPanel_Reward") {}
};
struct TaskPanel final : BesidePanel {
  TaskPanel() : BesidePanel("TripleHeavenPanel_Task") {}
};

}  // namespace

SCREEN(TripleHeavenManager::TripleHeavenPanel, Panel)
SCREEN(TripleHeavenRankPanel, RankPanel)
SCREEN(TripleHeavenRewardPanel, RewardPanel)
SCREEN(TripleHeavenTaskPanel, TaskPanel)

}  // namespace layer
