/*
 * Plays the server and the player against the guild feature: a test receives server messages,
 * presses buttons or calls GuildManager directly, then checks the state, the screens and the
 * requests that went out. The Guilds fixture fills small config tables, starts a session at a
 * fixed noon and logs in a member of guild 7, so expected numbers follow from those tables. Guild
 * details are missing until theGuild() delivers them. Requests and floating texts pile up until
 * they are read or forgotten, so many tests clear them before the step they check. The Invited
 * fixture starts from InGame instead, because its tests answer invitations through the main menu.
 */
#include "features/collection/AlbumManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "headless/Clock.h"
#include "headless/HostAnnouncements.h"
#include "headless/Platform.h"
#include "schema/AlbumManager.h"
#include "schema/ItemBags.h"
#include "schema/LoginState.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace GuildManager;

namespace {

constexpr int64_t me = 1, theGuildId = 7;
constexpr double noon = 1772452800;  // 2 March 2026, UTC

struct Guilds : Game {
  // The clock is set once the session has begun, and the player's record comes last. Every test
  // therefore starts at noon with a level 50 player who belongs to a guild but knows no details of
  // it.
  Guilds() {
    table(
        "globalSetup",
        "ID Param\nGuildQuitTime 86400\nGuildClearTime1 50\nGuildClearTime2 2\nGuildBasePeople 20\n"
        "GuildBaseTaishang 1\nGuildBaseJingying 5\nGuildBaseTech 2\nGuildRedPacket_NotVIPNum 100\n"
        "GuildRedPacket_VIPNum 200\nGuildDonate1 10000\nGuildDonate2 15000\nGuildDonateOrder3 30000\n"
        "GuildDonateCharacter1 10000\nGuildDonateStar1 10000\nGuildDonate3 5000\nGuildDonateOrder4 11000\n"
        "GuildDonateCharacter2 100000\nGuildDonateStar2 20000\nGuildSacrifice2_VIP 1\nGuildSacrifice3_VIP "
        "3\n");
    table(
        "globalSetupText",
        "ID Param2\nGuildChange [[3,30,0,80]]\nGuildBaseSacrifice [[3,1,1]]\n"
        "Guide_Boss_Double [[32700,36000],[72000,75600]]\n");
    // The first two rows are the hall, the others the altar. NeedItem is the price of reaching
    // that row's level, and HallLv the hall it asks for. In AttrAdd, 1 adds room for members, 2 a
    // place for a grand elder and 6 gifts per day.
    table(
        "GuildBuilding",
        "ID Level HallLv LevelMax NeedItem AttrAdd\n"
        "1 1 0 2 100 [[1,5],[2,1]]\n1 2 0 2 300 [[1,9]]\n2 1 1 3 100 [[6,2]]\n2 2 2 3 200 [[6,3]]\n");
    table(
        "GuildSacrifice",
        "ID SacriType NeedNumber ItemReward CurrencyReward\n1 1 [0,10] [[501,2]] []\n2 1 [0,30] [] [[1,50]]\n"
        "6 2 [502,1] [[501,1]] [[7,20],[33,5]]\n");
    table("GuildHelpPres", "ID PresLimit\n0 10\n3 50\n");
    // Science 2 costs next to nothing but unlocks at level 90. As the fixture's player has level
    // 50, it must not light a red dot however much they own.
    table("Guildscience", "ID Level LockLv MaxLv Needs\n1 1 10 5 [7,30]\n1 2 10 5 [7,60]\n2 1 90 5 [7,1]\n");
    table("GuildMakeWish", "ID PieceID GivenNeedStar GivenNum\n11 1011 1 1\n12 1012 1 1\n13 1013 1 1\n");
    table("IllustrationsBase", "ID RareType\n11 1\n12 0\n");
    table("vipFun", "ID tempVIP VIP0 VIP1\n28 0 0 2500\n2002 1 2 3\n2003 0 1 4\n");
    SessionManager::beginSession();
    callFeature("FBManager.FBInit");
    headless::clock::set(noon);
    tick();
    player();
  }

  // The default argument puts the player in guild 7, while player({}) makes them guildless. Id and
  // level are overwritten either way, so a test can't choose those here.
  void player(msg::PlayerBaseInfo info = {.m_guildID = theGuildId}) {
    info.m_id = me;
    info.m_level = 50;
    receive(info);
  }
  // Sets one of the player's daily counters, which are variant type 2. Other counters keep their
  // values, so several calls add up within a test.
  void today(int64_t index, int64_t value) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{index, value}}});
  }
  void theGuild(msg::Guild guild = {}, int64_t post = member) {
    // A guild without buildings gets a hall and an altar of level 1; a test that brings its own
    // list must name both if it needs both.
    if (guild.m_building_list.empty()) guild.m_building_list = {{hall, 1}, {altar, 1}};
    receive(msg::GS2U_GuildFullInfo{.m_stBase = guild, .m_my_rank = post});
  }
};

// The rule comes from GuildChange [[3,30,0,80]]: up to the third day of the server the wait is 30
// minutes, which is 1800 seconds, and skipping it costs 80. From then on GuildQuitTime applies, a
// whole day of 86400 seconds.
TEST_F(Guilds, WhoLeftOneWaitsLongerOnceTheServerIsOld) {
  auto leftAgo = [this](double seconds) { player({.m_quitTime = int64_t(noon - seconds)}); };
  auto opened = [this](int64_t daysAgo) {
    const int64_t time = int64_t(noon) - daysAgo * 86400;
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{3, time}}});
  };
  opened(2);
  leftAgo(1800);
  EXPECT_TRUE(mustWait());  // the wait of 1800 seconds includes the last one
  EXPECT_EQ(costToSkipWait(), (Cost{1000, 80}));
  leftAgo(1790);
  // 10 bound diamonds and 70 diamonds make exactly the price of 80, so the payment is possible but
  // needs the player's consent to mix the two.
  receive(msg::GS2U_currency_list{{{CurrencyType::boundDiamonds, 10}, {CurrencyType::diamonds, 70}}});
  applyTo(4);
  tick();
  press("ApplyGuildPanel", "Btn_Sure");
  tick();
  press("NewConfirm", "OK");  // lets diamonds stand in for bound ones
  // The application to guild 4 is held back until the server confirms the payment, and then goes
  // out by itself.
  receive(msg::GS2U_ClearGuildTimeResult{});
  EXPECT_EQ(sent<msg::U2GS_RequestJoinGuild>().m_nGuildID, 4);
  receive(msg::GS2U_RequestJoinGuildResult{});
  EXPECT_FALSE(mustWait()) << "it is paid for";
  forgetSent();
  tick(0.3);

  // One second past the short wait the player is free. The same 1801 seconds are far too few once
  // the server is three days old.
  leftAgo(1801);
  EXPECT_FALSE(mustWait());
  opened(3);
  EXPECT_TRUE(mustWait());
  EXPECT_EQ(costToSkipWait().count, 0);  // the first few cost nothing

  applyTo(5);
  tick();
  press("ApplyGuildPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_ClearGuildTime>().m_playerID, me);
  // A refused payment must leave the wait in place and send no application. The player can try
  // again, and the second attempt goes through to guild 5.
  receive(msg::GS2U_ClearGuildTimeResult{.m_result = 5});
  EXPECT_TRUE(mustWait()) << "refused";
  applyTo(5);
  tick();
  press("ApplyGuildPanel", "Btn_Sure");
  receive(msg::GS2U_ClearGuildTimeResult{});
  EXPECT_EQ(sent<msg::U2GS_RequestJoinGuild>().m_nGuildID, 5);
}

// Several reasons can hold at once and redReason() returns the first. The numbers aren't the order
// of precedence: 6 hides 12 here, although both hold for a vice chairman with 300 in the funds.
// Each step removes or adds one reason to uncover the next.
TEST_F(Guilds, TheFirstReasonIsTheRedDots) {
  player({});
  EXPECT_EQ(redReason(), 1);
  openGuildOrList();
  EXPECT_EQ(redReason(), 2);
  player();
  theGuild();
  EXPECT_EQ(redReason(), 5);  // not 3 or 4: wishes are locked
  today(83, 1);               // the player has taken the salary
  EXPECT_EQ(redReason(), 17);
  receive(msg::GS2U_GuildApplicantInfoList{{{.m_nPlayerID = 4}}});
  EXPECT_EQ(redReason(), 17);  // not 12: only officers answer applicants
  theGuild({}, viceChairman);
  EXPECT_EQ(redReason(), 12);
  // 300 is the price of hall level 2, so an officer now has something to build. That outranks the
  // waiting applicant.
  theGuild({.m_guildMoney = 300}, viceChairman);
  EXPECT_EQ(redReason(), 6);
  // Back to a plain member with empty funds, which takes away reasons 6 and 12 before the locked
  // features are opened.
  theGuild();
  opens({167, 170, 171});
  EXPECT_EQ(redReason(), 3);
  today(44, 1);  // the player has made a wish
  EXPECT_EQ(redReason(), 9);
  today(75, 1);  // they have given to the god
  // Science 1 costs 30 of currency 7 at its first level, exactly what the player now has.
  receive(msg::GS2U_currency_update{{7, 30}});
  EXPECT_EQ(redReason(), 8);
  // With science 1 at level 2 the 30 no longer suffice, so reason 8 goes out and doesn't come back
  // once the box is taken.
  receive(msg::GS2U_sendGuildScience{{{1, 2}}});
  theGuild({.m_feteValue = 10});
  EXPECT_EQ(redReason(), 10);  // the favour is just enough for a box
  receiveBoxes({1});
  EXPECT_EQ(redReason(), 17);
  lookAtShop();
  EXPECT_EQ(redReason(), 0);
}

TEST_F(Guilds, TheSalaryWaitsAnewEachDay) {
  theGuild();
  today(83, 1);
  receive(msg::GS2U_GuildAllMemberInfo{{{.m_nPlayerID = me}}});  // m_salary 0: they have taken it
  EXPECT_FALSE(salaryWaits());
  // The daily counter falls back to 0 with the new day, while the stored member record still says
  // 0 from yesterday. The counter wins here, so the salary waits.
  today(83, 0);
  EXPECT_TRUE(salaryWaits());
  EXPECT_EQ(redReason(), 5);
  forgetSent();
  // Once the day's values have settled, the manager asks for the member's record again. The dot
  // stays dark until that record brings an amount, here 30.
  eventHub::emit(ServerValueManager::settled);
  EXPECT_FALSE(salaryIsRed());
  sent<msg::U2GS_GetMyGuildMemberInfo>();
  receive(msg::GS2U_GuildAllMemberInfo{{{.m_nPlayerID = me, .m_salary = 30}}});
  EXPECT_TRUE(salaryIsRed());
}

TEST_F(Guilds, BuildingsWaitForTheHallAndFunds) {
  theGuild({.m_guildMoney = 300}, chairman);
  auto canRaise = [](int64_t building) { return nextLevel(building).can(); };
  EXPECT_TRUE(canRaise(hall));
  EXPECT_FALSE(canRaise(altar));  // its next level asks for a higher hall
  theGuild({.m_guildMoney = 299}, chairman);
  EXPECT_FALSE(canRaise(hall));
  theGuild({.m_guildMoney = 300, .m_building_list = {{hall, 2}, {altar, 1}}}, chairman);
  EXPECT_FALSE(canRaise(hall));  // it is the highest
  EXPECT_TRUE(canRaise(altar));
  // The base of 20 members plus 9 from hall level 2 gives 29. A hall of level 1 allows 1 + 1 = 2
  // grand elders, and altar level 1 adds 2 to the 3 basic gifts, which makes 5. A building that
  // isn't in the list has level 0.
  EXPECT_EQ(mostMembers(guildLevel()), 29);
  EXPECT_EQ(mostOfPost(grandElder, 1), 2);
  EXPECT_EQ(buildingLevel(5), 0);
  EXPECT_EQ(giftsLeft(firstGift), 5);
}

TEST_F(Guilds, GiftsAreRewardedAsOftenAsTheyWereGivenButForHelpCoinsBeyondTheDays) {
  theGuild();
  auto rewards = [this] {
    // Three gifts of kind 6 went through. One gives 1 of item 501, 20 of currency 7 and 5 of
    // currency 33, hence 3, 60 and 15.
    receive(msg::GS2U_FeteGodResult{0, 6, 3});
    tick();
    const std::string counts = column("CommonGetGoodsPanel", "Ts_Grid", "Count");
    tick(5);
    return counts;
  };
  EXPECT_EQ(rewards(), "3|60|15");
  // This counter keeps the help coins above its lowest 16 bits. 10 is the limit that GuildHelpPres
  // sets for a player without VIP, so the 15 coins drop out of the list of rewards.
  today(35, 10 << 16);  // the player has earned all help coins that a member can in a day
  EXPECT_EQ(rewards(), "3|60");
  receive(msg::GS2U_FeteGodResult{4, 6, 3});
  EXPECT_NE(floatTexts().find("|"), std::string::npos);  // two texts: the day's limit, and the refusal
}

// Each gift costs 5 and the player has 100, so the VIP level alone decides which buttons show. The
// second gift asks for level 1 and the third for level 3, from GuildSacrifice2_VIP and
// GuildSacrifice3_VIP.
TEST_F(Guilds, SomeGiftsAreForVips) {
  table("GuildSacrifice", "ID SacriType NeedNumber\n6 2 [1000,5]\n7 2 [1000,5]\n8 2 [1000,5]\n");
  table("vipLevelNew", "ID NeedExp\n1 10\n3 50\n");
  theGuild();
  receive(msg::GS2U_currency_list{{{CurrencyType::boundDiamonds, 100}}});
  GuildSacrificePanel.Open();
  tick();
  const auto offers = [this](int64_t vip) {
    receive(msg::GS2U_VipInfoSync{.m_lv = vip, .m_expire_time = 1});
    tick(1);
    std::string all;
    for (int64_t gift : {0, 1, 2})
      all += sees("GuildSacrificePanel", str("Gifts/", gift, "/Btn_Give")) ? "+" : "-";
    return all;
  };
  EXPECT_EQ(offers(0), "+--");
  EXPECT_EQ(read("GuildSacrificePanel", "Gifts/1/Left"), "For VIP 1 and above");
  EXPECT_EQ(offers(1), "++-");
  EXPECT_EQ(offers(3), "+++");
}

// Five gifts are left at 5 each, hence 25 for all. The server's answer and the daily counter
// arrive separately: between them the screen would still offer all five, so a press must send
// nothing until the counter has moved.
TEST_F(Guilds, GiftsGoOutOnceUntilTheyCount) {
  table("GuildSacrifice", "ID SacriType NeedNumber\n6 2 [1000,5]\n");
  theGuild();
  receive(msg::GS2U_currency_list{{{CurrencyType::boundDiamonds, 100}}});
  GuildSacrificePanel.Open();
  tick();
  auto gives = [this] {
    forgetSent();
    press("GuildSacrificePanel", "Gifts/0/Btn_GiveAll");
    return sent<msg::U2GS_FeteGod>().m_feteTimes;
  };
  EXPECT_EQ(read("GuildSacrificePanel", "Gifts/0/Btn_GiveAll"), "Give 5 at once, for 25");
  EXPECT_EQ(gives(), 5);
  receive(msg::GS2U_FeteGodResult{0, 6, 3});
  forgetSent();
  press("GuildSacrificePanel", "Gifts/0/Btn_GiveAll");
  EXPECT_TRUE(sentNothing());
  // Counter 75 now says that 3 were given, which leaves 2 of 5 and frees the button again.
  today(75, 3);
  EXPECT_EQ(gives(), 2);
}

// The answer may come after the player has closed the screen. The reward must still be shown and
// the box marked as taken, so neither may depend on the panel.
TEST_F(Guilds, BoxesAreTakenAlsoOnceTheirScreenHasClosed) {
  player();
  opens({167, 170, 171});
  theGuild({.m_feteValue = 10});
  GuildSacrificePanel.Open();
  tick();
  press("GuildSacrificePanel", "Btn_Take");
  GuildSacrificePanel.Close();
  receive(msg::GS2U_getFeteGodAwardResult{.m_feteIdList = {1}});
  EXPECT_TRUE(isOpen("CommonAnim"));
  EXPECT_FALSE(boxesAreRed());
}

TEST_F(Guilds, WhatWasGivenTodayShowsAtOnce) {
  theGuild();
  GuildSacrificePanel.Open();
  tick();
  text("Guild_GiftsLeft", "{0} left");
  // The panel is already open, so this checks that it redraws when the counter changes: 5 gifts
  // less the 2 given.
  today(75, 2);
  EXPECT_EQ(column("GuildSacrificePanel", "Gifts", "Left"), "3 left");
}

TEST_F(Guilds, MembersComeByWhoIsThereThenByPostThenByWhoLeftLast) {
  receive(msg::GS2U_GuildAllMemberInfo{
      {{.m_nPlayerID = 2, .m_offlineTime = 50},
       {.m_nPlayerID = 3, .m_offlineTime = 90},
       {.m_nPlayerID = me, .m_nRank = elder, .m_bOnline = 1},
       {.m_nPlayerID = 5, .m_nRank = chairman, .m_bOnline = 1},
       {.m_nPlayerID = 6, .m_nRank = elite, .m_battleValue = 9}}});
  auto ids = [](const List<msg::GuildMember>& all) {
    std::string text;
    for (const auto& one : all) text += str(one.m_nPlayerID);
    return text;
  };
  // 5 and 1 are online, chairman before elder. 6 leads the others by post, and 3 comes before 2
  // because the larger m_offlineTime means a later departure.
  EXPECT_EQ(ids(knownMembers()), "51632");
  // 6 has the only battle value. The rest tie and keep the usual order, 5132.
  EXPECT_EQ(ids(sorted(knownMembers(), MemberOrder::battleValue)), "65132");
  EXPECT_EQ(ownPost(), elder);
  player({});
  EXPECT_EQ(ownPost(), member);  // the post in the last guild is forgotten
}

TEST_F(Guilds, NewEnvelopesPopUpUntilTheDaysGoldIsReached) {
  theGuild();
  // The second field says whether the envelope is opened, and a third field of 5 marks the one
  // that comes from the game. The opened one doesn't count, so the popup shows 2.
  const msg::GuildEnvelope one{1, 0, 1}, ofTheGame{2, 0, 5}, opened{3, 1, 1};
  receive(msg::GS2U_sendGuildEnvelopeInfo{{one, ofTheGame, opened}});
  tick();
  EXPECT_EQ(read("GuildRedInMain", "Count"), "2");
  EXPECT_EQ(popup()->m_en_id, 2);  // the newest
  receive(msg::GS2U_sendGuildEnvelopeInfo{{one, ofTheGame, opened, {4, 0, 3}}});
  tick();
  EXPECT_EQ(read("GuildRedInMain", "Count"), "3");
  // Taking envelope 4 removes it, so the list that follows holds nothing the player hasn't heard
  // of already.
  receive(msg::GS2U_get_guild_envelope_result{0, 4});
  const auto heard = headless::announcements().size();
  receive(msg::GS2U_sendGuildEnvelopeInfo{{one, ofTheGame, opened}});
  EXPECT_EQ(headless::announcements().size(), heard);  // no sound, as no envelope is new

  press("GuildRedInMain", "Btn_Take");
  // After each envelope the popup moves on to the next newest unopened one, here from 2 to 1.
  receive(msg::GS2U_get_guild_envelope_result{0, 2});
  EXPECT_EQ(popup()->m_en_id, 1);
  receive(msg::GS2U_get_guild_envelope_result{99, 1});  // refused
  EXPECT_FALSE(isOpen("GuildRedInMain"));
  EXPECT_TRUE(envelopesAreRed());  // the envelope is still there
  // The list still calls the game's envelope unopened. Only the daily counter 10, received next,
  // tells that today's has been taken.
  receive(msg::GS2U_sendGuildEnvelopeInfo{{ofTheGame}});
  EXPECT_TRUE(envelopesAreRed());
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 2, .m_info_list = {{10, 1}}});
  EXPECT_FALSE(envelopesAreRed());  // the player has taken the game's envelope of today
  // 100 is the daily limit for players without VIP, GuildRedPacket_NotVIPNum. A new envelope then
  // no longer pops up.
  today(81, 100);
  receive(msg::GS2U_sendGuildEnvelopeInfo{{{9, 0, 1}}});
  EXPECT_FALSE(popup());
}

TEST_F(Guilds, EnvelopesOpenedQuicklyTellTheirGoldEach) {
  theGuild();
  text("AutoExport1823", "{0} gold");
  receive(msg::GS2U_sendGuildEnvelopeInfo{{{1, 0, 1}, {2, 0, 1}}});
  forgetSent();
  // The second press on envelope 1 comes before any answer and must not become a second request.
  for (int64_t id : {1, 1, 2}) takeEnvelope(id);
  for (int64_t id : {1, 2}) EXPECT_EQ(sent<msg::U2GS_get_guild_envelope>().m_en_id, id);
  receive(msg::GS2U_get_guild_envelope_result{0, 1});
  receive(msg::GS2U_get_guild_envelope_result{0, 2});
  for (int64_t id : {1, 2}) EXPECT_EQ(sent<msg::U2GS_getGuildEnvelopeRecord>().m_en_id, id);
  // Reading the floating texts empties them, so the check below sees just what the records bring.
  floatTexts();
  // These records are matched to the requests in the order they were sent, as they arrive here
  // without an envelope id. Two requests are open, so the third record shows nothing.
  receive(msg::GS2U_sendGuildEnvelopeRecord{.m_money = 30});
  receive(msg::GS2U_sendGuildEnvelopeRecord{.m_money = 40});
  receive(msg::GS2U_sendGuildEnvelopeRecord{.m_money = 50});  // answers no request
  EXPECT_EQ(floatTexts(), "30 gold|40 gold");
}

// The player's own wish stands first. Wishes that have received nothing follow, higher posts first
// and then the earlier time: 6 has post 2, while 5 and 4 share post 1 and 5 wished first. 3 and 2
// come last despite their higher posts, as they have already received pieces.
TEST_F(Guilds, WishesStandInTheOrderInWhichToGive) {
  auto wish = [](int64_t player, int64_t got, int64_t post, int64_t time, List<msg::WishGift> gifts = {}) {
    return msg::GuildWish{
        .m_playerID = player,
        .m_pieceID = 12,
        .m_reciveCount = got,
        .m_give_List = gifts,
        .m_nRank = post,
        .m_wishTime = time};
  };
  receive(msg::GS2U_GetMyGuildWishDataRet{
      {wish(2, 2, 5, 1), wish(3, 1, 4, 1, {{me, "", 1}}), wish(4, 0, 1, 9), wish(5, 0, 1, 8),
       wish(me, 2, 0, 1), wish(6, 0, 2, 9)}});
  auto order = [] {
    std::string players;
    for (const auto& one : wishesInOrder()) players += str(one.m_playerID);
    return players;
  };
  EXPECT_EQ(order(), "165432");
  // The new wish of player 5 replaces the old one instead of standing beside it, and its post 5
  // lifts it above 6. Player 7 joins behind 4, with the lowest post among those who have received
  // nothing.
  receive(msg::GS2U_releaseNewWish{{wish(5, 0, 5, 8), wish(7, 0, 0, 9)}});
  EXPECT_EQ(order(), "1564732");
  receive(msg::GS2U_giveNewPiece{{{8, "Tom", 3}, {9, "Anna", 1}}});
  EXPECT_EQ(wishOf(me)->m_reciveCount, 4);
  // Card 13 can be wished for in GuildMakeWish but has no row in IllustrationsBase, and isn't
  // offered.
  EXPECT_EQ(wishableCards(), (List<int64_t>{12, 11}));
}

// The tempVIP column decides whether a lent level counts. Row 2002 has 1, so card 12 gets the 3 of
// VIP1. Row 2003 has 0, so card 11 stays at the 1 of VIP0 instead of 4.
TEST_F(Guilds, ALentLevelBringsPiecesOnlyWhereItCounts) {
  table("vipLevelNew", "ID\n0\n1\n");
  receive(msg::GS2U_VipInfoSync{.m_lv_tmp = 1, .m_expire_time_tmp = int64_t(noon) + 900});
  EXPECT_EQ(ownWishLimit(12), 3);
  EXPECT_EQ(ownWishLimit(11), 1);
}

TEST_F(Guilds, GiftsAreNewUntilThePlayerLooksAtThem) {
  opens({170});
  auto givenAt = [this](double time) { receive(msg::GS2U_GuildFullInfo{.m_last_give_time = int64_t(time)}); };
  givenAt(noon - 5);
  EXPECT_TRUE(hasNewGifts());
  lookAtGifts();
  // The same time is received once more, as after a new login. Only a gift later than the last
  // look, such as noon + 1, counts as new again.
  givenAt(noon - 5);  // the device remembers that the player has seen it
  EXPECT_FALSE(hasNewGifts());
  givenAt(noon + 1);
  EXPECT_TRUE(hasNewGifts());
}

TEST_F(Guilds, GiftsForAWishThatIsOverAreSeenAtTheWell) {
  opens({170});
  receive(msg::GS2U_GuildFullInfo{.m_last_give_time = int64_t(noon) - 5});
  GuildWishingWellPanel.Open(Callback<>());
  tick();
  receive(msg::GS2U_GetMyGuildWishDataRet{{{.m_playerID = me, .m_pieceID = 12}}});
  EXPECT_TRUE(hasNewGifts()) << "the player hasn't looked who gave";
  // Without an own wish in the list there is nobody left to look up at the well, so the mark must
  // go out by itself or it would stay for good.
  receive(msg::GS2U_GetMyGuildWishDataRet{});
  EXPECT_FALSE(hasNewGifts());
}

TEST_F(Guilds, PiecesAreGivenToWhoWishesForThem) {
  table("GuildMakeWish", "ID PieceID GivenNeedStar GivenNum\n12 20012 1 1");
  const msg::GS2U_GetMyGuildWishDataRet wishes{
      {{.m_playerID = 4, .m_strPlayerName = "Anna", .m_pieceID = 12},
       {.m_playerID = 5, .m_strPlayerName = "Bo", .m_pieceID = 12}}};
  receive(wishes);
  openGiftFor(4);
  tick();
  EXPECT_FALSE(isOpen("GuildGivePiecePanel"));  // the player doesn't own the card
  EXPECT_NE(floatTexts(), "");
  // Player 7 has no wish in the known list. The refusal waits until the server has sent the wishes
  // afresh, hence the receive before the text is read.
  openGiftFor(7);
  receive(wishes);
  EXPECT_EQ(floatTexts(), "They wish for nothing any more.") << "who has left the guild";
  // Giving takes both the card itself and a piece of it in the album's bag, here one of item
  // 20012.
  receive(msg::GS2U_CardSync{{{.m_id = 12, .m_star = 1}}});
  receive(msg::GS2U_item_bag_change{
      .m_bag_type = AlbumManager::bag, .m_capacity = 9, .m_update_item_list = {{1, 20012, 1}}});
  openGiftFor(4);
  tick();
  press("GuildGivePiecePanel", "Btn_Give");
  EXPECT_EQ(sent<msg::U2GS_givePiece>().m_playerID, 4);
  openGiftFor(5);
  tick();
  // This answers the gift to player 4, while the panel already shows player 5. It must not close a
  // panel that has sent nothing yet.
  receive(msg::GS2U_givePieceResult{});
  EXPECT_TRUE(isOpen("GuildGivePiecePanel")) << "another member's wish";
  tick(11);
  press("GuildGivePiecePanel", "Btn_Give");
  EXPECT_EQ(sent<msg::U2GS_givePiece>().m_playerID, 5);
  receive(msg::GS2U_givePieceResult{});
  EXPECT_FALSE(isOpen("GuildGivePiecePanel"));
}

TEST_F(Guilds, AGuildIsFounded) {
  player({});
  openCreation();
  tick();
  press("GuildCreatePanel", "Btn_Create");
  EXPECT_FALSE(floatTexts().empty());  // it needs a name
  // The space at the end is cut off before the name is sent.
  type("GuildCreatePanel", "Name", "Larks ");
  press("GuildCreatePanel", "Btn_Create");
  EXPECT_EQ(sent<msg::U2GS_CreateGuild>().m_strGuildName, "Larks");
  receive(msg::GS2U_CreateGuildResult{});
  tick(0.1);
  EXPECT_FALSE(isOpen("GuildCreatePanel"));
  EXPECT_TRUE(sees("GuildBasePanel", "Own"));
}

TEST_F(Guilds, InvitationsLastHalfAMinute) {
  const msg::GS2U_GuildInviteTip tip{9, "Owls", 4, "Anna"};
  receive(tip);
  EXPECT_FALSE(guild->invitations.empty());
  // Both the clock and the frame time move by 30 seconds, which is just enough for the invitation
  // to lapse.
  headless::clock::set(noon + 30);
  tick(30);
  EXPECT_TRUE(guild->invitations.empty());
  // Where the platform refuses guilds, the invitation isn't stored and the inviter gets a refusal
  // at once.
  headless::platform().refusesGuilds = true;
  receive(tip);
  EXPECT_TRUE(guild->invitations.empty());
  EXPECT_EQ(sent<msg::U2GS_GuildApplyInvite>().m_isAllow, 0);
}

TEST_F(Guilds, WhoHasToWaitIsTheOneWhoWasInvited) {
  text("Guild_InvitedWaits", "{0} waits");
  invite(4, "Anna");
  invite(5, "Bo");
  // The result names no player. It belongs to the oldest open invitation, so Anna is the one to
  // pay for, though Bo was invited last.
  receive(msg::GS2U_GuildInviteResult{.m_limit_timestamp = int64_t(noon) + 60, .m_money = 0});
  tick();
  EXPECT_EQ(read("InvitePlayerJoinGuildClearCDPanel", "Text"), "Anna waits");
  press("InvitePlayerJoinGuildClearCDPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_ClearGuildTime>().m_playerID, 4);
  receive(msg::GS2U_ClearGuildTimeResult{.m_result = 5});
  tick(3);

  // Bo's wait costs 9 bound diamonds and the player has 9 of the other kind, so a question about
  // using those comes up.
  receive(msg::GS2U_currency_list{{{CurrencyType::diamonds, 9}}});
  invite(5, "Bo");
  receive(msg::GS2U_GuildInviteResult{
      .m_limit_timestamp = int64_t(noon) + 60, .m_money_type = CurrencyType::boundDiamonds, .m_money = 9});
  tick();
  press("InvitePlayerJoinGuildClearCDPanel", "Btn_Sure");
  forgetSent();
  // The wait runs out while the question is still open. Agreeing then has to send a plain
  // invitation and no payment.
  tick(60);
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_GuildInvite>().m_playerID, 5) << "nobody has to wait any more";
  EXPECT_TRUE(sentNothing());
}

// The config values are shares of 10000. Order 3 gives 3 x 1 x 1 = 3, and the factor of 1.5 for
// exchanging makes it 4.5. For {4, 2, 2} the exact product is 1.1 x 10 x 2 x 0.5 = 11.
TEST_F(Guilds, PiecesAreWorthWhatTheyAre) {
  EXPECT_EQ(donationScore({3, 1, 1}), 3);
  EXPECT_EQ(exchangeScore({3, 1, 1}), 5);  // 4.5, rounded up
  EXPECT_EQ(clearingScore({4, 2, 2}), 12) << "as the server reckons it, though 11 is exact";
  EXPECT_EQ(bestCleared(), (Grade{4, 1, 1}));
  receive(msg::GS2U_GuildDepotAutoClearStateSync{{1, 6, 2, 3}});
  EXPECT_EQ(bestCleared(), (Grade{6, 2, 3}));
  // The order in EquipBase goes before the one in Item, so the first piece has 3 and not 1. The
  // second has no row in EquipBase and falls back to Item's 4.
  table("EquipBase", "ID Order\n8010201 3");
  table("Item", "ID Order\n8010201 1\n8010301 4");
  EXPECT_EQ(gradeOf({.m_cfg_id = 8010201, .m_character = 1, .m_star = 1}), (Grade{3, 1, 1}));
  EXPECT_EQ(gradeOf({.m_cfg_id = 8010301, .m_character = 1, .m_star = 1}), (Grade{4, 1, 1}));
}

// Noon less 43200 seconds is midnight, so a time is given in seconds of the day. The start belongs
// to the span and the end doesn't: 36000, which is 10:00, is already over, while 72000, 20:00,
// runs. 32700 is 9:05 and 75600 is 21:00.
TEST_F(Guilds, DoubleTimeEndsOnTheMinute) {
  auto at = [](int64_t second) {
    timer::set_cur_ser_time(noon - 43200 + double(second));
    return doubleTime();
  };
  EXPECT_TRUE(at(35999).runs);
  EXPECT_FALSE(at(36000).runs);
  EXPECT_TRUE(at(72000).runs);
  EXPECT_EQ(at(0).start1 + " " + at(0).end2, "9:05 21:00");
}

TEST_F(Guilds, LeavingForgetsTheGuildAndAnotherAccountAllOfIt) {
  // The announcement comes before any details of the guild are known, and has to be harmless then.
  receive(msg::GS2U_GuildAnnouncementChanged{"Nobody hears it."});
  theGuild({.m_strGuildName = "Larks", .m_guildMoney = 5});
  receive(msg::GS2U_GuildDepotAutoClearStateSync{{1, 6, 2, 3}});
  openGuildOrList();
  tick();
  receive(msg::GS2U_RequestGuildQuitResult{1});
  EXPECT_FALSE(isOpen("GuildBasePanel"));
  EXPECT_EQ(funds(), 0);
  EXPECT_FALSE(clearsStorage());
  // Wishes also have to go when the account changes without the player leaving a guild, so they
  // are filled again before the account is forgotten.
  receive(msg::GS2U_GetMyGuildWishDataRet{{{.m_playerID = 4}}});
  DungeonManager::forgetAccount();
  EXPECT_TRUE(guild->wishes.empty());
}

TEST_F(Guilds, WhoWasThrownOutWhileTheConnectionWasLostHasLeft) {
  theGuild({.m_guildMoney = 5});
  openGuildOrList();
  tick();
  // The same guild in a repeated record must not count as leaving, or each reconnection would
  // close the screen. A record without a guild does what a quit message would do.
  player();  // each new connection begins with the player's record
  EXPECT_TRUE(isOpen("GuildBasePanel"));
  player({});
  EXPECT_FALSE(isOpen("GuildBasePanel"));
  EXPECT_EQ(funds(), 0);
}

struct Invited : InGame {
  Invited() : InGame(80, [] { table("globalSetup", "ID Param\nGuildQuitTime 86400"); }) {}
  // Goes the player's way from the menu entry to the accepted question. The ticks let the entry
  // and the question appear before they are pressed or read.
  void accept(std::string_view question) {
    tick(1);
    press("MainMenuPanelDy", "A guild invites you");
    tick();
    EXPECT_EQ(read("NewConfirm", "Content"), question);
    press("NewConfirm", "Accept");
    tick();
  }
};

TEST_F(Invited, TheInvitationGoesWithTheGoodAnswer) {
  receive(msg::GS2U_GuildInviteTip{9, "Owls", 4, "Anna"});
  receive(msg::GS2U_GuildInviteTip{8, "Cats", 5, "Bo"});
  accept("Anna invites you to Owls.");
  EXPECT_EQ(sent<msg::U2GS_GuildApplyInvite>(), (msg::U2GS_GuildApplyInvite{1, 9, 4}));
  accept("Bo invites you to Cats.");
  // The answers carry no guild and are matched in the order of the acceptances. The refusal is for
  // Owls and the success for Cats, so the invitation to Owls is offered again.
  receive(msg::GS2U_GuildApplyInviteResult{.m_result = 7});
  receive(msg::GS2U_GuildApplyInviteResult{});
  accept("Anna invites you to Owls.");
  tick(1);
  EXPECT_FALSE(sees("MainMenuPanelDy", "A guild invites you"));

  // The player left a guild a minute ago and has to wait a day, so accepting first leads to the
  // payment. The invitation has to survive that detour, and goes out for guild 7 once the payment
  // is confirmed.
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80, .m_quitTime = int64_t(timer::time()) - 60});
  receive(msg::GS2U_GuildInviteTip{7, "Mice", 6, "Cora"});
  forgetSent();
  accept("Cora invites you to Mice.");
  press("ApplyGuildPanel", "Btn_Sure");
  tick(9);
  receive(msg::GS2U_ClearGuildTimeResult{});
  tick(25);
  EXPECT_EQ(sent<msg::U2GS_GuildApplyInvite>().m_guildID, 7);
}

}  // namespace
