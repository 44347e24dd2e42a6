/*
 * Shows the melee from what MeleeManager last told; the only thing kept here is the reward of a
 * boss. The main panel asks for the state when it opens and lets the player in while the melee is
 * on. The fight panel and the ranking read fight() on each drawing, and the changed event draws
 * them again. Both turn the same ranks into rows for a RankPage, cut to different lengths.
 */
#include "core/timer.h"
#include "features/activities/melee/MeleeManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/gains/Gains.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace MeleeManager;
using ScriptCallHost::phrase;

namespace {

// The score goes in twice, as text and as a number. The rows keep the order in which the ranks
// were told, since nothing is sorted here.
List<Ranker> rankers() {
  List<Ranker> all;
  for (const auto& ranked : fight().ranks)
    all.push_back(
        {.rank = ranked.m_rank,
         .playerId = ranked.m_playerID,
         .name = ranked.m_name,
         .values = {str(ranked.m_score)},
         .amount = double(ranked.m_score)});
  return all;
}

// When the melee is, and the way in.
class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Title", label("QiLinPanel_Title")},
        {"Rule", label("QiLinPanel_Rule")},
        {"Time", says([] { return CommonUI::scheduleText(functionId, true); })},
        {"Btn_Enter", label("QiLinPanel_Enter"), greyWhile([] { return !isOn(); }), press([] {
           // Asks again at the press, so that a closed melee answers with a notice instead of a
           // request to enter.
           if (isOn()) MeleeManager::enter();
           else say("QiLinPanel_Closed");
         })},
    };
  }
  void enable() override {
    // Listening comes before asking, so the panel is ready when the answer changes the state.
    redrawsOn(changed);
    askState();
  }

  // Until the server has told, the state is empty, and the melee counts as closed.
  static bool isOn() { return toldState().orEmpty().m_state != 0; }
};

// Beside the fight: what comes next, and who leads.
class FightPanel final : public PanelScript {
  Controls controls() override {
    using Times = msg::GS2U_MeleeMapTime;
    // Builds a row for one of the times. The member pointer is followed at each call, so new times
    // from the server move the row without building it again. A time of 1000 at 940 leaves 60; at
    // 1000 nothing is left, and the redraw at the end of the countdown hides the row. A time of 0
    // is long past, so its row stays hidden.
    auto until = [this](std::string_view path, std::string_view key, int64_t Times::* time) {
      auto left = [=] { return double(fight().times.*time) - timer::time(); };
      return Control(
          path, showsWhile([=] { return left() > 0; }),
          countsDown(key, left, Node::Timer::minutes, &FightPanel::redraw));
    };
    return {
        {"Score", says([] { return phrase("MeleePanel_Score", fight().score); })},
        {"Grade", showsWhile([] { return fight().grade > 0; }),
         says([] { return phrase("MeleePanel_Grade", fight().grade); })},
        {"Btn_Ranks", label("QiLinRankPanel_Title"), showsWhile([] { return !fight().ranks.empty(); }),
         press([] { MeleeRankPanel.Open(); })},
        until("Times/Battle", "MeleePanel_Battle", &Times::m_battleTime),
        until("Times/Buff", "MeleePanel_Buff", &Times::m_buffTime),
        until("Times/Boss", "MeleePanel_Boss", &Times::m_bossTime),
        until("Times/Switch", "MeleePanel_Switch", &Times::m_switchTime),
        until("Times/Collection", "MeleePanel_Collection", &Times::m_collectionTime),
        until("Times/Close", "MeleePanel_Close", &Times::m_closeTime),
        {"Room", showsWhile([] { return fight().isInRoom; })},
        until("Room/Time", "MeleePanel_Room", &Times::m_teleporterTime),
    };
  }
  void enable() override { redrawsOn(changed); }

  RankPage ranks_{*this, "Ranks", {.places = rankers, .bars = true, .most = 10}};
};

// The whole ranking, as far as the server tells it.
class RankPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&RankPanel::Close)}, {"Title", label("QiLinRankPanel_Title")}};
  }
  void enable() override { redrawsOn(changed); }

  // No cut here, whereas the list beside the fight ends after 10 rows.
  RankPage ranks_{*this, "Ranks", {.places = rankers, .most = INT64_MAX}};
};

// What a boss has left to the player.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Title",
         says([this] { return phrase("KillRewardPanel_Title", MonsterInfo::nameOf(reward_.m_bossID)); })},
        {"Items", itemCells([this] { return gains(reward_); })},
    };
  }

  msg::GS2U_MeleeBossResult reward_;

 public:
  // Keeps a copy, because the controls read the reward later, when they are drawn.
  void Show(const msg::GS2U_MeleeBossResult& reward) { reward_ = reward; }
};

}  // namespace

SCREEN(MeleeMainPanel, MainPanel)
SCREEN(MeleeFightPanel, FightPanel)
SCREEN(MeleeRankPanel, RankPanel)
SCREEN(MeleeBossRewardPanel, RewardPanel)

}  // namespace layer
