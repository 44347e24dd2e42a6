#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"
#include "manager/PropertyList.h"
#include "ui/Common/CommonNotice.h"

// Screens that many features open.
namespace CommonNotice {

// A long text to read: the rules of a feature by the key of their text, or any text.
inline const Screen<std::string, std::string> HelpPanel{"HelpPanel", "ui/Common/HelpPanel", 1400, 2};
void ShowHelp(std::string_view textKey);
void ShowHelpByContent(std::string text, std::string title = {});
void ShowRedHelpPanel(std::string text, std::string title = {});
void ShowProbabilityByContent(std::string text);

struct NumberAsked {
  Node anchor = {};  // the pad stands beside it
  Callback<int64_t> changed = {};
  Callback<int64_t> submitted = {};
  int64_t number = 0;
  int64_t max = 3999999999;
};
inline const Screen<NumberAsked> NumberPad{"NumberPad", "ui/Common/NumberPad", 1999, 3, Opening::later};
inline void ShowNumberPad(Node anchor, Callback<int64_t> changed, Callback<int64_t> submitted = {},
                          int64_t number = 0, int64_t max = NumberAsked().max) {
  NumberPad.Open({anchor, changed, submitted, number, max});
}

// In the cards below, leave closes the caller's screen before the player is sent elsewhere, and back opens
// it again. Features call a card like a function.
using Leave = Callback<>;
using Back = Callback<>;

// The items, then the button and the title.
inline const Screen<List<ItemCellData>, std::string, Callback<>, std::string> ShowItemPanel{
    "ShowItemPanel", "ui/Common/ShowItemPanel", 2000, 2, Opening::later};
inline const Screen<List<ItemCellData>> OpenRewardPreviewPanel{"RewardPreviewPanel",
                                                               "ui/WelfarePanel/RewardPreviewPanel", 2000, 1};

struct BatchUse {
  int64_t id = 0;                        // of the item in the bag
  Callback<int64_t, int64_t> sure = {};  // that id and how many
  int64_t batchKind = 0;
  Callback<> callback = {};
  Leave leave = {};
  Back back = {};
  bool useMax = false, noNewMark = false;
};
inline const Screen<BatchUse> OpenBatchUse{"BatchUseItemPanel", "ui/EliteCopyPanel/BatchUseItemPanel",
                                           UISceneChainDef::BatchUseItemChain, 2, Opening::later};

struct Sweep {
  int64_t dungeonId = 0, sweepCount = 0;
  Callback<> send = {}, check = {}, exit = {};
  int64_t vipExpBonusId = 0;
};
inline const Screen<Sweep> OpenSweepPanel{"ECSweepPanel", "ui/EliteCopyPanel/ECSweepPanel", 200, 2,
                                          Opening::later};

inline const Screen<Leave, Back> OpenQuickUseExpBuffPanel{
    "DemonSquareUseExpBuffPanel", "ui/DemonSquarePanel/DemonSquareUseExpBuffPanel",
    UISceneChainDef::BatchUseItemChain - 1, 2, Opening::later};
inline const Screen<Leave, Back> OpenQuickUseVitPanel{"QuickUseVitPanel", "ui/Common/QuickUseVitPanel",
                                                      UISceneChainDef::BatchUseItemChain - 1, 2,
                                                      Opening::later};
enum class QuickUse { offlineTime, expBuff };
inline const Screen<QuickUse> QuickUseExpBuffPanel{"QuickUseExpBuffPanel", "ui/Autohost/QuickUseExpBuffPanel",
                                                   2000, 1, Opening::later};
inline void OpenQuickUseOffTimeBuffPanel() { QuickUseExpBuffPanel(QuickUse::offlineTime); }
inline void OpenQuickUseOffTimeBuffPanel1() { QuickUseExpBuffPanel(QuickUse::expBuff); }

inline const Screen<> ShowExpEfficiencyPanel{"ExpEfficiencyPanel", "ui/DemonSquarePanel/ExpEfficiencyPanel",
                                             UISceneChainDef::BattleInfoChain - 50, 0, Opening::later};
inline const Screen<PropertyList> OpenAttrChangeTweenPanel{"AttrChangeTweenPanel",
                                                           "ui/Common/AttrChangeTweenPanel", 1799, 1};

struct BattleStart {
  int64_t dungeonId = 0;
  std::string startText = {}, endText = {};
  int64_t stars = 0, mapAi = 0;
};
inline const Screen<BattleStart> BattleStarNoticeAnim{
    "BattleStarNoticeAnim", "ui/GameBattle/BattleStarNoticeAnim", UISceneChainDef::MainBottomChain};
void BattleStarNoticeAnimById(int64_t dungeonId, int64_t chain = UISceneChainDef::BattleInfoChain,
                              int64_t layer = 0);

// How a dungeon ended.
struct SettleShowInfo {
  bool m_hideScene = false;  // the screens of the battle go first
};
void ShowAllStrSettlePanel(const SettleShowInfo& settle);
struct BattleSettle {
  bool m_hideScene = false;
  int64_t m_chain = UISceneChainDef::CopySettleChain;
};
void ShowBattleSettlePanel(const BattleSettle& settle);
void CloseBattleSettlePanel();

inline const Screen<int64_t> showActivityRegistIDCardPanel{
    // the item's id in the bag
    "ChachePlayerIDCardPanel", "ui/ChachePlayerIDCardPanel/ChachePlayerIDCardPanel", 100};

struct RotaryBuy {
  int64_t itemId = 0, count = 0, currencyType = 0, unitPrice = 0;
  Callback<bool> callback = {};  // whether to ask no more
  Leave leave = {};
  Back back = {};
};
inline const Screen<RotaryBuy> ShowRotaryFastBuyAndUse{
    "RotaryBuyAndUsePanel", "ui/RotaryPanel/RotaryBuyAndUsePanel", 100, 2, Opening::later};
inline const Screen<Callback<>, int64_t> OpenGM{"GetItemPanel", "ui/DebugTools/GetItemPanel", 2000};

// Questions like those of Confirm, each on a screen of its own.
using Question = Screen<ConfirmShowInfo>;
inline const Question ShowConfirmWithTitle{"ConfirmWithTitle", "ui/Common/ConfirmWithTitle", 2000, 3};
inline const Question ShowConfirmWithItem{"ConfirmWithItem", "ui/Common/ConfirmWithItem", 1000, 2};
inline const Question ShowArtiConfirmWithTitle{"ArtiConfirmWithTitle", "ui/Common/ArtiConfirmWithTitle", 2000,
                                               3};
inline const Question ShowGoldConfirmWithTitle{"GoldConfirmWithTitle", "ui/Common/GoldConfirmWithTitle", 1500,
                                               3};
inline const Question ShowGoldConfirmWithTitle_New{"GoldConfirmWithTitle_New",
                                                   "ui/Common/GoldConfirmWithTitle_New", 1500, 3};

}  // namespace CommonNotice
