/*
 * Shows how a raffle came out and which numbers the player holds, on two screens. The first gives
 * the winner, the prize, the counts and a short excerpt of the player's numbers; its Btn_All
 * closes it and then opens the second, which lists them in rows of five. Both read luckyRaffle and
 * luckyNumbers() through callbacks and keep no data of their own.
 */
#include "core/textAndNumbers.h"
#include "features/raffles/LuckyDrawManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace LuckyDrawManager;
using ScriptCallHost::phrase;

namespace {

// The number that has won the big prize, and the first three of the player's own numbers.
class Panel final : public PanelScript {
  Controls controls() override {
    // The controls outlive this call, so the lambdas that use this local copy it with [=] instead
    // of referring to it.
    auto times = [](int64_t count) { return str(count, phrase("YunGouText51")); };
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("YunGouText39")},
        {"PrizeText", label("YunGouText40")},
        {"Prize", showsWhile([] { return luckyRaffle.bigPrize().m_itemId != 0; }),
         itemCells([] { return List<ItemCellData>{luckyRaffle.bigPrize()}; })},
        {"PrizeName", says([] {
           const ItemCellData prize = luckyRaffle.bigPrize();
           return prize.m_itemId ? ItemDisplay::itemName(prize.m_itemId) : "";
         })},
        {"WinnerText", label("YunGouText41")},
        {"Winner", says([] {
           const auto& name = luckyRaffle.info().m_lucky_name;
           return name.empty() ? phrase("YunGouText42") : name;
         })},
        {"NumberText", label("YunGouText47")},
        {"Number", says([] {
           // 0 stands for no number drawn yet and shows a phrase in its place.
           const int64_t number = luckyRaffle.info().m_lucky_num;
           return number ? str(number) : phrase("YunGouText43");
         })},
        {"LeftText", label("YunGouText48")},
        {"Left",
         says([=] { return times(luckyRaffle.shop().m_server_limit - luckyRaffle.info().m_server_buy); })},
        {"DrawnText", label("YunGouText49")},
        {"Drawn", says([=] { return times(luckyRaffle.info().m_personal_buy); })},
        {"OwnText", label("YunGouText44")},
        {"Own", says(firstNumbers)},
        {"Btn_All", label("YunGouText46"), press([this] {
           Close();
           AllLuckyNumbersPanel.Open();
         })},
    };
  }
  static std::string firstNumbers() {
    constexpr int64_t most = 3;
    const auto& numbers = luckyNumbers();
    if (numbers.empty()) return phrase("YunGouText45");
    std::string first = str(numbers[0]);
    // Starts at 1 because the first number is already in the text, without a comma. The numbers
    // 11, 12, 13, 14 give "11,12,13...", while exactly three give no dots.
    for (int64_t i = 1; i < std::min(numbers.size(), most); ++i) first += str(",", numbers[i]);
    return numbers.size() > most ? first + "..." : first;
  }
};

class LuckyNumbersPanel final : public PanelScript {
  static constexpr int64_t inRow = 5;

  Controls controls() override {
    return {
        {"Btn_Quit", press(&LuckyNumbersPanel::Close)},
        {"Hint", label("AutoExport1564")},
        {"Title", label("YunGouText50")},
        {"List", rows([] { return math::howMany(luckyNumbers().size(), inRow); }, &LuckyNumbersPanel::draw)},
    };
  }
  static void draw(Node row, int64_t index) {
    std::string numbers;
    // The upper bound cuts the last row short: with 7 numbers, row 1 runs over 5 and 6 and stops,
    // where a full row would go on to 9.
    for (int64_t i = index * inRow; i < std::min((index + 1) * inRow, luckyNumbers().size()); ++i)
      numbers += str(luckyNumbers()[i], "   ");
    row.setText(numbers);
  }
};

}  // namespace

SCREEN(LuckyNumberPanel, Panel)
SCREEN(AllLuckyNumbersPanel, LuckyNumbersPanel)

}  // namespace layer
