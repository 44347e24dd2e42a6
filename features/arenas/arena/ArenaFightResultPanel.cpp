/*
 * Shows how a challenge ended and, after that, the reward for a new best rank. ResultPanel keeps
 * the result from Show() and closes after eight seconds or by its button; both ways run through
 * leave(), which hands the result to goOnAfterResult(). That opens RankPanel if the result holds
 * coins for the rank, and leads players on the arena's map back to the ladder.
 */
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/arenas/arena/ArenaManagerPrivate.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/models/FightersPage.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/rankText.h"

namespace layer {

using namespace ArenaManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

constexpr ServerValue winsInARow{valueOfPlayer, 153};

// Lower numbers are better, so the new rank is taken from the old one: 120 to 100 makes 20.
int64_t ranksClimbed(const ChallengeResult& ended) {
  return ended.before ? ended.before - ended.rank : ended.rank;
}

// One cell for each currency. If it is listed again, the later amount replaces the earlier one, or with
// `adds` is added.
List<ItemCellData> cells(const List<msg::GotCoin>& coins, bool adds) {
  List<ItemCellData> all;
  for (const auto& coin : coins) {
    constexpr int64_t firstItem = 99;
    // Types below 99 become the item 1000 higher: 3 gives 1003, while 99 stays 99. Merging
    // compares these item ids: 50 and then 20 of one item make 70 with `adds`, otherwise 20.
    const int64_t item = coin.m_type < firstItem ? coin.m_type + 1000 : coin.m_type;
    auto same = lookUp(all, item, &ItemCellData::m_itemId);
    if (!same) all.push_back({.m_itemId = item, .m_itemNum = coin.m_amount});
    else same->m_itemNum = adds ? same->m_itemNum + coin.m_amount : coin.m_amount;
  }
  return all;
}

class ResultPanel final : public PanelScript {
  Controls controls() override {
    auto won = [this] { return ended_.won; };
    return {
        {"Title", says([this] { return phrase(ended_.won ? "胜利" : "失败"); })},
        {"Exp", showsWhile([this] { return ended_.exp > 0; }),
         says([this] { return GetNumberString(ended_.exp); })},
        {"Streak", says([this] {
           // The streak isn't part of the result: it is read from the server value when the text
           // is made. A lost fight gets an empty text.
           const int64_t wins = winsInARow();
           return ended_.won ? phrase("Arena_NewDesc14", wins) : "";
         })},
        {"Rise", showsWhile(won), says([this] { return ranksClimbed(ended_); })},
        {"Rank", label("RankList_Desc32")},
        {"Rank/Num", says([this] { return rankText(ended_.rank); })},
        {"Power", says([] { return GetNumberString(PlayerInfo::me().battleValue); })},
        {"RivalPower", showsWhile([this] { return ended_.rival.has_value(); }),
         says([this] { return GetNumberString(ended_.rival->m_player.m_battle_value); })},
        {"Rewards", label("Arena_NewDesc15")},
        {"Rewards/Items", itemCells([this] { return cells(ended_.coins, false); })},
        {"Btn_Quit", quits(&ResultPanel::leave)},
        {"Time", countsDown(
                     "Task_optimization15", [this] { return closes_ - timer::time(); }, Node::Timer::seconds,
                     &ResultPanel::leave)},
    };
  }
  void enable() override { keep(covering(scene(), fromChain, keptScreens)); }

  // The player's own side comes first. Without a known rival the second stays empty; otherwise
  // exactly one of the two has lost.
  std::array<FightersPage::Side, 2> sides() const {
    FightersPage::Side own{
        .look = Pattern{.kind = Pattern::localPlayer}, .name = PlayerInfo::me().name, .lost = !ended_.won};
    if (!ended_.rival) return {own, {}};
    const auto [name, look] = appearanceOf(*ended_.rival);
    return {own, {.look = look, .name = name, .lost = ended_.won}};
  }
  void leave() {
    // Copied before Close(), so that what follows doesn't depend on a field of the closed panel.
    const ChallengeResult ended = ended_;
    Close();
    goOnAfterResult(ended);
  }

  ChallengeResult ended_;
  double closes_ = 0;
  FightersPage fighters_{*this, "Fighters", [this] { return sides(); }};

 public:
  void Show(const ChallengeResult& ended) {
    constexpr double shows = 8;
    ended_ = ended;
    // A result shown at 1000 closes at 1008; the countdown gets the difference to the present
    // time.
    closes_ = timer::time() + shows;
    SFXManager::Play2DSound(ended.won ? "*juqingbenshengli" : "*juqingbenshibai");
  }
};

// Opens after the result if the player has never had such a high rank.
class RankPanel final : public PanelScript {
  // There is no countdown here; a press on the background closes the panel. The coins are added
  // up, so two entries for one currency make one cell with their sum.
  Controls controls() override {
    return {
        {"BG", press(&RankPanel::Close)},
        {"Before", label("Arena_NewDesc25")},
        {"Before/Num", says([this] { return rankText(ended_.before); })},
        {"Now", label("Arena_NewDesc26")},
        {"Now/Num", says([this] { return ended_.rank; })},
        {"Rise", label("Arena_NewDesc27")},
        {"Rise/Num", says([this] { return ranksClimbed(ended_); })},
        {"Rank", says([this] { return ended_.rank; })},
        {"Rewards", label("Arena_NewDesc28")},
        {"Rewards/Items", itemCells([this] { return cells(ended_.forRank, true); })},
    };
  }

  ChallengeResult ended_;

 public:
  void Show(const ChallengeResult& ended) { ended_ = ended; }
};

}  // namespace

SCREEN(ArenaFightResultPanel, ResultPanel)
SCREEN(ArenaBestRankPanel, RankPanel)

}  // namespace layer
