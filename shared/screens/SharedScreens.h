#pragma once
#include <map>

#include "config/Chains.h"
#include "core/Function.h"
#include "core/Value.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/gains/Gains.h"
#include "shared/notices/CommonNotice.h"

// Screens that many features open.
namespace layer::CommonNotice {

// A long text to read: the rules of a feature by the key of their text, or any text.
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

// In the cards below, leave closes the caller's screen before the player is sent elsewhere, and back opens
// it again. Features call a card like a function.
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

// What can be claimed, or will be: without a claim the button tells the text again.
struct RewardClaim {  // as it is by now
  std::string title = {}, text = {}, buttonText = {};
  List<ItemCellData> items = {};
  Callback<> claim = {};
};
inline const Screen<Function<RewardClaim()>> RewardClaimPanel{
    .path = "ui/Common/RewardGainOrPreview", .chain = 211, .layer = 2, .later = true};
inline const Screen<List<ItemCellData>> RewardPreviewPanel{
    .path = "ui/WelfarePanel/RewardPreviewPanel", .chain = 2000, .layer = 1};
void openRewardPreview(const Value& items);  // by name: cells, or pairs of an item and its count

struct BatchUse {
  int64_t id = 0;                        // of the item in the bag
  Callback<int64_t, int64_t> sure = {};  // that id and how many
  Callback<> callback = {};
  Leave leave = {};
  Back back = {};
  bool useMax = false;
};
inline const Screen<BatchUse> BatchUseItemPanel{
    .path = "ui/EliteCopyPanel/BatchUseItemPanel",
    .chain = Chains::itemUseScreens,
    .layer = 2,
    .later = true};

// Runs of a dungeon, swept one after the other.
struct Sweep {
  int64_t dungeonId = 0, sweepCount = 0;              // the most runs
  Function<bool(After)> send = {};                    // asks for one; false: it was held back
  Function<Subscription(Callback<Gains>)> hear = {};  // tells what each gave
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
  std::string startText = {}, endText = {};
  int64_t stars = 0, mapAi = 0;
};
inline const Screen<BattleStart> BattleStartPanel{
    .path = "ui/GameBattle/BattleStarNoticeAnim", .chain = Chains::behindMainMenu};
void openBattleStart(int64_t dungeonId, int64_t chain = Chains::battleInfoScreens, int64_t layer = 0);

// How a dungeon ended, told in three lines: with labels of the demon square, or any.
struct DemonSquareResult {
  bool isWon = false;
  std::optional<int64_t> stars = {};
  bool usualLabels = false;
  std::string firstLabel = {}, firstValue = {}, secondLabel = {}, secondValue = {}, thirdLabel = {},
              thirdValue = {};
  int64_t itemId = 0;  // its icon stands in the second and third line
  // Of the demon square.
  double expFactor = 1;
  std::string intimacyText = {}, description = {};
  bool isRecord = false;  // more than ever

  bool closesByItself = true;
  bool waits = false;     // until the player presses: they weren't let out, or were asked something
  Callback<> close = {};  // closes it; else the player leaves the map
  Callback<> again = {}, goOn = {};  // again, and the next one
  bool hidesBattleScreens = false;   // the screens of the battle go first
};
inline const Screen<DemonSquareResult> DemonSquareResultPanel{
    .path = "ui/DemonSquarePanel/DemonSquareSettlePanel", .chain = Chains::dungeonEndScreens, .later = true};
void openDemonSquareResult(const DemonSquareResult& settle);

// The same with stars and all that was gained.
struct BattleResult {
  bool isWon = false;
  int64_t starCount = -1;  // -1 shows none
  bool showsThreeStarReward = false, showsFirstTime = false;
  Gains gains = {};
  std::string text = {}, intimacyText = {};
  int64_t dungeonId = 0;

  bool closesByItself = true;
  bool waits = false;                           // as above
  int64_t closesAfter = 0;                      // seconds; 0: as the setup says
  std::optional<std::string> closingText = {};  // empty: it counts in silence
  Callback<> closedByItself = {};
  Callback<> leave = {};  // leaves
  std::string secondButtonText = {}, thirdButtonText = {};
  Callback<> pressSecond = {}, pressThird = {};
  bool hidesBattleScreens = false;
  int64_t chain = Chains::dungeonEndScreens;
};
inline const Screen<BattleResult> BattleResultPanel{.path = "ui/GameBattle/ChallengeNormalSettlePanel"};
void openBattleResult(const BattleResult& settle);
void closeBattleResult();

// Takes the item's id in the bag.
inline const Screen<int64_t> ContactNumbersPanel{
    .path = "ui/ChachePlayerIDCardPanel/ChachePlayerIDCardPanel", .chain = Chains::contactNumberScreens};

struct BuyAndUse {
  int64_t itemId = 0, count = 0, currencyType = 0, unitPrice = 0;
  Callback<bool> callback = {};  // whether to ask no more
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

// Questions like those of Confirm, each on a screen of its own.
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
