/*
 * Shows the six rankings of the battlefield, one tab for each entry of boards. Turning a tab on
 * sets board_ and asks the server for that ranking unless rankings_ already holds it. The answer
 * is stored under its type and the panel is redrawn. Labels, own rank and list read through board_
 * and toldRanking(), so until an answer comes they show an empty ranking.
 */
#include <map>

#include "core/lookUp.h"
#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/notices/say.h"
#include "shared/screens/RankPage.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace BattlefieldManager;
using ScriptCallHost::phrase;

namespace {

// One tab: which ranking to ask for, and the numbers of the texts around it. The order of boards
// is the order of the tabs.
struct Board {
  int64_t type;                               // for the server: 1 to 3 rank players, 4 to 6 guilds
  int64_t name, heads[5], ownRank, ownValue;  // numbers of texts, for text()
  bool isOfGuilds() const { return type > 3; }
};
// clang-format off
constexpr Board boards[] = {
    {3, 23, {29, 36, 30, 37, 33}, 38, 39},  // players: kills
    {2, 24, {29, 36, 30, 37, 40}, 38, 41},  // players: deaths
    {1, 25, {29, 36, 30, 32, 33}, 38, 39},  // players: the boss
    {5, 26, {29, 30, 31, 32, 33}, 34, 35},  // guilds: kills
    {6, 27, {29, 30, 31, 32, 42}, 34, 43},  // guilds: chests
    {4, 28, {29, 30, 31, 32, 33}, 34, 35},  // guilds: the boss
};
// clang-format on
std::string text(int64_t number) { return phrase(str("Yongheng_NewDesc", number)); }

class Panel final : public PanelScript {
  using Reply = msg::GS2U_BattlefieldRankList;

  Controls controls() override {
    Controls all{
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("Yongheng_NewDesc22")},
        {"Own/RankLabel", says([this] { return text(board_->ownRank); })},
        {"Own/Rank", says([this] {
           // Ranks 1 to 10 are shown as numbers; 0, 11 or more read as the text for not listed.
           constexpr int64_t listed = 10;
           const int64_t rank = toldRanking().m_myRank;
           return 1 <= rank && rank <= listed ? str(rank) : phrase("nolist");
         })},
        {"Own/ValueLabel", says([this] { return text(board_->ownValue); })},
        {"Own/Value", says([this] { return toldRanking().m_myRankValue; })},
    };
    // The nodes count from 1, so column 0 fills Heads/1. Each text is looked up at drawing time
    // and follows the chosen board.
    for (int64_t column = 0; column < std::ssize(boards[0].heads); ++column)
      all.push_back({str("Heads/", column + 1), says([=, this] { return text(board_->heads[column]); })});
    return all;
  }
  void awake() override {
    // The loop variable is a reference into the static boards, so the callbacks that capture it
    // stay valid after awake returns.
    for (const Board& board : boards)
      tabs_.addTab(
          {.name = text(board.name),
           .turned =
               [this, &board](bool on) {
                 // The callback also takes the news of being turned off, which must not choose the
                 // board.
                 if (on) choose(board);
               },
           .decorate = Prefabs::colourArenaTab});
  }
  void enable() override {
    // Listens first, since turning the tab on can send the request.
    on(&Panel::GS2U_BattlefieldRankList);
    // Tabs count from 1: a board_ at index 3 gives tab 4. The board chosen last is kept.
    tabs_.switchTo(board_ - boards + 1);
  }

  void choose(const Board& board) {
    board_ = &board;
    // One request is enough for a ranking that was answered. A refused one is not stored, so
    // choosing its tab again asks again.
    if (!rankings_.contains(board.type)) send(msg::U2GS_BattlefieldRankList{board.type});
    redraw();
  }
  void GS2U_BattlefieldRankList(const Reply& reply) {
    if (refused(reply.m_errorCode)) return;
    // Filed by the type in the reply, not by the open tab: the player may have changed tabs while
    // waiting.
    rankings_[reply.m_type] = reply;
    redraw();
  }
  const Reply& toldRanking() const {
    // Static, because the function returns a reference to it.
    static const Reply nothing;
    const auto found = lookUp(rankings_, board_->type);
    return found ? *found : nothing;
  }

  List<Ranker> places() const {
    List<Ranker> places;
    for (const auto& row : toldRanking().m_rankList) {
      // Servers are named only while the world server is open and the row has a server name.
      const bool isAcross = WorldServerManager::isOpenWorldServer() && !row.m_serverName.empty();
      const std::string server = isAcross ? row.m_serverName + "\n" : "";
      const std::string guild = row.m_guildID ? row.m_guildName : phrase("AutoExport1239");
      Ranker ranker{.rank = row.m_rank, .playerId = row.m_playerID};
      if (board_->isOfGuilds()) {
        ranker.name = server + guild;
        ranker.values = {row.m_chairmanName, ScriptCallHost::GetNumberString(row.m_guildBattleValue)};
      } else {
        ranker.name = row.m_playerName;
        ranker.values = {
            server + (isAcross && guild.empty() ? phrase("ManorWar_MainDesc11") : guild),
            ScriptCallHost::GetNumberString(row.m_playerBattleValue)};
      }
      // The ranked value comes last for players and guilds alike, as the fifth column after rank,
      // name and two other values.
      ranker.values.push_back(str(row.m_rankValue));
      places.push_back(std::move(ranker));
    }
    return places;
  }

  // Starts at the first board and later points to another one, so it is not null.
  const Board* board_ = boards;
  std::map<int64_t, Reply> rankings_;
  TabStrip tabs_{*this, "Tabs", "Ranks/List"};
  RankPage ranks_{*this, "Ranks", {.places = [this] { return places(); }, .medals = "Atlas51/51_ic_PaiMing"}};
};

}  // namespace

SCREEN(BattlefieldRankPanel, Panel)

}  // namespace layer
