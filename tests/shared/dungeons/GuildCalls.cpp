/*
 * Checks what it costs to call the guild to one's own map and how both sides of a call run,
 * against tables and server messages that the tests supply themselves. The sender's side goes from
 * post and map through the pause since the last call to the price and the request. The receiver's
 * side starts with a message and ends when the player answers, when ten seconds have passed or
 * when something makes the call void. Prices depend on the server's clock, so it has to be set
 * before one is read; the fixture puts it at noon.
 */
#include "shared/dungeons/GuildCalls.h"

#include "core/Module.h"
#include "core/timer.h"
#include "headless/Battle.h"
#include "host/Walking.h"
#include "schema/ChatManager.h"
#include "schema/ServerValueManager.h"
#include "schema/StormCityManager.h"
#include "tests/features/guild/InGuild.h"

using namespace GuildCalls;

namespace {

struct Call : InGuild {
  static constexpr int64_t field = 5, noon = 1'700'049'600;

  Call() {
    // Map 5 allows calls: its MapAi 33 leads to a row whose GuildCall is 1. Map 2000000 leads to
    // 999, which has no row.
    table("Mapsetting", "ID MapAi\n2000000 999\n5 33");
    table("MapAISetting", "ID Type GuildCall\n33 0 1");
    // The shortest and the longest pause, their prices, the usual pause, the price of each earlier call, the
    // highest price, and the unit to which prices are rounded up.
    table("globalSetupText", "ID Param2\nGuildCall [[60,660,500,200,360,50,480,10]]");
    for (auto key : {"AutoExport2385", "Zhuxian_Boss_Text3", "Zhuxian_Boss_Text4", "Heaven_Desc34"})
      text(key, key);
    text("AutoExport2386", "{0} {1}?");
    text("AutoExport2389", "Call");
    text("AutoExport2407", "{0} at {1}");
    text("Guild_Post4", "Elder");
    logIn();
    timer::set_cur_ser_time(noon);
  }
  void entersAs(int64_t post) {
    join(post);
    enter(field);
  }
};

TEST_F(Call, CostsLessTheLongerOneWaits) {
  // From 60 to 660 seconds the price falls evenly from 500 to 200. At 360 seconds half the way is
  // done, which gives 350, and the nine earlier calls no longer count. One second sooner it is
  // 350.5, plus 50 for one earlier call, rounded up to 410. At 60 seconds the 500 is cut to 480.
  // The last number is the seconds left until 660.
  struct {
    int64_t ago, times;
    CallPrice price;
  } const cases[] = {
      {59, 0, {false, false, 0, 601}},
      {60, 0, {false, true, 480, 600}},
      {360, 9, {false, true, 350, 300}},
      {359, 1, {false, true, 410, 301}},
      {660, 9, {false, true, 200, 0}},
      {661, 9, {false, true, 200, 0}},
      {43201, 9, {true}},
  };
  for (const auto& [ago, times, price] : cases) EXPECT_EQ(callPrice(noon - ago, times), price) << ago;
  EXPECT_EQ(callPrice(0, 9), (CallPrice{.isFree = true}));
}
TEST_F(InGuild, PausesMayBeAsLongAsOneAnother) {
  // Both pauses are 60, so the span that the price falls over is zero, and so is the rounding
  // unit. The lower price has to come out nonetheless.
  table("globalSetupText", "ID Param2\nGuildCall [[60,60,500,200,60,50,480,0]]");
  timer::set_cur_ser_time(Call::noon);
  EXPECT_EQ(callPrice(Call::noon - 60, 0).boundDiamondCost, 200);
}
TEST_F(InGuild, ACallCostsNoHairMoreThanItsLineTells) {
  // 186 seconds are 156 of the 270 between the pauses, so the price is 50 - 45 * 156 / 270 = 24
  // exactly. A result a hair above 24 would be rounded up to 25.
  table("globalSetupText", "ID Param2\nGuildCall [[30,300,50,5,0,0,480,1]]");
  timer::set_cur_ser_time(Call::noon);
  EXPECT_EQ(callPrice(Call::noon - 186, 0).boundDiamondCost, 24);
}

TEST_F(InGame, TheHostTellsWhoFights) {
  int64_t told = 0;
  auto changes = eventHub::subscribe("OnCharacterHpUpdate", [&] { ++told; });
  headless::setFighter(
      {.entity = {7}, .kind = BattleManager::Fighter::player, .life = 900, .mostLife = 1000});
  headless::setFighter({.entity = {8}, .kind = BattleManager::Fighter::mirror, .life = 50, .mostLife = 60});
  // Entity 7 is set a second time: it replaces its own entry instead of adding a third, yet it
  // raises the event again.
  headless::setFighter(
      {.entity = {7}, .kind = BattleManager::Fighter::player, .life = 300, .mostLife = 1000});
  const auto fighters = BattleManager::fighters();
  ASSERT_EQ(fighters.size(), 2);
  EXPECT_EQ(fighters[1].life, 300);
  EXPECT_EQ(told, 3);
}

TEST_F(Call, OfficersCallTheGuildWhereTheyFight) {
  openGuildCall();
  EXPECT_EQ(floatTexts(), "Zhuxian_Boss_Text4");
  entersAs(2);
  openGuildCall();
  EXPECT_EQ(floatTexts(), "Zhuxian_Boss_Text3");
  entersAs(3);
  press("BattleBasePanel", "GuidCall");
  EXPECT_EQ(sent<msg::U2GS_getPlayerConveneTime>().m_type, 2);
  receive(msg::GS2U_sendPlayerConveneTime{.m_conveneTime = noon - 59});
  // 660 - 59 = 601 seconds remain until the price is at its lowest.
  EXPECT_EQ(read("GuildCallPanel", "timeContent/Text"), "10:01");
  EXPECT_ANY_THROW(press("GuildCallPanel", "OK")) << "too early";
  money(0, 480);
  // This second brings the pause to 60, the shortest one allowed, where the price is 480: just
  // what the player has.
  tick(1);
  press("GuildCallPanel", "OK");
  EXPECT_EQ(
      sent<msg::U2GS_conveneGuildMember>(),
      (msg::U2GS_conveneGuildMember{.m_mapDataID = field, .m_type = 2}));
  EXPECT_FALSE(isOpen("GuildCallPanel"));
  receive(msg::GS2U_conveneGuildMemberResult{});
  EXPECT_EQ(floatTexts(), "AutoExport2385");
}

TEST_F(Call, WhoAsksForHelpOnABorderNamesIt) {
  entersAs(0);
  receive(msg::GS2U_player_enter_server_id{.m_server_id = 12});
  callForHelp();
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_p1_list, (List<int64_t>{field, 0, 0, 12}));
}

TEST_F(Call, WhoeverIsCalledGoesThereUnlessTheyRefuse) {
  const msg::GS2U_SendConveneMsg call{
      .m_sendID = 9, .m_posX = 3, .m_posY = 4, .m_sendName = "Tom", .m_nRank = 4, .m_mapDataID = field};
  receive(call);
  EXPECT_FALSE(isOpen("GuildCallPanel")) << "on another map";
  enter(field);
  auto goes = [] { return LocalPlayer::place() == LocalPlayer::Place{3, 4}; };
  auto answers = [this] { return sent<msg::U2GS_conveneGuildMemberResult>(); };

  receive(call);
  EXPECT_EQ(read("GuildCallPanel", "Context"), "Elder Tom?");
  press("GuildCallPanel", "Cancel");
  tick(11);
  EXPECT_FALSE(goes());
  headless::fight().playerIsDead = true;
  receive(call);
  press("GuildCallPanel", "OK");
  EXPECT_EQ(floatTexts(), "Heaven_Desc34");
  headless::fight().playerIsDead = false;

  receive(call);
  receive(msg::GS2U_KickOutGuild{});
  // Seconds pass one by one, as in the last case below, where ten of them take the player there.
  // Leaving the guild has to end that count.
  for (int second = 0; second < 11; ++second) tick(1);
  EXPECT_FALSE(goes()) << "it was the old guild's";

  receive(call);
  tick(1);
  // Far more than ten seconds are over at the next tick, but that must not pass for consent: the
  // window closes and the player stays.
  timer::set_cur_ser_time(noon + 2400);  // the phone was asleep for 40 minutes
  tick(1);
  EXPECT_FALSE(goes() || isOpen("GuildCallPanel"));

  receive(call);
  for (int second = 0; second < 10; ++second) tick(1);
  EXPECT_TRUE(goes());
  EXPECT_EQ(answers(), (msg::U2GS_conveneGuildMemberResult{9, 1, 1}));
}

TEST_F(Call, BossesOfTheGuildShowWithThatOfNow) {
  table("MonsterBase", "ID Name\n1 Wolf\n2 Bear");
  receive(msg::GS2U_FireTheBoss{.m_boss_id = 2});
  receive(msg::GS2U_FireTheBossList{{{1, 3}, {2, 4}}});
  tick();
  EXPECT_EQ(read("FireBossPanel", "Now/Name"), "Bear");
  press("FireBossPanel", "Bosses/0");
  EXPECT_EQ(read("FireBossPanel", "Now/Name"), "Wolf");
  EXPECT_TRUE(sees("FireBossPanel", "Bosses/0/Chosen") && !sees("FireBossPanel", "Bosses/1/Chosen"));
  // News of the current boss takes the place of the player's own choice, even if it names the same
  // boss as before.
  receive(msg::GS2U_FireTheBoss{.m_boss_id = 2});
  EXPECT_EQ(read("FireBossPanel", "Now/Name"), "Bear");
}

}  // namespace
