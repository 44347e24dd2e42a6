#include "features/gods/DragonGodManager.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/help/SOSManager.h"
#include "features/teams/TeamManager.h"
#include "features/trials/layers/SeaOfAbyssManager.h"
#include "headless/Networker.h"
#include "schema/GameMessageManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/player/MilestoneManager.h"
#include "tests/Game.h"

// Requests that a button sends, and that cost something or may be made only once.
TEST_F(InGame, ASecondPressAheadOfTheAnswerSendsNothing) {
  struct {
    std::string_view request;
    void (*press)();
  } cases[] = {
      {"U2GS_GABuyImmediate", [] { GuildAuctionManager::buyLot(5, 2); }},
      {"U2GS_OrnamentSweep", [] { SeaOfAbyssManager::sweep(2430001); }},
      {"U2GS_activePlayerAttr", [] { MilestoneManager::activateMilestone(3); }},
      {"U2GS_DragonSetBattle", [] { DragonGodManager::sendToBattle(4); }},
      {"U2GS_requestHelp", [] { SOSManager::callForHelp(6, 7); }},
      {"U2GS_EnterExceCopyMap", [] { StoryDungeonManager::enterElite(940001); }},
      {"U2GS_TeamJoin", [] { TeamManager::joinTeam(8); }},
      {"U2GS_OpenChapterBox", [] { DungeonManager::openChapterBox(1, 2); }}};
  for (const auto& [request, press] : cases) {
    auto count = [name = request] {
      return std::ranges::count_if(headless::net::sentRecords(), [=](const auto& record) {
        return findRecord(record.id)->name() == name;
      });
    };
    forgetSent();
    press();
    press();
    EXPECT_EQ(count(), 1) << request;
    receive(msg::GS2U_GenErrorNotify{.m_errorCode = 1});
    press();
    EXPECT_EQ(count(), 1) << request << " may have been accepted";
    tick(2.5);
    press();
    EXPECT_EQ(count(), 2) << request << " after a refusal";
  }
}
