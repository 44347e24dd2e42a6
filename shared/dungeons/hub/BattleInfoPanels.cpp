/*
 * Shows the state of a fight in a dungeon of the hub, with one panel for most dungeons and one for
 * the treasury, both built on BattleInfo. Show() tells the panel its dungeon, from which the
 * texts, the boss and the rewards are looked up. Reports of deaths, waves and stars then redraw
 * it. What has fallen and whether the fight has begun are kept for the map and not in the panel,
 * so they outlast it.
 */
#include "core/ModuleState.h"
#include "core/message.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManagerPrivate.h"
#include "shared/dungeons/pauseCombat.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/SceneReports.h"

namespace layer {

using namespace DungeonHubManager;
using ScriptCallHost::phrase;

namespace {

// Filled from two sides: the scene reports the boss's death, and the server sends the number of
// goblins.
struct Fallen {
  bool boss = false;
  int64_t goblins = 0;
};
MapState<Fallen> fallen;
MapState<bool> hasBegun;  // after a lost connection the fight goes on, and its start isn't announced again

// The news carries the whole count, so it replaces the old one and isn't added to it.
void GS2U_DeathGoblinNum(const msg::GS2U_DeathGoblinNum& news) { fallen->goblins = news.m_num; }
const Handlers handlers{GS2U_DeathGoblinNum};

// During a fight in a dungeon of the hub: what has to be done, how far the player has
// come, and what three stars give.
class BattleInfo : public PanelScript {
 protected:
  struct Texts {
    std::string_view condition, rewards, tip;
  };
  explicit BattleInfo(const Texts& texts) : texts_(texts) {}

  Controls controls() override {
    return {
        {"Info/Name", says([this] { return dungeon().DungeonName; })},
        {"Info/Condition", label(texts_.condition)},
        {"Info/WaveTitle", label("FuBenText017"), showsWhile([this] { return knowsWaves(); })},
        {"Info/Wave", showsWhile([this] { return knowsWaves(); }), says([this] {
           auto [current, total] = waves();
           return phrase("FuBenText015", str(current, "/", total));
         })},
        {"Info/Boss", showsWhile([this] { return boss() != 0; }),
         says([this] { return phrase("FuBenText016", MonsterInfo::nameOf(boss()), int64_t{fallen->boss}); })},
        {"Info/RewardTitle", says([this] { return phrase(hasStars() ? texts_.rewards : "FuBenText007"); })},
        {"Info/Tip", label(texts_.tip)},
        {"Info/Rewards",
         rows(
             [this] { return rewards_.size(); },
             [this](Node row, int64_t index) { showReward(row.child("Icon"), rewards_[index]); })},
    };
  }
  void awake() override {
    CommonUI::addFoldButton(child("Switch"), child("Info"));
    on(SceneReports::monsterDied, [this](const Value& monster) {
      // Other monsters die all the time; only the one that the dungeon's row names first counts as
      // the boss.
      if (monster.whole() != boss()) return;
      fallen->boss = true;
      redraw();
    });
    on("AcquireBattleInfoPanelRefreshReward", [this](const Value& stars) {
      // Fewer stars can mean fewer rewards, so the list is worked out again for the number that
      // the event brings.
      rewards_ = rewardsOf(dungeon(), stars.whole());
      redraw();
    });
  }
  void enable() override { redrawsOn(wavesChanged); }

  // Virtual, so that a panel can adjust the numbers before they are shown.
  virtual Waves waves() const { return currentWaves(); }
  bool knowsWaves() const { return waves().total > 0; }  // once the server tells of them
  const DungeonBaseNewRow& dungeon() const { return DungeonBaseNewData.Get(dungeonId_).orEmpty(); }
  // One filled list is enough. Without any, the title of the rewards is a general one that doesn't
  // speak of stars.
  bool hasStars() const {
    return !dungeon().ShowItemStar.empty() || !dungeon().ShowEquipStar.empty() ||
           !dungeon().StarItem3.empty();
  }
  int64_t boss() const { return dungeon().MonsterShow.empty() ? 0 : dungeon().MonsterShow[0]; }

  int64_t dungeonId_ = 0;

 private:
  const Texts texts_;
  List<DungeonReward> rewards_;

 public:
  void Show(int64_t dungeonId) {
    dungeonId_ = dungeonId;
    // Starts with the rewards for all three stars; the refresh event corrects them later.
    rewards_ = rewardsOf(dungeon(), 3);
    // The first call on a map finds false here and leaves true, so only that one announces the
    // start. Later calls still update the dungeon and its rewards.
    if (std::exchange(*hasBegun, true)) return;
    // The callback copies the dungeon's id and doesn't touch the panel.
    scene().postCall(100, [=] { CommonNotice::BattleStartPanel.Open({.dungeonId = dungeonId}); });
  }
};

class DungeonInfoPanel final : public BattleInfo, public VisitListener {
 public:
  DungeonInfoPanel() : BattleInfo({"Chongwu_NewDesc11", "Chongwu_NewDesc14", "Chongwu_NewDesc15"}) {}

 private:
  void start() override {
    // Show() sets this flag, so combat is paused only if start() runs before the first Show() on
    // the map.
    if (*hasBegun) return;
    wait_ = pauseCombat();  // while the start is announced
    after(6, [this] { wait_.end(); });
  }
  // Should the panel go before the delay is over, the pause ends with it.
  void gone() override { wait_.end(); }
  Waves waves() const override {
    Waves now = currentWaves();
    // The current wave is capped at the last one: wave 4 of 3 shows as 3/3.
    return {std::min(now.current, now.total), now.total};
  }

  Subscription wait_;
};

// In the treasury, goblins carry the gold. This also shows how many have fallen, of those of the last wave.
class InfoPanel final : public BattleInfo {
 public:
  InfoPanel() : BattleInfo({"DragonCoin_Desc11", "FuBenText007", "DragonCoin_Desc16"}) {}

 private:
  Controls controls() override {
    auto all = BattleInfo::controls();
    // Shown as soon as either number is above 0. With 3 fallen of 10 it passes "3/10" to the text.
    all.push_back(
        {"Info/Goblins", showsWhile([this] { return fallen->goblins > 0 || goblins() > 0; }),
         says([this] { return phrase("FuBenText018", str(fallen->goblins, "/", goblins())); })});
    return all;
  }
  // The number of entries in the monster list of the last wave, or 0 if the table has no such row.
  int64_t goblins() const {
    return MapMonsterData.Get(key(dungeonId_, currentWaves().total, 1)).orEmpty().Monster.size();
  }
};

}  // namespace

SCREEN(HubDungeonInfoPanel, DungeonInfoPanel)
SCREEN(TreasuryInfoPanel, InfoPanel)

}  // namespace layer
