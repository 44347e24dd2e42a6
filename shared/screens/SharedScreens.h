#pragma once
#include <map>

#include "config/Chains.h"
#include "core/Function.h"
#include "core/Value.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/gains/Gains.h"
#include "shared/notices/CommonNotice.h"

// Questions, help texts, potions, and how a battle or a dungeon ended: screens that any feature opens. Others
// stand in CommonUI/Screens.h.
namespace layer::CommonNotice {

// A long text to read, mostly the rules of a feature.
struct HelpText {
  std::string title = {}, text = {};
};
inline const Screen<HelpText> HelpPanel{.path = "ui/Common/HelpPanel", .chain = 1400, .layer = 2};
void showHelp(std::string_view textKey);
void showHelpText(std::string text, std::string title = {});
void showRedHelp(std::string text, std::string title = {});
void showChances(std::string text);

struct NumberAsked {
  Node anchor = {};  // the pad stands beside it
  Callback<int64_t> changed = {};
  Callback<int64_t> submitted = {};
  int64_t number = 0;
  int64_t max = 3999999999;
};
inline const Screen<NumberAsked> NumberPadPanel{
    .path = "ui/Common/NumberPad", .chain = 1999, .layer = 3, .later = true};
inline void openNumberPad(
    Node anchor, Callback<int64_t> changed, Callback<int64_t> submitted = {}, int64_t number = 0,
    int64_t max = NumberAsked().max) {
  NumberPadPanel.Open({anchor, changed, submitted, number, max});
}

// `leave` closes the caller's screen before the player is sent elsewhere, and `back` opens it again.
using Leave = Callback<>;
using Back = Callback<>;

struct ItemsShown {
  List<ItemCellData> items = {};
  std::string buttonText = {};
  Callback<> press = {};
  std::string title = {};
};
inline const Screen<ItemsShown> ShowItemPanel{
    .path = "ui/Common/ShowItemPanel", .chain = 2000, .layer = 2, .later = true};

// Rewards that the player can claim now or later. As long as `claim` is empty, the button is grey, and a
// press on it only tells the player `text`. The screen asks for all this whenever it is drawn.
struct RewardClaim {
  std::string title = {}, text = {}, buttonText = {};
  List<ItemCellData> items = {};
  Callback<> claim = {};
};
inline const Screen<Function<RewardClaim()>> RewardClaimPanel{
    .path = "ui/Common/RewardGainOrPreview", .chain = 211, .layer = 2, .later = true};
inline const Screen<List<ItemCellData>> RewardPreviewPanel{
    .path = "ui/WelfarePanel/RewardPreviewPanel", .chain = 2000, .layer = 1};
void openRewardPreview(const Value& items);  // called by name, with cells or pairs of an item and its count

// Asks how many of a stack to use.
struct BatchUse {
  int64_t id = 0;                        // of the stack in the bag
  Callback<int64_t, int64_t> sure = {};  // is handed that id and how many; empty: the bag uses them
  Callback<> callback = {};              // runs after either
  Leave leave = {};
  Back back = {};
  bool useMax = false;  // all of the stack are chosen at first, not one
};
inline const Screen<BatchUse> BatchUseItemPanel{
    .path = "ui/EliteCopyPanel/BatchUseItemPanel",
    .chain = Chains::itemUseScreens,
    .layer = 2,
    .later = true};

// Sweeps a dungeon several times, one run after the other.
struct Sweep {
  int64_t dungeonId = 0, sweepCount = 0;              // sweepCount: how many runs at most
  Function<bool(After)> send = {};                    // requests one run; false: it didn't go out
  Function<Subscription(Callback<Gains>)> hear = {};  // runs the callback with what each run gave
};
inline const Screen<Sweep> SweepRunsPanel{
    .path = "ui/EliteCopyPanel/ECSweepPanel", .chain = 200, .layer = 2, .later = true};

inline const Screen<WayBack> DemonSquareUseExpBuffPanel{
    .path = "ui/DemonSquarePanel/DemonSquareUseExpBuffPanel",
    .chain = Chains::itemUseScreens - 1,
    .layer = 2,
    .later = true};
inline const Screen<WayBack> QuickUseStaminaPanel{
    .path = "ui/Common/QuickUseVitPanel", .chain = Chains::itemUseScreens - 1, .layer = 2, .later = true};
enum class QuickUse { offlineTime, expBuff };
inline const Screen<QuickUse> QuickUseExpBuffPanel{
    .path = "ui/Autohost/QuickUseExpBuffPanel", .chain = 2000, .layer = 1, .later = true};
inline void openOfflineTimeItems() { QuickUseExpBuffPanel.Open(QuickUse::offlineTime); }

inline const Screen<> ExpEfficiencyPanel{
    .path = "ui/DemonSquarePanel/ExpEfficiencyPanel", .chain = Chains::battleInfoScreens - 50, .later = true};
inline const Screen<PropertyList> AttributeGainsPanel{
    .path = "ui/Common/AttrChangeTweenPanel", .chain = 1799, .layer = 1};

struct BattleStart {
  int64_t dungeonId = 0;
  std::string startText = {};  // empty: the dungeon's name
  int64_t stars = 0;
};
inline const Screen<BattleStart> BattleStartPanel{
    .path = "ui/GameBattle/BattleStarNoticeAnim", .chain = Chains::behindMainMenu};
void openBattleStart(int64_t dungeonId, int64_t chain = Chains::battleInfoScreens, int64_t layer = 0);

// How a run of the demon square ended, in three lines with a label and a value each.
struct DemonSquareResult {
  bool isWon = false;
  std::optional<int64_t> stars = {};
  bool usualLabels = false;  // the lines have the labels of the demon square, not those below
  std::string firstLabel = {}, firstValue = {}, secondLabel = {}, secondValue = {}, thirdLabel = {},
              thirdValue = {};
  int64_t itemId = 0;  // its icon stands in the second and third line, if they have labels of their own
  // These show only with the usual labels:
  double expFactor = 1;
  std::string intimacyText = {}, description = {};
  bool isRecord = false;  // the player has never got more in a run

  bool closesByItself = true;
  bool waits = false;  // stays until the player presses: the way out was refused, or led to a question
  // Runs when the player closes the screen or the time is up. If it is empty, they leave the map.
  Callback<> close = {};
  Callback<> again = {}, goOn = {};  // two more buttons: the same run again, and the next one
  bool hidesBattleScreens = false;   // the battle's other screens hide meanwhile
};
inline const Screen<DemonSquareResult> DemonSquareResultPanel{
    .path = "ui/DemonSquarePanel/DemonSquareSettlePanel", .chain = Chains::dungeonEndScreens, .later = true};
void openDemonSquareResult(const DemonSquareResult& settle);

// How a battle, a dungeon or a sweep ended, with its stars and all that it gave.
struct BattleResult {
  bool isWon = false;
  int64_t starCount = -1;  // -1 shows none
  bool showsThreeStarReward = false, showsFirstTime = false;
  Gains gains = {};
  std::string text = {}, intimacyText = {};
  int64_t dungeonId = 0;  // 0: nobody was on a map for it, as in a sweep

  bool closesByItself = true;
  bool waits = false;                           // as in DemonSquareResult
  int64_t closesAfter = 0;                      // seconds; 0: as the setup says
  std::optional<std::string> closingText = {};  // with {0} for the seconds left; "": they don't show
  Callback<> closedByItself = {};               // in place of `leave`, when the time is up
  Callback<> leave = {};                        // the first button, and the back key
  std::string secondButtonText = {}, thirdButtonText = {};
  Callback<> pressSecond = {}, pressThird = {};
  bool hidesBattleScreens = false;
  int64_t chain = Chains::dungeonEndScreens;
};
inline const Screen<BattleResult> BattleResultPanel{.path = "ui/GameBattle/ChallengeNormalSettlePanel"};
void openBattleResult(const BattleResult& settle);
void closeBattleResult();

// Is handed the id of the item in the bag.
inline const Screen<int64_t> ContactNumbersPanel{
    .path = "ui/ChachePlayerIDCardPanel/ChachePlayerIDCardPanel", .chain = Chains::contactNumberScreens};

// Offers to buy what the player lacks of an item, to be used at once.
struct BuyAndUse {
  int64_t itemId = 0, count = 0, currencyType = 0, unitPrice = 0;
  Callback<bool> callback = {};  // buys and uses it; true: the player wants no more of these questions
  Leave leave = {};
  Back back = {};
  message::QuestionMoment asked = {};
};
inline const Screen<BuyAndUse> BuyAndUsePanel{
    .path = "ui/RotaryPanel/RotaryBuyAndUsePanel", .chain = 100, .layer = 2, .later = true};
struct ItemWanted {
  Callback<> callback = {};
  int64_t itemId = 0;
};
inline const Screen<ItemWanted> TesterToolsPanel{.path = "ui/DebugTools/GetItemPanel", .chain = 2000};

// Questions like those of CommonNotice::confirm(), but each kind on a screen of its own.
using Question = Screen<ConfirmQuestion>;
inline const Question ConfirmWithTitlePanel{.path = "ui/Common/ConfirmWithTitle", .chain = 2000, .layer = 3};
inline const Question ConfirmWithItemPanel{.path = "ui/Common/ConfirmWithItem", .chain = 1000, .layer = 2};
struct CostQuestion {
  ConfirmQuestion question = {};
  bool artifactExtra = false;
  std::map<int64_t, int64_t> cost = {};  // by item or currency type
  Callback<> opened = {}, closed = {};
};
inline const Screen<CostQuestion> ArtifactConfirmPanel{
    .path = "ui/Common/ArtiConfirmWithTitle", .chain = 2000, .layer = 3};
inline const Screen<CostQuestion> CostConfirmPanel{
    .path = "ui/Common/GoldConfirmWithTitle", .chain = 1500, .layer = 3};

}  // namespace layer::CommonNotice
