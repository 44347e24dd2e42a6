/*
 * Shows the rankings of the trial and the prizes won in it, on a strip of tabs. The first tab
 * turns on two ranking pages together, players and guilds, which RankPageSource builds from
 * `ranks`. The other tabs each hold a PrizePage, which calls its list function anew whenever it
 * counts or draws rows. On enable the panel subscribes to `ranked` before it asks for the ranking,
 * so the answer finds it listening.
 */
#include "core/timeText.h"
#include "features/activities/demon/RankPageSource.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace FlameDemonManager;
using ScriptCallHost::phrase;

namespace {

// Prizes that single players won, and when.
class PrizePage final : public Page {
 public:
  using Prizes = const List<msg::DemonPrize>& (*)();
  PrizePage(Page& owner, std::string_view path, Prizes prizes) : Page(owner, path), prizes_(prizes) {}

 private:
  // With 70 prizes the list has 50 rows, with 8 it has 8, so the index that draw gets stays inside
  // the list.
  Controls controls() override {
    return {
        {"List", rows([this] { return std::min(prizes_().size(), most); }, &PrizePage::draw)},
        {"Nobody", showsWhile([this] { return prizes_().empty(); }), label("RankPage_Nobody")},
    };
  }
  void draw(Node row, int64_t index) {
    const msg::DemonPrize& prize = prizes_()[index];
    row.child("Time").setText(dateText("MM-DD hh:mm", double(prize.m_time)));
    row.child("Server").setText(Markup::safe(prize.m_serverName));
    row.child("Name").setText(Markup::safe(prize.m_player_name));
    List<ItemCellData> items;
    for (const auto& reward : prize.m_awards)
      items.push_back({.m_itemId = reward.m_item_id, .m_itemNum = reward.m_count});
    showItemCells(row.child("Items"), items);
  }

  static constexpr int64_t most = 50;
  const Prizes prizes_;
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Panel::Close)}, {"Title", label("Yanmo_Ranking")}};
  }
  void awake() override {
    // This tab has two pages to turn on and off, so it takes a function where the others name a
    // single page.
    tabs_.addTab({phrase("伤害排名"), [this](bool on) {
                    hunters_.turnOn(on);
                    guilds_.turnOn(on);
                  }});
    tabs_.addTab({.name = phrase("Yanmo_Luck"), .page = &lucky_});
    tabs_.addTab({.name = phrase("Yanmo_LastBlow"), .page = &kills_});
    tabs_.switchTo(1);
  }
  void enable() override {
    redrawsOn(ranked);
    askForRanking();
  }

  TabStrip tabs_{*this, "Tabs"};
  // Strength stays at its default of false, so no battle values appear here.
  RankPage hunters_{*this, "Players", RankPageSource{ranks}.hunters()},
      guilds_{*this, "Guilds", RankPageSource{ranks}.guilds()};
  PrizePage lucky_{*this, "Lucky", luckyPrizes}, kills_{*this, "Kills", killPrizes};
};

}  // namespace

SCREEN(FlameDemonRankPanel, Panel)

}  // namespace layer
