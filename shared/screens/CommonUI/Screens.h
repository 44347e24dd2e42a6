#pragma once
#include <optional>
#include <string>

#include "config/Chains.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/attributes/PropertyList.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/GrowthRecord.h"
#include "shared/notices/NpcDialoguePanel.h"

// Screens that battles, dungeons and rewards open, whoever they belong to, and ways to a few others.
// Questions, help and results stand in SharedScreens.h.
namespace layer::CommonUI {

bool isScreenSeen(std::string_view name);

void openLevelUp(int64_t level);
inline const Screen<int64_t> LevelUpShowPanel{.path = "ui/Common/LevelUpShowPanel", .chain = 3, .layer = 3};

// Covers the game while something loads.
inline const Screen<std::string> LoadingTextPanel{
    .path = "ui/LoadingPanel/LoadByTudiPanel", .chain = 2000, .layer = 1};
inline void showLoading(std::string text) { LoadingTextPanel.Open(std::move(text)); }
inline void closeLoading() { LoadingTextPanel.Close(); }

// Counts down to the next of the regular gains of experience.
struct ExpPeriod {
  double seconds = 0, gone = 0;  // the time between two gains, and how much of it has passed
  bool empties = false;          // the bar empties instead of filling
};
inline const Screen<ExpPeriod> ExpCountDownPanel{
    .path = "ui/GuildStation/ExpCountDown", .chain = 80, .later = true};
inline void closeExpCountDown() { ExpCountDownPanel.Close(); }

struct DungeonFailure {
  int64_t settleId = 0, dungeonId = 0, fightType = 0;
};
inline const Screen<DungeonFailure> DungeonFailurePanel{
    .path = "ui/FBPanel/FBFailBG", .chain = Chains::dungeonResultScreens, .later = true};
void showFailure(const DungeonFailure& failure);  // does nothing in the main city

// Cards to turn over for a reward, above a row of buttons.
struct CardButton {
  std::string name;
  Callback<> press = {};
  bool closes = false;  // a press also closes the screen
};
struct RewardCards {
  std::string effectPath = {};
  List<int64_t> cardIds = {};
  List<CardButton> buttons = {};
  bool showsBackground = false;
};
inline const Screen<RewardCards> RewardCardsPanel{
    .path = "ui/Common/WinSelectRewardPanel", .chain = Chains::dungeonResultScreens, .layer = 1};

struct Rules {
  std::string text = {};
  enum Kind { activity, guild = 2 } kind = activity;
};
inline const Screen<Rules> RulesPanel{
    .path = "ui/PKPanel/PKRulePanel", .chain = Chains::rulesScreens, .layer = 1};

// Attributes with what they are worth in battle.
struct AttributesShown {
  List<PropertyList::Property> attributes = {};
  std::string title = {}, noneText = {};
};
inline const Screen<AttributesShown> CommonAttributePanel{
    .path = "ui/Common/CommonAttributePanel", .chain = 500, .layer = 2, .later = true};
struct RecordsShown {
  std::string title = {};
  List<std::string> lines = {};
};
inline const Screen<RecordsShown> CommonRecordPanel{
    .path = "ui/Common/CommonRecordPanel", .chain = 215, .layer = 2, .later = true};

inline const Screen<> StageRewardPanel{.path = "ui/YanmoPanel/StageAwardPanel", .chain = 79, .later = true};
inline void openStageRewards() { StageRewardPanel.Open(); }

struct FlyingItems {
  List<ItemCellData> items = {};
  Callback<> callback = {};
  Node target = {};  // where they fly to; empty: to the bag
};
inline const Screen<FlyingItems> FlyingItemsPanel{
    .path = "ui/Common/CommonGetGoodsPanel", .chain = 10, .layer = 3, .later = true};

// Tells the player that something that grows has a new place for a skill.
inline const Screen<WhatGrows> SkillPlaceOpenedPanel{
    .path = "ui/Common/CommonSkillDeblockingPanel", .chain = 300, .layer = 3, .later = true};

// A card that lets something grow at once.
struct GrowthCard {
  ItemCellData card = {};
  Callback<> leave = {}, back = {};  // around the way to the screen of what grows
};
inline const Screen<GrowthCard> GrowthCardPanel{
    .path = "ui/Common/PWMH_ShootUpCard_Notice", .chain = 140, .layer = 2, .later = true};

struct RewardRule {
  std::string text;
  Callback<> press = {};
};
struct RewardsShown {
  std::string title = {};
  List<ItemCellData> items = {};
  Callback<> leave = {}, back = {};
  std::optional<RewardRule> rule = {};
};
inline const Screen<RewardsShown> CommonRewardShowPanel{
    .path = "ui/Common/CommonRewardShowPanel", .chain = 215, .layer = 2, .later = true};

// Does nothing while the player proposes to somebody, or already talks to an NPC.
void openNpcDialogue(int64_t npcId, std::string text, List<NpcDialogueButton> buttons = {});

void showBattleTip(std::string_view text, double time);  // over the battle, for three times `time` seconds

void uncoverBattle();  // closes the screens that cover a battle
void openGuild(Callback<> back = {});
void returnToCity();
void openWayIn(int64_t id);  // opens the screen from which the player had entered the map that they have left

// Adds the button that folds the information of a battle away.
void addFoldButton(Node buttonParent, Node information);

// What stands at the left of a battle: lines with a label and a value or a countdown.
struct BattleStatusLine {
  std::string tag, labelText, value = {};  // the tag names the line for later changes
  std::string valueColor = {};             // "00FF00"
  std::optional<double> secondsLeft = {};  // if set, the line counts down, in the format that `value` gives
  Callback<> timeUp = {};
  int64_t group = 1;  // 1 to 3
  bool isVisible = true;
};
struct BattleStatus {
  struct Toggle {
    std::string text;
    Callback<bool> turned = {};
  };
  Node parent = {};  // on the battle's screen; empty: it stands by itself
  Toggle first = {}, second = {};
  std::string rankTitle = {};
  List<std::string> ranks = {};
  List<BattleStatusLine> lines = {};
};
inline const Screen<BattleStatus> BattleStatusPanel{
    .path = "ui/GameBattle/BattleLeftPanel", .chain = Chains::aboveMainMenu};
struct BattleStatusView {
  virtual void refreshValue(std::string_view tag, std::string value, std::optional<bool> shows) = 0;
  virtual void refreshLine(const BattleStatusLine& line) = 0;
  virtual void refreshRankList(const List<std::string>& ranks) = 0;

 protected:
  ~BattleStatusView() = default;
};
inline ViewSlot<BattleStatusView> battleStatus;
inline void refreshBattleValue(std::string_view tag, std::string value, std::optional<bool> shows = {}) {
  battleStatus.tell(&BattleStatusView::refreshValue, tag, std::move(value), shows);
}

}  // namespace layer::CommonUI
