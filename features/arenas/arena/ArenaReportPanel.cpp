/*
 * Draws two screens of the ladder: the list of past fights and the table of daily rewards. Both
 * read what the manager already holds, through records(), info(), settlement() and
 * rewardedRanks(), and send nothing themselves. Each fight passes through reportLineOf(), which
 * turns its type into an outcome, a phrase and a signed rank, and draw() picks the arrow and the
 * number from these. On the other screen dailyReward() serves both the player's own last rank and
 * the bands.
 */
#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/arenas/arena/ArenaManagerPrivate.h"
#include "features/arenas/rewardedItem.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RewardBands.h"
#include "shared/screens/rankText.h"

namespace layer {

using namespace ArenaManager;
using ScriptCallHost::phrase;

namespace {

// The player's past fights, and what they did to their rank, the latest first.
class ReportPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ReportPanel::Close)},
        {"Record", hidden()},
        {"List", copies("Record", records, &ReportPanel::draw)},
    };
  }

  struct ReportLine {
    bool won = false;
    std::string_view key = {};
    int64_t newRank = 0;
    bool hasNumber = false;
  };
  // The sign of newRank later decides the arrow in draw(): up above 0, down below it, none at 0.
  // Type 1 takes the absolute value, so -12 and 12 both show 12 with an upward arrow. Where
  // hasNumber is left out it stays false and the number is blank.
  static ReportLine reportLineOf(const msg::ArenaRecord& record) {
    const int64_t newRank = record.m_newRank;
    switch (record.m_type) {
      // The player attacked,
      case 1: return {true, "Arena_NewDesc3", std::abs(newRank), true};  // and took the rival's rank
      case 2: return {false, "Arena_NewDesc5", newRank};
      case 3:
      case 4: return {true, "Arena_NewDesc4", newRank};
      // or was attacked.
      case 5: return {false, "Arena_NewDesc6", newRank, true};  // and lost their rank
      case 6:
      case 8:
      case 9: return {false, "Arena_NewDesc7", newRank};
      case 7: return {true, "Arena_NewDesc8", newRank};
    }
    // A type not listed above is judged by its sign alone: 8 counts as won, 0 and -8 as lost.
    return {newRank > 0, newRank > 0 ? "Arena_NewDesc3" : "Arena_NewDesc6", newRank, true};
  }
  void draw(Node row, const msg::ArenaRecord& record) const {
    // These names bind by position, so they must follow the order of the fields in ReportLine.
    const auto [won, key, newRank, hasNumber] = reportLineOf(record);
    row.child("Text").setText(phrase(key, Markup::safe(record.m_playerName)));
    row.child("Age").setText(age(timer::time() - double(record.m_time)));
    row.child("Result").setSprite(won ? "Atlas20/20_oth_win" : "Atlas20/20_oth_fail");
    row.child("Arrow").setActive(newRank != 0);
    row.child("Arrow").setSprite(newRank > 0 ? "Atlas20/20_oth_ShangLv01" : "Atlas20/20_oth_XiaHong01");
    row.child("Num").setText(hasNumber ? str(newRank) : "");
  }
  // Units are rounded up, and the rounded minutes choose the unit. So 61 seconds give 2 minutes,
  // 3541 seconds round to 60 minutes and give 1 hour, and 3601 seconds give 2 hours. A time at or
  // after the present counts as just now.
  static std::string age(double seconds) {
    constexpr double minute = 60, hour = 60 * minute, day = 24 * hour;
    const int64_t minutes = math::ceil(seconds / minute);
    if (minutes <= 0) return phrase("刚刚");
    if (minutes < 60) return phrase("{0}分钟前", minutes);
    if (minutes < 24 * 60) return phrase("{0}小时前", math::ceil(seconds / hour));
    return phrase("{0}天前", math::ceil(seconds / day));
  }
};

// What each rank is rewarded every day, and the reward for the player's last rank.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    auto last = [] { return info().orEmpty().m_lastRank; };
    return {
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Title", label("Arena_NewDesc29")},
        {"Rank", label("Arena_NewDesc31")},
        {"Rank/Num", says([=] { return rankText(last()); })},
        {"Rule", label("Arena_NewDesc32")},
        {"Time", says([] { return phrase("Arena_NewDesc33", timer::hoursMinutes(double(settlement()))); })},
        {"Tip", label("Arena_NewDesc35")},
        {"Rewards", label("Arena_NewDesc34")},
        {"Rewards/Items", itemCells([=] { return dailyReward(ArenaData.Get(key(1, last()))); })},
    };
  }

  // A rank that the table lacks becomes an empty row and so yields no cells.
  static List<ItemCellData> dailyReward(LookupResult<ArenaRow> rank) {
    List<ItemCellData> cells;
    for (const auto& [kind, reward, count] : rowsOf<3>(rank.orEmpty().DayAward))
      cells.push_back({.m_itemId = rewardedItem(reward), .m_itemNum = count});
    return cells;
  }
  static List<RewardBand> bands() {
    constexpr int64_t medals = 3;
    const auto rows = rewardedRanks();
    List<RewardBand> bands;
    // Each row holds only the first rank of its band, so a band ends one before the next row: rows
    // at 4 and 11 give 4 to 10. The last row has no successor and is worded as open-ended. The
    // first three rows, by their place in the list, get a picture instead of a range.
    for (int64_t i = 0; i < rows.size(); ++i) {
      RewardBand band{.rewards = dailyReward(rows[i])};
      if (i < medals) band.sprite = str("Atlas20/20_icon_PaiMing", i + 1);
      else if (i + 1 < rows.size())
        band.range = phrase("Arena_NewDesc30", rows[i]->Rank, rows[i + 1]->Rank - 1);
      else band.range = phrase("{0}名及以后", rows[i]->Rank);
      bands.push_back(std::move(band));
    }
    return bands;
  }
  RewardBands bands_{*this, "Bands", bands};
};

}  // namespace

SCREEN(ArenaReportPanel, ReportPanel)
SCREEN(ArenaRewardPanel, RewardPanel)

}  // namespace layer
