/*
 * Checks the player's record: server messages fill it, events tell its listeners, and values go on
 * to the headless host and the main screen. Prices are checked against the purse, where diamonds
 * can make up for missing bound diamonds, at once or after the player agrees. The order of
 * messages matters, because a change is measured against what the record held before it.
 */
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "core/Module.h"
#include "core/timer.h"
#include "features/login/LoginState.h"
#include "headless/HostAnnouncements.h"
#include "headless/LocalPlayer.h"
#include "headless/Platform.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "schema/PlayerInfo.h"
#include "schema/RecruitmentManager.h"
#include "schema/SkillManager.h"
#include "screens/detours.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/SkillManager.h"
#include "shared/start/SessionManager.h"
#include "shared/tasks/RecruitmentManager.h"
#include "tests/Game.h"

using namespace PlayerInfo;

namespace {

struct PlayerTest : Game {
  PlayerTest() { SessionManager::beginSession(); }

  // Among the indexes used below, 5 is the career, 6 the level, 9 the energy and 33 the battle
  // value.
  void change(int64_t index, int64_t value) {
    receive(msg::PlayerBasePropertyChanged{.m_index = index, .m_value = value});
  }
  void currency(int64_t type, int64_t amount) {
    receive(msg::GS2U_currency_update{.m_currency = {.m_id = type, .m_value = amount}});
  }
  void hold(int64_t boundDiamonds, int64_t diamonds) {
    currency(CurrencyType::boundDiamonds, boundDiamonds);
    currency(CurrencyType::diamonds, diamonds);
  }

  // Notes in `told` each of these events as it comes, with its argument if that is a whole number, and in
  // `levelThen` the level that its handlers read.
  void listen(std::initializer_list<std::string_view> events) {
    for (auto event : events)
      heard_.push_back(eventHub::subscribe(event, [this, event](const Value& argument) {
        told += str(told.empty() ? "" : " ", event, argument.isWhole() ? str("=", argument.whole()) : "");
        levelThen = me().level;
      }));
  }
  std::string told;
  int64_t levelThen = 0;

 private:
  // Declared last, so it is destroyed first and the subscriptions end before told and levelThen,
  // which the handlers write to.
  std::vector<Subscription> heard_;
};

TEST_F(PlayerTest, LoginFillsTheRecord) {
  listen({"Player_OnLevelChange"});
  // The id is too large for a double to hold exactly, so a detour through one would show.
  // res_point is cut to whole hundreds, 1299 to 12. camp carries two numbers, 3 above the low 16
  // bits and 2 in them.
  receive(msg::PlayerBaseInfo{
      .m_id = 0x7000000000000001,
      .m_name = "Mira",
      .m_level = 80,
      .m_suitLevel = 4,
      .m_suitQuality = 5,
      .m_res_point = 1299,
      .m_expandInfo = {{.m_type = 2, .m_expandTimes = 5}, {.m_type = 9, .m_expandTimes = 1}},
      .m_camp = 3 << 16 | 2});
  EXPECT_EQ(told, "Player_OnLevelChange");
  EXPECT_EQ(levelThen, 1) << "who hears of the level still reads the old one";
  EXPECT_EQ(me().id, 0x7000000000000001);
  EXPECT_EQ(PlayerInfo::record().levelBefore, 80);
  EXPECT_EQ(PlayerInfo::record().res_point, 12);
  EXPECT_EQ(PlayerInfo::record().artifactCamp, 3);
  EXPECT_EQ(PlayerInfo::record().artifactCampLevel, 2);
  // Types 1, 3, 4 and 14 stand at 0 though the server left them out, and type 9 is added because
  // it was told.
  EXPECT_EQ(
      PlayerInfo::record().bagExpansions,
      (std::map<int64_t, int64_t>{{1, 0}, {2, 5}, {3, 0}, {4, 0}, {9, 1}, {14, 0}}));
  EXPECT_EQ(headless::localPlayer::title(), "Mira");
  EXPECT_EQ(headless::localPlayer::props().at("30"), 4) << "how far its equipment is strengthened shows";
  EXPECT_EQ(headless::localPlayer::props().at("31"), 5);
}

TEST_F(PlayerTest, AnotherCharacterInheritsNothing) {
  receive(msg::PlayerBaseInfo{.m_id = 1});
  hold(500, 500);
  setBattleProp({{.m_index = 2, .m_value = 70}});
  receive(msg::PlayerBaseInfo{.m_id = 1});
  EXPECT_EQ(PlayerInfo::purse().diamonds, 500) << "the same one logs in again";
  LoginState::enterGame(1);
  EXPECT_EQ(PlayerInfo::purse().diamonds, 500);
  receive(msg::GS2U_SelPlayerResult{5});
  // Entering with another id clears the purse and the battle properties before a PlayerBaseInfo of
  // that character comes. The same id, above, keeps them.
  LoginState::enterGame(2);
  EXPECT_EQ(PlayerInfo::purse().diamonds, 0);
  EXPECT_EQ(getBattleProp(2), 0);
}

TEST_F(PlayerTest, AnotherAccountInheritsNothing) {
  receive(msg::PlayerBaseInfo{.m_id = 1});
  receive(msg::GS2U_SurrenderInfo{.m_finishList = {{51, 2}}});
  receive(msg::GS2U_StudySkillResult{.m_newSkillList = {{1, 100, 1}}});
  hold(500, 500);
  setWedding({.m_otherPlayerID = 5, .m_otherPlayerName = "Tom"});
  EXPECT_EQ(headless::localPlayer::title(), " & Tom");
  callByPath("FBManager.SwitchAccount");
  EXPECT_EQ(headless::localPlayer::title(), "");
  EXPECT_TRUE(RecruitmentManager::recruitProgress().empty());
  EXPECT_TRUE(SkillManager::learnedSkills().empty());
  // The clearing happens at the switch, not at the login. These 30 diamonds come in between, and a
  // login that cleared the purse would lose them.
  currency(CurrencyType::diamonds, 30);
  receive(msg::PlayerBaseInfo{.m_id = 2});
  EXPECT_EQ(PlayerInfo::purse().diamonds, 30) << "the server may tell of money first";
  EXPECT_EQ(PlayerInfo::purse().boundDiamonds, 0);
}

TEST_F(PlayerTest, ALevelIsGained) {
  table("ExpDistribution", "ID Attribute\n80 [[2,500],[14,9]]\n81 [[2,520],[14,9]]\n82 [[2,520],[14,9]]");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 81});
  change(6, 82);
  EXPECT_FALSE(isOpen("AttrChangeTweenPanel")) << "nothing was gained";
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80});
  change(6, 81);
  EXPECT_TRUE(isOpen("AttrChangeTweenPanel"));
  EXPECT_EQ(PlayerInfo::record().levelBefore, 80);
  EXPECT_EQ(me().level, 81);
  EXPECT_EQ(PlayerPrefs::GetString("playerlevel"), "81");
}

TEST_F(PlayerTest, EveryChangeReachesTheHost) {
  listen({"ioc_lbrp"});
  change(250, 7);
  EXPECT_EQ(headless::localPlayer::props().at("250"), 7);
  EXPECT_EQ(told, "ioc_lbrp");

  change(5, 1004);
  // The same career again is no change; if it counted, oldCareer would be 1004 here.
  change(5, 1004);
  EXPECT_EQ(PlayerInfo::record().oldCareer, 0);
  change(5, 1005);
  EXPECT_EQ(PlayerInfo::record().oldCareer, 1004);
}

TEST_F(PlayerTest, EnergyIsFullLater) {
  table("globalSetup", "ID Param\nEnergyMax 100\nEnergyTime 6");
  timer::set_cur_ser_time(100);  // the last step of recovery was at 0
  change(9, 95);
  // Five points are missing at 6 minutes each, which is 1800 seconds, and 100 of them have passed
  // since the last step, so 1700 are left.
  EXPECT_EQ(headless::platform().pushTimes.at(PlatformToGame::energyIsFull), 5 * 6 * 60 - 100);
}

// Prices

struct Price {
  // Type 0 is bound diamonds and 11 is diamonds. fillCost is an amount of diamonds kept back.
  // answer is what the callback hears, the verdict and the extra diamonds; check is what the call
  // returns, and it names the shortfall of bound diamonds even when the verdict is 2, not enough.
  int64_t boundDiamonds, diamonds, type, cost, fillCost;
  std::string answer;
  CostCheck check;
};

TEST_F(PlayerTest, APriceIsChecked) {
  // 60 against 100 lacks 40. Of 50 diamonds, 20 kept back leave 30, too few, while 10 kept back
  // leave exactly enough. INT64_MAX less -9 would overflow, so the shortfall stops at INT64_MAX.
  // The last two amounts differ by 1, which a double would lose.
  for (const Price& price : {
           Price{100, 0, 0, 100, 0, "1 0", {true, 0}},
           Price{60, 50, 0, 100, 0, "1 40", {true, 40}},
           Price{60, 50, 1000, 100, 0, "1 40", {true, 40}},  // the currency's item
           Price{60, 50, 0, 100, 20, "2 0", {false, 40}},    // 20 diamonds are spent elsewhere
           Price{60, 50, 0, 100, 10, "1 40", {true, 40}},
           Price{60, 10, 0, 100, 0, "2 0", {false, 40}},
           Price{100, 99, 11, 100, 0, "2 0", {false, 0}},  // nothing makes up for diamonds
           Price{0, 0, 24, 1, 0, "2 0", {false, 0}},       // no such currency
           Price{9, 9, 0, -1, 0, "2 0", {false, 0}},
           Price{-9, 9, 0, INT64_MAX, 0, "2 0", {false, INT64_MAX}},
           Price{0x7000000000000001, 0, 0, 0x7000000000000002, 0, "2 0", {false, 1}},
       }) {
    hold(price.boundDiamonds, price.diamonds);
    std::string answer;
    // Without a question to the player the callback runs before checkCurrencyEnough returns, so it
    // can write to this local.
    auto hear = [&](CostVerdict code, int64_t extra) { answer += str(code, " ", extra); };
    auto check = checkCurrencyEnough(price.type, price.cost, hear, false, price.fillCost);
    EXPECT_EQ(check, price.check) << price.cost << " of " << price.type;
    EXPECT_EQ(answer, price.answer) << price.cost << " of " << price.type;
  }
}

struct Asking : PlayerTest {
  Asking() {
    text("SURE", "Yes");
    text("CANCEL", "No");
    receive(msg::PlayerBaseInfo{.m_id = 7});
    hold(60, 50);
  }
  void ask() {
    checkCurrencyEnough(
        0, 100, [this](CostVerdict code, int64_t extra) { answers += str(code, " ", extra, "|"); }, true);
    tick();
  }
  std::string answers;
};

TEST_F(Asking, DiamondsMakeUpForBoundOnesOnceThePlayerAgrees) {
  text("Gold_Uesup_Text3", "{0} on top");
  const auto tipOf = [this](int64_t cost) {
    callFeature("PlayerInfo.CheckCurrencyEnough", {0, cost, true});
    return floatTexts();
  };
  // Just the middle price gives a tip: 60 is covered, and 111 lacks 51 where 50 diamonds are held.
  EXPECT_EQ(tipOf(60) + tipOf(100) + tipOf(111), "40 on top");
  ask();
  EXPECT_EQ(answers, "");
  press("NewConfirm", "No");
  EXPECT_EQ(answers, "3 0|");
  ask();
  press("NewConfirm", "Toggle");  // ask no more today
  press("NewConfirm", "Yes");
  ask();
  // 3 is a refusal and 4 a consent. After the toggle the last ask is answered with 4 and no
  // question, and the tip below stays silent too.
  EXPECT_EQ(answers, "3 0|4 40|4 40|");
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_EQ(tipOf(100), "");
}

TEST_F(Asking, TheAnswerCountsForWhatThePlayerHoldsByThen) {
  ask();
  hold(80, 50);
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|") << "fewer diamonds than agreed are needed";

  ask();
  // The player was asked about 20, since 80 were held then. Now 45 are missing, and the consent
  // doesn't cover that.
  hold(55, 50);
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|") << "more than agreed: the player is asked again";
  tick();
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|4 45|");

  ask();
  hold(55, 44);
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|4 45|2 0|");
}

TEST_F(PlayerTest, TheHostAsksForAPriceToo) {
  hold(60, 50);
  // A number in a string counts as a number. Other text and an empty value are answered with not
  // enough.
  for (Value cost : {Value(60), Value("100"), Value("much"), Value()})
    callByPath("PlayerInfo.HostCallCheckCurrencyEnough", std::array<Value, 3>{0, cost, false});
  std::string heard;
  for (const auto& asked : std::exchange(headless::announcements(), {})) heard += asked.text + "|";
  EXPECT_EQ(
      heard,
      "price: enough, 0 diamonds on top|price: enough, 40 diamonds on top|"
      "price: not enough, 0 diamonds on top|price: not enough, 0 diamonds on top|");
}

TEST_F(PlayerTest, CoinsThatCameAreShown) {
  text("MainGetGold", "Coins ");
  listen({"ioc_money_change", "Player_MoneyChange"});
  currency(1, 500);
  currency(1, 800);
  // The drop from 800 to 300 sends both events but announces nothing.
  currency(1, 300);
  using headless::HostAnnouncement;
  EXPECT_EQ(
      headless::announcements(),
      (std::vector<HostAnnouncement>{
          {HostAnnouncement::localInfo, "Coins +500"}, {HostAnnouncement::localInfo, "Coins +300"}}));
  EXPECT_EQ(told.size(), 3 * std::string_view("ioc_money_change Player_MoneyChange ").size() - 1);
  headless::announcements().clear();
}

// Battle properties and battle value

TEST_F(PlayerTest, TheValuesOfTheLevelBeforeAreKept) {
  auto hitPoints = [](int64_t value) { setBattleProp({{.m_index = 2, .m_value = value}}); };
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80});
  hitPoints(500);
  EXPECT_EQ(PlayerInfo::record().hpBefore, 500) << "the first values have none before them";
  change(6, 81);
  // The first values after the new level move the 500 to hpBefore. 530 comes on the same level and
  // leaves it alone.
  hitPoints(520);
  hitPoints(530);
  EXPECT_EQ(PlayerInfo::record().hpBefore, 500);
  setBattleProp({{.m_index = 50, .m_value = 9}});
  EXPECT_EQ(campAttributes().at(50), 9);
  EXPECT_EQ(PlayerInfo::record().hp, 530);
}

TEST_F(PlayerTest, ARisenBattleValueShows) {
  listen({"battlevalueChage"});
  change(33, 900);
  EXPECT_FALSE(isOpen("FPChangeShow")) << "it hasn't risen, it was unknown";
  holdBattleValue(true);
  change(33, 950);
  change(33, 980);
  EXPECT_FALSE(isOpen("FPChangeShow"));
  holdBattleValue(false);
  // While the value is held back, events go out but the show waits. On release 980 is told once
  // more, and the gain counts from 950, the value before it, not from 900.
  EXPECT_EQ(read("FPChangeShow", "Gain"), "+30");
  change(33, 1000);
  detours::cover(0);  // as if an NPC speaks
  detours::uncover();
  EXPECT_EQ(read("FPChangeShow", "Gain"), "+50") << "what follows at once is the same gain";
  tick(3);
  change(33, 1010);
  EXPECT_EQ(read("FPChangeShow", "Gain"), "+10");
  tick(3);
  change(33, 880);
  EXPECT_FALSE(isOpen("FPChangeShow"));
  EXPECT_EQ(
      told,
      "battlevalueChage=900 battlevalueChage=950 battlevalueChage=980 battlevalueChage=980 "
      "battlevalueChage=1000 battlevalueChage=1010 battlevalueChage=880");
}

TEST_F(PlayerTest, GrowthSystemsHearOfTheirBattleValues) {
  listen({"WingFlyPanel_RefreshWingFlyBattleValue", "WingSoulPanel_RefreshWingSoulBattleValue"});
  receive(msg::GS2U_BattleValuePartSync{.m_list = {{.m_index = 5, .m_value = 120}}});
  EXPECT_EQ(battleValueFrom(5), 120);
  EXPECT_EQ(told, "WingSoulPanel_RefreshWingSoulBattleValue WingFlyPanel_RefreshWingFlyBattleValue");
}

TEST_F(PlayerTest, TheMainScreenShowsALivingPlayer) {
  MainMenuManager::showPanel();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_level = 9, .m_battleValue = 700});
  EXPECT_EQ(read("PlayerHeadPanel", "Player/Name"), "Mira");
  change(6, 10);
  EXPECT_EQ(read("PlayerHeadPanel", "Player/Level"), "Lv. 10");
  change(33, 800);
  EXPECT_EQ(read("PlayerHeadPanel", "Player/BattleValue"), "800");
  currency(CurrencyType::diamonds, 25);
  // The head panel changes with the message, while the money is read after a tick.
  tick();
  EXPECT_EQ(read("NewMainMenuPanel", "Money/Diamonds"), "25");
}

}  // namespace
