/*
 * Shows six rankings, each a screen of its own, inside one frame with a tab for each. The table of
 * rankings drives everything: a RankingPanel finds its entry by its screen's name, and the entry
 * says which request to send, which headings to show and where the player's own value comes from.
 * Replies about couples and about single players are both turned into places, so that sorting and
 * drawing are shared. The frame opens the pages through its tabs and closes them when it goes.
 */
#include "schema/CoupleRankPanel.h"
#include "core/lookUp.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/couples/CoupleManager.h"
#include "features/people/PlayerProfileManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/BestPlayersManager.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/detours.h"
#include "screens/tabs.h"
#include "shared/cells/Safe.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/Sex.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace CoupleManager;
using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

// The rankings of couples: in three a couple holds each place, in the others one player.
namespace {

// The rankings of single players point to these, because their handler takes no value of the
// player's own from the reply.
constexpr ServerValue givenThisWeek{valueOfPlayer, 106};
constexpr ServerValue royalWeddings{valueOfPlayer, 107};
constexpr ServerValue givenInAll{valueOfPlayer, 103};

// Whatever differs between the rankings is held here, so the panel's code has few cases. The flag
// ofCouples picks the request, the reply that is accepted and the layout of a row.
struct Ranking {
  Screen<> page;
  std::string_view name;
  // Sent in the request and compared with the type in the reply.
  int64_t type;  // the server's number of it
  bool ofCouples;
  std::string_view columns[2];  // the headings of the two values between the names and the titles
  std::string_view titles;      // the setup's keys of the first three ranks' titles, without a number
  int64_t firstTitle;           // the number at the end of the first rank's key
  std::string_view tip, threshold, myValue;  // threshold: the setup's key of the value that the tip tells
  const ServerValue* mine = nullptr;         // the player's own value; nullptr: the server's reply has it
};
// Three of the rankings share these two headings.
constexpr std::string_view gifts = "LOVEMain_DESC140", worth = "LOVEMain_DESC141";
constexpr Screen<> page(std::string_view path) { return {.path = path, .chain = 1003, .layer = 1}; }
// clang-format off
constexpr Ranking rankings[] = {
    {page("CoupleRank/CPRankBattleValue"), "LOVEMain_DESC123", 1, true, {"", "LOVEMain_DESC123"}, "LoveRankTitle_Power", 1,
     "LOVEMain_DESC136", "", "LOVEMain_DESC135"},
    {page("CoupleRank/CPRankOutputRed"), "LOVEMain_DESC124", 2, true, {"LOVEMain_DESC137", "LOVEMain_DESC138"}, "LoveRankTitle_CoupleSend", 1,
     "LOVEMain_DESC178", "LoveRankReward1", "LOVEMain_DESC139"},
    {page("CoupleRank/CPRankGuestOutput"), "LOVEMain_DESC125", 24, false, {gifts, worth}, "LoveRankTitle_sendValue", 4,
     "LOVEMain_DESC145", "LoveRankReward2", "LOVEMain_DESC185", &givenThisWeek},
    {page("CoupleRank/CPRankInput"), "LOVEMain_DESC126", 3, true, {gifts, worth}, "LoveRankTitle_GetValue", 1,
     "LOVEMain_DESC145", "LoveRankReward3", "LOVEMain_DESC185"},
    {page("CoupleRank/CPRankRoyal"), "LOVEMain_DESC127", 26, false, {"battleValue", "LOVEMain_DESC148"}, "LoveRankTitle_MaxWed", 1,
     "LOVEMain_DESC149", "LoveRankReward4", "LOVEMain_DESC186", &royalWeddings},
    {page("CoupleRank/CPRankGuestOutputTotal"), "LOVEMain_DESC128", 25, false, {gifts, worth}, "LoveRankTitle_sendValue", 1,
     "LOVEMain_DESC145", "LoveRankReward5", "LOVEMain_DESC185", &givenInAll},
};
// clang-format on

struct Player {
  int64_t id = 0;
  std::string name = {};
  // 0 means no title.
  int64_t title = 0;
};
struct Place {
  int64_t rank = 0;
  // The order matters: the groom is at index 0 and the bride at index 1, which are drawn as Name1
  // and Name2.
  List<Player> players = {};  // one, or groom and bride
  // In the order of the two columns, First and Second.
  int64_t values[2] = {};
};

// One of the rankings: its screen's name tells which.
class RankingPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Head/Rank",
         says([this] { return phrase(ranking_->ofCouples ? "LOVEMain_DESC129" : "LOVEMain_DESC146"); })},
        {"Head/Names", showsWhile([this] { return ranking_->ofCouples; }), label("LOVEMain_DESC130")},
        {"Head/First", says([this] { return column(0); })},
        {"Head/Second", says([this] { return column(1); })},
        {"Head/Title1",
         says([this] { return phrase(ranking_->ofCouples ? "LOVEMain_DESC132" : "LOVEMain_DESC142"); })},
        {"Head/Title2", showsWhile([this] { return ranking_->ofCouples; }), label("LOVEMain_DESC133")},
        {"Tip", says([this] { return phrase(ranking_->tip, GetGlobalSetupParam(ranking_->threshold)); })},
        {"List", showsWhile([this] { return !places_.empty(); }),
         rows([this] { return std::ssize(places_); }, &RankingPanel::draw)},
        {"Mine/Rank", says(&RankingPanel::myRank)},
        {"Mine/Value", says([this] { return isTold_ ? phrase(ranking_->myValue, myValue()) : column(1); })},
    };
  }
  void awake() override {
    // One class serves all the screens, so the entry must be found before anything else runs: the
    // controls, the request and the handlers all read ranking_ without a null check.
    ranking_ = lookUp(rankings, scene().name(), [](const Ranking& ranking) { return ranking.page.name; });
    // Both handlers are registered whatever the ranking; isFor() then drops the replies that
    // belong elsewhere.
    on(&RankingPanel::GS2U_sendWeddingRankInfo);
    on(&RankingPanel::GS2U_TopRank);
  }
  void enable() override {
    // While isPause() holds, a list that was already told is kept, along with its scroll position,
    // instead of being asked for again.
    if (isPause() && isTold_) return;
    places_.clear();
    // Until the reply comes, the player's own line shows a placeholder and not the old rank or
    // value.
    isTold_ = false;
    if (ranking_->ofCouples) send(msg::U2GS_getWeddingRankInfo{ranking_->type});
    else send(msg::U2GS_GetTopRankInfo{ranking_->type});
  }
  // Several ranking pages can listen to the same message, so both the kind and the number must
  // match. Without this, a reply for type 2 would also fill the page of type 1.
  bool isFor(bool ofCouples, int64_t type) const {
    return ranking_->ofCouples == ofCouples && ranking_->type == type;
  }
  void GS2U_sendWeddingRankInfo(const msg::GS2U_sendWeddingRankInfo& reply) {
    if (!isFor(true, reply.m_type)) return;
    places_.clear();
    for (const auto& couple : reply.m_top_list)
      places_.push_back(
          {couple.m_rank,
           {{couple.m_bridegroomID, couple.m_bridegroomName,
             rankingTitle(ranking_->titles, Sex::man, couple.m_rank)},
            {couple.m_brideID, couple.m_brideName,
             rankingTitle(ranking_->titles, Sex::woman, couple.m_rank)}},
           {couple.m_customInt, couple.m_value}});
    // The couples' rankings have no ServerValue of their own in the table, so myValue() reads
    // this.
    ownValue_ = reply.m_value;
    showFromTop();
  }
  void GS2U_TopRank(const msg::GS2U_TopRank& reply) {
    if (!isFor(false, reply.m_type)) return;
    // The first column's entry doubles as a switch: with this key the column holds the player's
    // battle value, otherwise the first custom number, or 0 if the server sent none.
    const bool showsBattleValue = ranking_->columns[0] == "battleValue";
    places_.clear();
    for (const auto& player : reply.m_topPlayers)
      places_.push_back(
          {player.m_rank,
           {{player.m_playerId, player.m_name, titleOf(player.m_rank)}},
           {showsBattleValue             ? player.m_battleValue
            : player.m_customInt.empty() ? 0
                                         : player.m_customInt[0],
            player.m_value}});
    showFromTop();
  }
  void showFromTop() {
    // The ranks in the reply need not be in order; equal ranks keep the order in which they came.
    std::ranges::stable_sort(places_, {}, &Place::rank);
    // Set before the redraw, since myRank() and the line with the player's value test it.
    isTold_ = true;
    child("List").scrollTo(0);
    redraw();
  }
  // The title for one of the first three ranks, from the setup. The key ends in rank - 1 +
  // firstTitle: with firstTitle 4, rank 1 reads LoveRankTitle_sendValue4 and rank 3 reads
  // LoveRankTitle_sendValue6. Other ranks and empty setup values give 0.
  int64_t titleOf(int64_t rank) const {
    constexpr int64_t ranks = 3;
    if (rank < 1 || rank > ranks) return 0;
    const auto& rows =
        ScriptCallHost::GetGlobalSetupTextParam2(str(ranking_->titles, rank - 1 + ranking_->firstTitle));
    return rows.empty() || rows[0].empty() ? 0 : rows[0][0];
  }

  std::string column(int64_t index) const {
    const auto key = ranking_->columns[index];
    // A ranking may leave a heading empty; the empty key is not looked up as a phrase.
    return key.empty() ? "" : phrase(key);
  }
  std::string myRank() const {
    const std::string_view key = ranking_->ofCouples ? "LOVEMain_DESC134" : "LOVEMain_DESC184";
    // Before the reply it isn't known whether the player is ranked, so the text for unranked
    // players would be premature.
    if (!isTold_) return ranking_->ofCouples ? "" : phrase("JiaNianHua_MineRank");
    // In a couples' ranking either partner matches, so both see the rank of their shared place.
    for (const Place& place : places_)
      if (has(place, PlayerInfo::me().id)) return phrase(key, place.rank);
    return phrase(key, phrase("ManorWar_MainDesc18"));
  }
  static bool has(const Place& place, int64_t playerId) {
    return std::ranges::find(place.players, playerId, &Player::id) != place.players.end();
  }
  int64_t myValue() const { return ranking_->mine ? (*ranking_->mine)() : ownValue_; }

  void draw(Node row, int64_t index) {
    constexpr int64_t medals = 3;
    const Place& place = places_[static_cast<size_t>(index)];
    const bool hasMedal = 1 <= place.rank && place.rank <= medals;
    row.child("Medal").setActive(hasMedal);
    // The sprite's name ends in the rank, so it exists only for medal ranks: rank 2 uses
    // Atlas64/64_bb_Di2.
    if (hasMedal) row.child("Medal").setSprite(str("Atlas64/64_bb_Di", place.rank));
    // The medal stands for the number, so the number is blank for the first three ranks.
    row.child("Rank").setText(hasMedal ? "" : str(place.rank));
    row.child("Mine").setActive(has(place, PlayerInfo::me().id));
    // Without a first heading the value is left blank too, and not shown as 0.
    row.child("First").setText(ranking_->columns[0].empty() ? "" : str(place.values[0]));
    row.child("Second").setText(place.values[1]);
    // The returned callback holds a copy of the id, because it runs long after the references to
    // the place and the index are gone.
    auto view = [&](int64_t i) {
      return [id = place.players[i].id] { PlayerProfileManager::openSummary(id); };
    };
    // With a single player the whole row opens the summary. A couple's row gets an empty callback,
    // as it could mean either partner; there the names are pressed.
    row.onPress(ranking_->ofCouples ? Callback<>() : view(0));
    // Titles are shown for everyone in the place or for no one: if only the groom's title is
    // known, both stay hidden.
    const bool hasTitles = std::ranges::all_of(place.players, &Player::title);
    for (int64_t i = 0; i < 2; ++i) {
      const bool isThere = i < place.players.size();
      Node name = row.child(str("Name", i + 1)), title = row.child(str("Title", i + 1));
      name.setActive(isThere);
      // Called with 0 as well, so that a title is reset when this row has none to show.
      PlayerTitleManager::showTitle(title, isThere && hasTitles ? place.players[i].title : 0);
      if (!isThere) continue;
      const Player& player = place.players[i];
      name.setText(Markup::safe(player.name));
      name.onPress(view(i));
    }
  }

  const Ranking* ranking_ = nullptr;
  std::vector<Place> places_;
  int64_t ownValue_ = 0;
  bool isTold_ = false;
};
// Registers the same class for each of the six pages; a new ranking needs an entry here as well as
// in the table.
const PanelClass classes[] = {
    PanelClass::of<RankingPanel>(rankings[0].page), PanelClass::of<RankingPanel>(rankings[1].page),
    PanelClass::of<RankingPanel>(rankings[2].page), PanelClass::of<RankingPanel>(rankings[3].page),
    PanelClass::of<RankingPanel>(rankings[4].page), PanelClass::of<RankingPanel>(rankings[5].page)};

// The frame around the rankings, each a screen of its own.
class Panel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Btn_Help",
         press([] { CommonNotice::showRedHelp(phrase("Couple_RankDesc1"), phrase("LOVEMain_DESC122")); })},
        {"Title", label("LOVEMain_DESC122")},
    };
  }
  void awake() override {
    // Tabs are added in the order of the table, so the index that Show() is given counts along it.
    for (const Ranking& ranking : rankings)
      tabs_.addTab(
          {.name = phrase(ranking.name), .turned = tabs::opensOrHides(ranking.page, CoupleRankPanel.name)});
  }
  void gone() override {
    // The pages are separate screens and would otherwise stay open without their frame.
    for (const Ranking& ranking : rankings) ranking.page.Close();
  }

  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const CoupleVisit& page) {
    comesBackTo(page.back);
    tabs_.switchTo(page.index);
  }
};

}  // namespace

SCREEN(CoupleManager::CoupleRankPanel, Panel)

}  // namespace layer
