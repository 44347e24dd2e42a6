/*
 * Shows the ranking of the fight together with the player's own rank and value. Enabling the panel
 * asks the server; the reply is kept whole in ranking_, and the redraw after it lets the labels
 * and the RankPage read from there. Until the first reply the list of places is empty.
 */
#include "core/message.h"
#include "features/arenas/ashura/AshuraManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace AshuraManager;
using ScriptCallHost::phrase;

namespace {

// The ranking of the latest fight on the ashura ground.
class RankPanel final : public PanelScript {
  using Reply = msg::GS2U_AshuraRankList;

  Controls controls() override {
    return {
        {"Btn_Quit", press(&RankPanel::Close)},
        {"Title", label("XueSeDesc13")},
        {"TitleImage", Trait{.draw = showWinnersTitle}},
        {"Heads/Rank", label("XueSeDesc14")},
        {"Heads/Name", label("XueSeDesc15")},
        {"Heads/Value1", label("XueSeDesc16")},
        {"Heads/Value2", label("XueSeDesc17")},
        {"Heads/Value3", label("XueSeDesc18")},
        {"Heads/Value4", label("XueSeDesc19")},
        {"Own/ValueLabel", label("XueSeDesc20")},
        {"Own/Value", says([this] { return ranking_.m_myRankValue; })},
        {"Own/RankLabel", label("XueSeDesc21")},
        {"Own/Rank", says([this] {
           // Ranks count from 1, so 0 or less means that the player has no place, and a phrase
           // stands where the number would.
           return ranking_.m_myRank > 0 ? str(ranking_.m_myRank) : phrase("ManorWar_MainDesc18");
         })},
        {"Btn_Rewards", label("XueSeDesc22"), press([] { AshuraRewardPanel.Open(); })},
    };
  }
  void enable() override {
    // The handler is registered before the request leaves, so that the reply finds it.
    on(&RankPanel::GS2U_AshuraRankList);
    send(msg::U2GS_AshuraRankList{});
  }
  void GS2U_AshuraRankList(const Reply& reply) {
    ranking_ = reply;
    redraw();
  }

  // The missing guild is checked first, so a server name never stands alone. With the world server
  // open, the server goes on a line of its own above the guild.
  static std::string guildOf(std::string_view server, const std::string& guild) {
    if (guild.empty()) return phrase("no");
    return WorldServerManager::isOpenWorldServer() && !server.empty() ? str(server, "\n", guild) : guild;
  }
  // Ranks come from the rows and not from their position. With the world server open the page gets
  // 0 in place of the player's id.
  List<Ranker> places() const {
    List<Ranker> places;
    for (const auto& row : ranking_.m_rankList)
      places.push_back(
          {.rank = row.m_rank,
           .playerId = WorldServerManager::isOpenWorldServer() ? 0 : row.m_playerID,
           .name = row.m_playerName,
           .values = {
               guildOf(row.m_serverName, row.m_guildName), ScriptCallHost::GetNumberString(row.m_battleValue),
               str(row.m_totalKillNum), str(row.m_rankValue)}});
    return places;
  }

  Reply ranking_;
  RankPage ranks_{
      *this,
      "Ranks",
      {.places = [this] { return places(); },
       .shades = true,
       .most = INT64_MAX,
       .medals = "Atlas54/54_bb_Di"}};
};

}  // namespace

SCREEN(AshuraRankPanel, RankPanel)

}  // namespace layer
