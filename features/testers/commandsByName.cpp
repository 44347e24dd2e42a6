/*
 * Registers tester commands under names, for calls that no button makes. They send lines to the
 * server, with fixed amounts or with amounts multiplied by the count chosen on the panel; the
 * switch for guides changes the client's own state instead. Runs of item ids are spelled out into
 * one command for each item.
 */
#include "core/Module.h"
#include "features/testers/TesterLine.h"
#include "features/testers/testers.h"
#include "shared/guides/GuideManager.h"

namespace layer {

// Commands without a button, which testers call by name.
namespace GetItemPanel {
namespace {

template <const char* command, int64_t amount>
void addAmount() {
  // No press is handed in here, so the count comes from the panel: with 2, addMoney sends 200000.
  TesterLine::command(command, amount * testers::chosenCount());
}
constexpr char money[] = "money", gold[] = "gold", addTreeExp[] = "addTreeExp";
constexpr auto addMoney = addAmount<money, 100'000>, addMuchMoney = addAmount<money, 10'000'000>,
               addGold = addAmount<gold, 100'000>, growMoneyTree = addAmount<addTreeExp, 100>;

// Sends the same amount whatever the count.
void growTreeToLast() { TesterLine::command(addTreeExp, 1619); }
void addSearchValue() { TesterLine::command("addSearchValue", 20'000); }
void god4() { TesterLine::command("god4"); }
void addArtifact(int64_t key) { TesterLine::command("arti", key); }
void setValue(int64_t key) { TesterLine::command("set", key, 100 * testers::chosenCount()); }
void addPlunder(int64_t key) { TesterLine::command("addPlunderInfo", key, 10); }

void switchHiding() { GuideManager::setHidden(!GuideManager::areHidden()); }

// Items whose ids follow each other.
struct Run {
  int64_t first = 0, last = 0;
};
// Both ends are included, so a run with equal ends is one item.
void getAll(std::initializer_list<Run> runs, int64_t amount) {
  for (const auto& [first, last] : runs)
    for (int64_t item = first; item <= last; ++item) TesterLine::command("getitem", item, amount);
}
void addFruitAndPeppers() { getAll({{1280100, 1280109}, {1280200, 1280209}, {1280302, 1280305}}, 10); }
void addHorns() { getAll({{1100087, 1100087}}, 1000); }
void addPancakes() { getAll({{1290100, 1290119}, {1210100, 1210119}}, 1); }
// These runs make 146 commands, for one piece of each item.
void addChatGifts() {
  getAll(
      {{1290100, 1290119},
       {1330000, 1330006},
       {1330100, 1330106},
       {1330200, 1330206},
       {1330300, 1330306},
       {1270207, 1270226},
       {1260121, 1260136},
       {1250124, 1250139},
       {1230900, 1230905},
       {1220100, 1220119},
       {1210100, 1210119}},
      1);
}

}  // namespace
}  // namespace GetItemPanel

// The strings are the names that callers use, so functions may be renamed but the strings may not;
// god4 goes by its own name.
MODULE(
    "ui/DebugTools/GetItemPanel", GetItemPanel, knownAs("Money", addMoney), knownAs("MoneyBig", addMuchMoney),
    knownAs("Gold", addGold), knownAs("GetAtr", addArtifact), knownAs("Set", setValue),
    knownAs("ld", addPlunder), knownAs("SearchValue", addSearchValue), god4,
    knownAs("AddMoneyTree", growMoneyTree), knownAs("AddMoneyTreeLast", growTreeToLast),
    knownAs("GuoZiLaJiao", addFruitAndPeppers), knownAs("GetHornItems", addHorns),
    knownAs("JianBingGuoZi", addPancakes), knownAs("ChatGift", addChatGifts),
    knownAs("ChangeHide", switchHiding))

}  // namespace layer
