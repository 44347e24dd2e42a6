/*
 * Shows small panels to a player on a boss map: the bosses and the rewards taken, the curse, the
 * time left in the nest, and the purchase of more time. Most of what they show is asked from the
 * manager's functions at drawing, and the state and time panels redraw on the event `changed`. The
 * curse and purchase panels each hold one number that Show passes in. TimePanel opens BuyPanel
 * with the current map's id, which BuyPanel hands on to buyNestTime.
 */
#include "core/timeText.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BossHuntManager;
using ScriptCallHost::phrase;

namespace {

// Stands beside the fight: the bosses of the map. The player's figure walks to the one that is pressed.
class StatePanel final : public PanelScript {
  // On a map without a list of bosses, bossesHere is missing and the list is drawn empty. The
  // rewards line needs a daily limit above 0, so it is hidden where bosses have none.
  Controls controls() override {
    return {
        {"Bosses", live(copies(
                       "Boss", [] { return bossesHere().value_or(List<MapBoss>()); }, &StatePanel::draw))},
        {"Rewards", showsWhile([] { return rewardsOn(DungeonManager::map().id).most > 0; }), says([] {
           const Rewards rewards = rewardsOn(DungeonManager::map().id);
           return phrase("TheOmenMainPanel_Rewards", rewards.taken, rewards.most);
         })},
        {"Btn_Leave", label("TheOmenBossStatePanel_Leave"), press([] { DungeonManager::enterOrLeaveMap(); })},
    };
  }
  void enable() override { redrawsOn(changed); }

  void draw(Node row, const MapBoss& boss) {
    row.child("Name").setText(MonsterInfo::nameOf(boss.bossId));
    row.child("Level").setText(boss.level ? phrase("grade", boss.level) : "");
    row.child("Tier").setText(tierText(DungeonManager::map().id, boss.bossId));
    row.child("State").setText(stateText(boss));
    row.onPress([id = boss.bossId] {
      // The target comes first, as goToTarget walks to whatever setTarget named last.
      setTarget(id);
      goToTarget();
    });
  }
};

// How cursed the player is, in the cursed land.
class CursePanel final : public PanelScript {
  Controls controls() override {
    return {{"Text", says([this] { return phrase("TheOmenCursePanel_Curse", curse_); })}};
  }

  int64_t curse_ = 0;

 public:
  void Show(int64_t curse) { curse_ = curse; }
};

// With 0 seconds to sell, the buy buttons of both nest panels are hidden.
bool isTimeSold() { return nestTime().seconds > 0; }

// How long the player may still stay in the nest.
class TimePanel final : public PanelScript {
  // nestExitTime is a moment, not a duration: 1000 with the clock at 940 leaves 60. Once it has
  // passed, max holds the countdown at 0. An unknown exit time is 0 and hides the text.
  Controls controls() override {
    return {
        {"Text", showsWhile([] { return nestExitTime() > 0; }),
         countsDown(
             "ProtectTimePanel_Left", [] { return std::max(0.0, nestExitTime() - timer::time()); },
             Node::Timer::hours)},
        {"Btn_Buy", label("BuyTimePanel_Buy"), showsWhile(isTimeSold),
         press([] { BuyNestTimePanel.Open(DungeonManager::map().id); })}};
  }
  void enable() override { redrawsOn(changed); }
};

// Sells the player more time in the nest.
class BuyPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", label("BuyTimePanel_Title")},
        {"Time", says([] {
           return phrase("BuyTimePanel_Time", durationText("m", static_cast<double>(nestTime().seconds)));
         })},
        {"Price", costs([] { return List<Cost>{nestTime().price}; })},
        {"Btn_Buy", label("BuyTimePanel_Buy"), showsWhile(isTimeSold),
         press([this] { buyNestTime(mapId_, wayBack()); })},
        {"Btn_Quit", press(&BuyPanel::Close)},
    };
  }

  int64_t mapId_ = 0;

 public:
  void Show(int64_t mapId) { mapId_ = mapId; }
};

}  // namespace

SCREEN(BossHuntStatePanel, StatePanel)
SCREEN(BossHuntCursePanel, CursePanel)
SCREEN(NestTimePanel, TimePanel)
SCREEN(BuyNestTimePanel, BuyPanel)

}  // namespace layer
