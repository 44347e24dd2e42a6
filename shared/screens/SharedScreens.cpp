/*
 * Functions that open the shared screens for help, reward previews and the start and end of
 * battles. They mostly fill in defaults or convert their input, then hand it to the screen's card.
 */
#include "shared/screens/SharedScreens.h"

#include "host/Screens.h"
#include "host/Texts.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/dungeons/showsAgain.h"

namespace layer::CommonNotice {

void showHelp(std::string_view textKey) {
  std::string text = ConfigTexts::textOfKey(textKey);
  // A key without a text shows a phrase that names the key, so the panel doesn't open empty.
  showHelpText(text.empty() ? ScriptCallHost::phrase("读取文字表规则说明：{0}", textKey) : text);
}
void showHelpText(std::string text, std::string title) {
  HelpPanel.Open({title.empty() ? ScriptCallHost::phrase("PATTERN_TASK_TEXT4") : title, text});
}
void showRedHelp(std::string text, std::string title) { showHelpText(text, title); }
void showChances(std::string text) { showHelpText(text, ScriptCallHost::phrase("概率公示")); }

void openRewardPreview(const Value& items) {
  // Ready cells pass through unchanged. Otherwise each entry is a list of at least an item and its
  // count: [[5, 20]] becomes one cell with 20 of item 5.
  if (items.is<List<ItemCellData>>()) return RewardPreviewPanel.Open(items.as<List<ItemCellData>>());
  List<ItemCellData> cells;
  for (const Value& item : items.list())
    cells.push_back({.m_itemId = item.list()[0].whole(), .m_itemNum = item.list()[1].whole()});
  RewardPreviewPanel.Open(cells);
}

void openBattleStart(int64_t dungeonId, int64_t chain, int64_t layer) {
  BattleStartPanel.onChain(chain).onLayer(layer).Open({.dungeonId = dungeonId});
}

namespace {
// While this screen is open, battle results are neither opened nor closed by the functions below.
bool assistantPlays() { return ScriptCallHost::UIIsOpenByName("AiFridayLogicCBash"); }
}  // namespace

void openDemonSquareResult(const DemonSquareResult& settle) { DemonSquareResultPanel.Open(settle); }
void closeBattleResult() {
  if (assistantPlays()) return;
  showsAgain({});
  BattleResultPanel.Close();
}
void openBattleResult(const BattleResult& settle) {
  if (assistantPlays()) return;
  // Each result may name its own chain, so the previous one is closed before the card opens on the
  // new chain.
  BattleResultPanel.Close();
  BattleResultPanel.onChain(settle.chain).Open(settle);
}

}  // namespace layer::CommonNotice
