/*
 * Shows the rankings of several features on one screen, with a strip of pages and a strip of
 * lists. A list's rows come from the server's rankings, from an `OwnList` that a feature declares
 * for the same page and list number, or from both. Turning a list's tab sets `ranking_`, asks for
 * fresh data and redraws; `ranked`, `self` and `drawButton` then decide by `ranking_` and
 * `ownList()` what the rows hold.
 */
#include "features/rankings/BestPlayersManager.h"
#include "features/rankings/RankingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/screens/TabStrip.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using namespace BestPlayersManager;
using ScriptCallHost::phrase;

namespace {

using RankingManager::contests;
using enum RankingManager::Contest;
constexpr int64_t playersPage = 1;  // the first page

constexpr int64_t functionId = 57;
const MainMenuEntry entry{{.name = "RankingBtn", .gate = {functionId}}};
const JumpTarget jump{
    {functionId}, [](const JumpRequest& to) { RankingManager::openRanking(playersPage, 1, to.back); }};

constexpr std::string_view pages[] = {"RankingMainPanel_Players", "RankingMainPanel_Fights"};
constexpr int64_t notFromServer = 0;  // the list comes from an OwnList, if a feature declares one
// `page` and `list` are the numbers by which callers and each `OwnList` name an entry; they may
// have gaps. The tab's number is the position in this array instead.
constexpr struct Ranking {
  int64_t page, list;
  std::string_view name;
  int64_t type;
} rankings[] = {
    {playersPage, 1, "GameRankingPanel_Power", battleValues},
    {playersPage, 2, "GameRankingPanel_Level", level},
    {playersPage, 3, "GameRankingPanel_Charm", charm},
    {playersPage, 4, "GameRankingPanel_Guard", guard},
    {contests, ofArena, "GameRankingPanel_Arena", arena},
    {contests, ofDuels, "GameRankingPanel_Contest", contestLocal},
    {contests, ofDuelsAcross, "GameRankingPanel_WorldContest", contestGlobal},
    {contests, ofRing, "RankingMainPanel_Ring", notFromServer},
    {contests, ofRingAcross, "RankingMainPanel_WorldRing", notFromServer},
    {contests, ofBorder, "RankingMainPanel_Border", notFromServer},
    {contests, ofGodBattlefield, "RankingMainPanel_Battlefield", notFromServer},
    {contests, ofLadder, "RankingMainPanel_Ladder", notFromServer},
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Title", label("GameRankingPanel_Title")}, {"Btn_Quit", press(&Panel::Back)}};
  }
  void awake() override {
    for (const Ranking& ranking : rankings)
      lists_.addTab({
          .name = phrase(ranking.name),
          .turned =
              [this, &ranking](bool on) {
                if (!on) return;
                // The pointer and the captured reference stay valid, since `rankings` is a
                // constant of the file.
                ranking_ = &ranking;
                if (ranking.type != notFromServer) askForRanking(ranking.type);
                // Also done for the server's rankings, as a feature may declare an `OwnList` for
                // one of those too, such as to add a button.
                ownList().ask();
                redraw();
              },
          .shows = [this, &ranking] { return ranking.page == page_; },
      });
    // `++count_` numbers the pages from 1 in the order of `pages`, to match `page` in `rankings`.
    for (std::string_view name : pages)
      pages_.addTab({.name = phrase(name), .turned = [this, page = ++count_](bool on) {
                       if (on && page != page_) choose(page, 1);
                     }});
  }
  void enable() override {
    redrawsOn(changed);
    // The features' events differ, so the screen listens to each one that is named, whichever list
    // is showing.
    for (const auto* own : RankingManager::OwnList::all())
      if (!own->definition.event.empty()) redrawsOn(own->definition.event);
    TimeManager::askEachDay("RankingMainPanel", whileHere([this] { ownList().ask(); }));
  }

  const RankingManager::OwnList::Definition& ownList() const {
    return RankingManager::OwnList::of(ranking_->page, ranking_->list);
  }
  // A feature's places go first. With neither places nor `mine`, the server's list is used. With
  // `mine` alone, the list is the player's own row: rank 12 gives one row, rank 0 gives none.
  List<Ranker> ranked() const {
    if (ownList().places) return ownList().places();
    if (!ownList().mine) return rankedPlayers(ranking_->type);
    const Ranker mine = ownList().mine();
    return mine.rank ? List{mine} : List<Ranker>();
  }
  // Falls back step by step: the feature's own line, the player's row among its places, then
  // `myself`. For a list with `notFromServer` the last step yields the name with an empty value.
  Ranker self() const {
    if (ownList().mine) return ownList().mine();
    if (ownList().places)
      for (const Ranker& ranker : ownList().places())
        if (ranker.playerId == PlayerInfo::me().id) return ranker;
    return myself(ranking_->type);
  }
  void drawButton(Node row, const Ranker& ranker) const {
    const Node button = row.child("Btn");
    const bool isOther = ranker.playerId && ranker.playerId != PlayerInfo::me().id;
    // Set before the return, so that the button is also switched off on rows that must not have
    // one: the player's own and those without an id.
    button.setActive(ownList().press && isOther);
    if (!ownList().press || !isOther) return;
    button.setText(phrase(ownList().button));
    // Keeps copies of `press` and the ranker, so the button still acts on its own row if
    // `ranking_` changes later.
    button.onPress([press = ownList().press, ranker] { press(ranker); });
  }

  void choose(int64_t page, int64_t list) {
    // Must come before `refreshLocks`, as the tabs' `shows` compares with `page_`.
    page_ = page;
    lists_.refreshLocks();
    const auto wanted = std::ranges::find_if(
        rankings, [=](const Ranking& ranking) { return ranking.page == page && ranking.list == list; });
    // Counts through the whole array, other pages included: page 2 with list 3 is `ofDuels` at
    // index 5, so tab 6.
    lists_.switchTo(wanted == std::end(rankings) ? 1 : wanted - rankings + 1);
  }

  int64_t page_ = 0, count_ = 0;
  // Starts at the first entry instead of null, because `ownList` reads through it without a check.
  const Ranking* ranking_ = rankings;
  TabStrip pages_{*this, "Pages"}, lists_{*this, "Lists", "Ranks/List"};
  RankPage ranks_{
      *this,
      "Ranks",
      {.places = [this] { return ranked(); },
       .mine = [this] { return self(); },
       .more = [this](Node row, const Ranker& ranker) { drawButton(row, ranker); }}};

 public:
  void Show(const RankingManager::RankingVisit& wanted) {
    comesBackTo(wanted.back);
    // Goes before the page's tab is turned. As `page_` then equals that page, the tab's callback
    // doesn't call `choose(page, 1)`, which would replace the wanted list by the first.
    choose(wanted.page, wanted.list);
    pages_.switchTo(wanted.page);
  }
};

}  // namespace

SCREEN(RankingManager::RankingMainPanel, Panel)
MODULE("ui/RankingPanel/RankingManager", RankingManager, knownAs("OpenRankingMainPanel", openRanking))

}  // namespace layer
