#pragma once
#include <functional>
#include <optional>
#include <string>

#include "CommonClass/Screen.h"
#include "CommonClass/Seat.h"
#include "Config/UISceneChainDef.h"
#include "manager/GetIconSprite.h"
#include "manager/PropertyList.h"
#include "ui/Common/NpcDialoguePanel.h"

// Screens that many features open, and what screens do to each other. A card is called like a function.
namespace CommonUI {

// By name, for features that share a screen: shows the open one behind the others of its chain, or opens it.
UIScene ShowPanel(std::string_view name, int64_t chain, std::string_view modulePath = {}, int64_t layer = 0);
std::optional<bool> CommonUI_Panel(std::string_view name, bool shows);  // nothing when it isn't open
bool CommonUI_Flag(std::string_view name);                              // the player sees it

void ShowLevelUpPanel(int64_t level);
inline const Screen<int64_t> LevelUpShowPanel{"LevelUpShowPanel", "ui/Common/LevelUpShowPanel", 3, 3};

// Covers the game while something loads.
inline const Screen<std::string> LoadByTudiPanel{"LoadByTudiPanel", "ui/LoadingPanel/LoadByTudiPanel", 2000,
                                                 1};
inline void ShowTudiLoading(std::string text) { LoadByTudiPanel(std::move(text)); }
inline void CloseTudiLoading() { LoadByTudiPanel.Close(); }

// The time until the next of the regular gains of experience: their period in seconds, how much of it is
// over, and whether its bar empties instead of filling.
inline const Screen<double, double, bool> OpenExpCountDown{"ExpCountDown", "ui/GuildStation/ExpCountDown", 80,
                                                           0, Opening::later};
inline void CloseExpCountDown() { OpenExpCountDown.Close(); }

struct Failure {
  int64_t settleId = 0, dungeonId = 0, fightType = 0;
};
inline const Screen<Failure> FBFailBG{"FBFailBG", "ui/FBPanel/FBFailBG", UISceneChainDef::FBSceneChain, 0,
                                      Opening::later};
void FailBG(const Failure& failure);  // nothing in the main city

// Cards to turn over for a reward, then the buttons.
struct CardButton {
  std::string name;
  Callback<> func = {};
  bool quit = false;  // closes the screen
};
inline const Screen<std::string, List<int64_t>, List<CardButton>, bool> CreateWinSelectRewardPanel{
    "WinSelectRewardPanel", "ui/Common/WinSelectRewardPanel", UISceneChainDef::FBSceneChain, 1};

inline const Screen<std::string> CreateRulePanel{"PKRulePanel", "ui/PKPanel/PKRulePanel",
                                                 UISceneChainDef::PKOfficeUpChain, 1};

// Attributes with what they are worth in battle; then the title, and the text that shows when there are none.
inline const Screen<List<PropertyList::Property>, std::string, std::string> OpenCommonAttributePanel{
    "CommonAttributePanel", "ui/Common/CommonAttributePanel", 500, 2, Opening::later};
// A title and lines of text.
inline const Screen<std::string, List<std::string>> OpenCommonRecordPanel{
    "CommonRecordPanel", "ui/Common/CommonRecordPanel", 215, 2, Opening::later};

inline const Screen<> StageAwardPanel{"StageAwardPanel", "ui/YanmoPanel/StageAwardPanel", 79, 0,
                                      Opening::later};
inline void OpenStageAwardPanel() { StageAwardPanel(); }

// The items fly to the bag, or to that node.
inline const Screen<List<ItemCellData>, Callback<>, Node> OpenCommonGetGoodsPanel{
    "CommonGetGoodsPanel", "ui/Common/CommonGetGoodsPanel", 10, 3, Opening::later};

enum class Grown { pet = 1, wing, mount, holy, horcrux, godWeapon };
inline const Screen<Grown> OpenCommonSkillDeblockingPanel{
    "CommonSkillDeblockingPanel", "ui/Common/CommonSkillDeblockingPanel", 300, 3, Opening::later};

// A card that lets something grow at once.
enum class GrownByCard { pet = 1, wing, mount, holy, dragonGod };
inline const Screen<GrownByCard, ItemCellData, Callback<>, bool> Show_PWMH_ShootUpCard_Notice{
    "PWMH_ShootUpCard_Notice", "ui/Common/PWMH_ShootUpCard_Notice", 140, 2, Opening::later};

struct RewardRule {
  std::string descText;
  Callback<> Func = {};
};
inline const Screen<std::string, List<ItemCellData>, Callback<>, Callback<>, std::optional<RewardRule>>
    OpenCommonRewardShowPanel{"CommonRewardShowPanel", "ui/Common/CommonRewardShowPanel", 215, 2,
                              Opening::later};

// Unless the player is proposing, or already talks to somebody.
void openNpcDialogPanel(int64_t npcId, std::string text, List<NpcDialogueButton> buttons = {});
void openRedPackPanel();

void ShowSpecTipsPanel(std::string_view text, double time);  // over the battle

void CloseOtherUI();  // what covers a battle
void BackMainCity();
void OpenUI(int64_t id);  // the screen that led into the map which the player has left

// The button that folds the information of a battle away.
void BattInfoSwitch(Node buttonParent, Node information);

// Moves a node of a screen onto another layer, and back before its screen closes. Two can be away at a time.
UIScene SeparateLayer(Node node, int64_t chain = UISceneChainDef::UnDefine, int64_t layer = 0);
void MergeLayer(Node node, Node parent);

// What stands at the left of a battle: lines with a label and a value or a countdown.
struct BattleLeftLine {
  std::string m_tag, m_Des, m_Value = {};
  std::string m_ValueColor = {};      // "00FF00"
  std::optional<double> m_Time = {};  // seconds left; the value is then the format of the countdown
  Callback<> m_DownFunc = {};
  int64_t m_parentType = 1;  // the group, 1 to 3
  bool m_active = true;
};
struct BattleLeftInfo {
  struct Toggle {
    std::string text;
    Callback<bool> turned = {};
  };
  Toggle first = {}, second = {};
  std::string rankTitle = {};
  List<std::string> ranks = {};
  List<BattleLeftLine> lines = {};
};
inline const Screen<BattleLeftInfo> AddBattleLeftInfo{"BattleLeftPanel", "ui/GameBattle/BattleLeftPanel",
                                                      UISceneChainDef::UnDefine};
struct BattleLeftView {
  virtual void RefreshSimpDes(std::string_view tag, std::string value, std::optional<bool> shows) = 0;
  virtual void RefreshDesItem(const BattleLeftLine& line) = 0;
  virtual void RefreshRankList(const List<std::string>& ranks) = 0;

 protected:
  ~BattleLeftView() = default;
};
inline Seat<BattleLeftView> battleLeft;
inline void RefreshBattleLeftInfoValue(std::string_view tag, std::string value,
                                       std::optional<bool> shows = {}) {
  battleLeft.tell(&BattleLeftView::RefreshSimpDes, tag, std::move(value), shows);
}

}  // namespace CommonUI
