#include "features/wars/border/BorderInvasionManager.h"

#include "host/PlayerPrefs.h"
#include "tests/Game.h"

using namespace BorderInvasionManager;

namespace {

struct Border : InGame {
  Border() {
    table(
        "BorderBattleBase",
        "ID InitialTime Monster MonsterBorn MonsterAttr CursedLimit SeasonLimit\n"
        "2109001 600 [[1,71],[2,72]] [[2,30.5,31,90],[1,10,11.5,0]] [[1,0,0,0,0,300],[2,0,0,0,1,10]] 40 3");
    table(
        "BorderRankAward",
        "WorldLevel Season Rank CommonAward HighAward Mark\n"
        "0 3 5 [] [] 0\n0 3 6 [] [] 0\n100 3 100 [] [] 0\n100 3 250 [] [] 1\n"
        "150 3 7 [] [] 0\n0 2 8 [] [] 0\n100 2 9 [] [] 0");
    table("BorderMertialAward", "WorldLevel Season Mertial CommonAward HighAward Mark\n0 3 40 [] [] 0");
    table("BorderBuyPoint", "ID PointNum Type\n1 50 [0,20]\n2 70 [0,30]");
    PlayerPrefs::SetInt("ServerID", 12);
    forgetSent();
  }

  void season(int64_t number, int64_t worldLevel = 120) {
    receive(msg::GS2U_border_war_season_info{1000, 2000, worldLevel, number});
  }
  static std::string steps(Points points) {
    std::string all;
    for (const auto& step : track(points).steps) all += str(step.threshold, step.taken ? "+ " : " ");
    return all;
  }
};

TEST_F(Border, ASeasonBringsTheAwardsOfItsWorldLevel) {
  season(0);
  EXPECT_EQ(TheSeason(), 1);
  season(5);
  EXPECT_EQ(TheSeason(), 5);
  EXPECT_EQ(steps(conquest), "100 250 ") << "later seasons use the last one's";
  EXPECT_EQ(steps(honor), "40 ");
  season(3, 99);
  EXPECT_EQ(steps(conquest), "5 6 ");
  season(2, 100);
  EXPECT_EQ(steps(conquest), "9 ");
  EXPECT_EQ(steps(honor), "");
  sent<msg::U2GS_border_war_bp_info_req>();
}

TEST_F(Border, StepsAreTakenOnceTheServerSaysSo) {
  season(3);
  EXPECT_FALSE(hasAward(conquest));
  receive(msg::GS2U_border_war_bp_info{80, 20, 39, 0, {{conquest, 0, {}}}});
  EXPECT_TRUE(hasAward(conquest));
  EXPECT_FALSE(hasAward(honor)) << "one point is missing";
  forgetSent();

  claim(conquest, 100), claim(conquest, 100);
  EXPECT_EQ(sent<msg::U2GS_border_war_bp_award>(), (msg::U2GS_border_war_bp_award{conquest, 100}));
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_border_war_bp_award_ret{.m_type = conquest});
  sent<msg::U2GS_border_war_bp_info_req>();
  receive(msg::GS2U_border_war_bp_info{80, 20, 40, 0, {{conquest, 1, {100}}}});
  EXPECT_EQ(steps(conquest), "100+ 250 ");
  EXPECT_TRUE(track(conquest).hasToken);
  EXPECT_FALSE(track(honor).hasToken);
  EXPECT_TRUE(hasAward(honor));
  receive(msg::GS2U_border_war_bp_info{80, 20, 40, 0, {{honor, 0, {40}}}});
  EXPECT_EQ(steps(conquest), "100+ 250 ") << "nothing new of it";
  EXPECT_FALSE(hasAward(honor));
}

TEST_F(Border, BoughtPointsCountOnce) {
  season(3);
  receive(msg::GS2U_border_war_bp_info{1, 2, 3, 4, {}});
  buyPoints(conquest, 3), buyPoints(conquest, 3);
  receive(msg::GS2U_border_war_bp_score_buy_ret{.m_type = conquest});
  EXPECT_EQ(track(conquest).bought, 152);
  buyPoints(honor, 2);
  receive(msg::GS2U_border_war_bp_info{1, 152, 3, 144, {}});  // ahead of the answer
  receive(msg::GS2U_border_war_bp_score_buy_ret{.m_type = honor});
  EXPECT_EQ(track(honor).bought, 144);
  buyPoints(honor, 9);
  receive(msg::GS2U_border_war_bp_score_buy_ret{5, honor});
  EXPECT_EQ(track(honor).bought, 144) << "refused";
  EXPECT_EQ(track(conquest).bought, 152);
}

TEST_F(Border, GuardsStandWhereTheTableSays) {
  const auto all = guards();
  ASSERT_EQ(all.size(), 2);
  EXPECT_EQ(all[0].boss, 71);
  EXPECT_EQ(all[0].z, 11.5);
  EXPECT_EQ(all[1].x, 30.5);
  EXPECT_EQ(guardLevel(1), 300);
  EXPECT_EQ(guardLevel(2), 80);
  table("FunctionFore", "ID Oder TimeStart TimeEnd\n330 1 43200 45000\n330 2 72000 73800\n332 1 50000 50600");
  EXPECT_EQ(guardTimes(), "12:10、20:10");
  table(
      "BorderMonster",
      "Monster Map Integral CursedValue\n71 2109001 [2,1250,0] [[1,8]]\n72 2109001 [1,0,300] []");
  EXPECT_EQ(guardScore(71), "12%");
  EXPECT_EQ(guardScore(72), "300");
  EXPECT_EQ(guardScore(73), "0");
  EXPECT_EQ(guardCurse(71), 8);
  EXPECT_EQ(guardCurse(72), 0);
}

}  // namespace
