/*
 * Sells inspiration to the player themselves, on top of the two columns that InspireScreen draws.
 * A press there ends in buy(), which goes through payment before the request is sent, and news of
 * a purchase redraws the counts. The tick box keeps the wish for automatic buying on the device,
 * under a key of its own for each player and map.
 */
#include "host/BattleManager.h"
#include "host/GameSceneManager.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/group/InspireScreen.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"

namespace layer {

using namespace InspireManager;
using ScriptCallHost::phrase;

namespace {

class Panel final : public InspireScreen {
  Controls controls() override {
    Controls all = InspireScreen::controls();
    all.push_back(
        {"Tog_Auto", label("Zdgw_text2"), onWhile(buysByItself), toggles(&Panel::setAutoInspire),
         showsWhile([] { return !GameSceneManager::IsDemonSquareGuid(); })});
    return all;
  }
  void enable() override { redrawsOn(DungeonWays::inspireBought, DungeonWays::inspired); }

  // Columns count from 1, the array from 0. Without a record of the player nothing counts as
  // bought, so the whole allowance shows as left.
  int64_t bought(int64_t column) const override {
    auto mine = BattleManager::inspired(PlayerInfo::me().id);
    return mine ? mine->bought.at(static_cast<size_t>(column - 1)) : 0;
  }
  // mergedRuns() gives 0 for a run that isn't merged. It counts as 1 here, since the price is
  // multiplied by it.
  int64_t runs() const override { return std::max<int64_t>(mergedRuns(), 1); }
  std::string merged() const override {
    const int64_t count = mergedRuns();
    return count > 0 ? phrase("DemonSquare_Desc53", count) : "";
  }
  void buy(int64_t column) override {
    // The number of runs is fixed at the press. mayBuy() is asked only where the request is sent,
    // because a true answer starts its 2 s wait.
    auto send = [column, runs = runs()] {
      if (mayBuy(column)) buyInspire(column, runs);
    };
    pay(price(column), tooPoor, send,
        {[] { InspireManager::InspirePanel.Close(); }, DungeonWays::openInspire});
  }

  // Whether all is bought by itself, which begins the next time the player comes to this map.
  static bool buysByItself() { return PlayerPrefs::GetInt(autoInspireKey()) == 1; }
  void setAutoInspire(bool on) {
    if (!on) return PlayerPrefs::SetInt(autoInspireKey(), 0);
    // The key is made before the question is asked, so a late answer still counts for the map on
    // which the box was ticked. A refusal stores nothing, and the redraw returns the box to the
    // stored choice.
    auto agreed = [key = autoInspireKey(), draw = whileHere(&Panel::redraw)](bool) {
      PlayerPrefs::SetInt(key, 1);
      draw();
    };
    CommonNotice::confirm(
        {.title = phrase("Zdgw_text1"),
         .content = phrase("Zdgw_text2"),
         .buttons = noOrYes("Zdgw_text3", "Zdgw_text4", agreed, whileHere(&Panel::redraw))});
  }
};

}  // namespace

SCREEN(InspireManager::InspirePanel, Panel)

}  // namespace layer
