/*
 * Tests the player's record and what hangs on it: currencies and prices, battle values, levels,
 * skills, milestones and buffs. Server messages go in through receive; the tests then read the
 * record, the events that were raised, the open panels and what the host was asked for. PlayerTest
 * offers short ways to send common messages and to note events, and the fixtures for prices,
 * skills and milestones prepare their tables and state on top of it or of Game's helpers. Many
 * tests log in first, as a login decides whether older values are kept.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "headless/Asked.h"
#include "headless/LocalPlayer.h"
#include "headless/Platform.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "manager/BuffShowManager.h"
#include "manager/MainMenuManager.h"
#include "manager/MaxLevelManager.h"
#include "manager/MsgManager.h"
#include "manager/PlayerInfo.h"
#include "manager/SkillManager.h"
#include "manager/SurrenderManager.h"
#include "manager/WorldLevelManager.h"
#include "schema/ActionHintInfoManager.h"
#include "schema/PlayerInfo.h"
#include "schema/SurrenderManager.h"
#include "tests/Game.h"

using namespace PlayerInfo;

namespace {

struct PlayerTest : Game {
  PlayerTest() { MsgManager::initGlobalMsg(); }

  // Properties go by number: 5 is the career, 6 the level, 9 the energy and 33 the battle value.
  void change(int64_t index, int64_t value) {
    receive(msg::PlayerBasePropertyChanged{.m_index = index, .m_value = value});
  }
  void currency(int64_t type, int64_t amount) {
    receive(msg::GS2U_currency_update{.m_currency = {.m_id = type, .m_value = amount}});
  }
  void hold(int64_t boundDiamonds, int64_t diamonds) {
    currency(CurrencyType::goldBind, boundDiamonds);
    currency(CurrencyType::gold, diamonds);
  }

  // Names of events as they come, with the level that their handlers read.
  void listen(std::initializer_list<std::string_view> events) {
    for (auto event : events)
      heard_.push_back(iochandler::subscribe(event, [this, event](const Value& argument) {
        // Whole numbers are noted with the name, as in "battlevalueChage=900"; other arguments
        // leave the bare name.
        told += str(told.empty() ? "" : " ", event, argument.isWhole() ? str("=", argument.whole()) : "");
        levelThen = me().level;
      }));
  }
  std::string told;
  int64_t levelThen = 0;

 private:
  // Declared last and so destroyed first, before the string and the level that the handlers write
  // to.
  std::vector<Subscription> heard_;
};

TEST_F(PlayerTest, LoginFillsTheRecord) {
  listen({"Player_OnLevelChange"});
  // The id needs 63 bits; passing through a double would lose its final 1.
  receive(msg::PlayerBaseInfo{
      .m_id = 0x7000000000000001,
      .m_name = "Mira",
      .m_level = 80,
      .m_res_point = 1299,
      .m_expandInfo = {{.m_type = 2, .m_expandTimes = 5}, {.m_type = 9, .m_expandTimes = 1}},
      .m_camp = 3 << 16 | 2});
  EXPECT_EQ(told, "Player_OnLevelChange");
  EXPECT_EQ(levelThen, 1) << "who hears of the level still reads the old one";
  EXPECT_EQ(me().id, 0x7000000000000001);
  EXPECT_EQ(me().level_, 80);
  // Only whole hundreds are kept: 1299 gives 12.
  EXPECT_EQ(me().res_point, 12);
  // One number carries both: 3 in the bits from 16 up, 2 in the lower ones.
  EXPECT_EQ(me().articamp, 3);
  EXPECT_EQ(me().articampLevel, 2);
  // The kinds 1, 2, 3, 4 and 14 are present with 0 even if the server doesn't name them; 9 is
  // there because it did.
  EXPECT_EQ(me().m_expandInfo, (std::map<int64_t, int64_t>{{1, 0}, {2, 5}, {3, 0}, {4, 0}, {9, 1}, {14, 0}}));
  EXPECT_EQ(headless::localPlayer::title(), "Mira");
}

TEST_F(PlayerTest, AnotherCharacterInheritsNothing) {
  receive(msg::PlayerBaseInfo{.m_id = 1});
  hold(500, 500);
  setBattleProp({{.m_index = 2, .m_value = 70}});
  receive(msg::PlayerBaseInfo{.m_id = 1});
  EXPECT_EQ(me().gold, 500) << "the same one logs in again";
  // A different id clears currencies and battle properties, which the repeated login above kept.
  receive(msg::PlayerBaseInfo{.m_id = 2});
  EXPECT_EQ(me().gold, 0);
  EXPECT_EQ(getBattleProp(2), 0);
}

TEST_F(PlayerTest, AnotherAccountInheritsNothing) {
  receive(msg::PlayerBaseInfo{.m_id = 1});
  receive(msg::GS2U_SurrenderInfo{.m_finishList = {{51, 2}}});
  receive(msg::GS2U_StudySkillResult{.m_newSkillList = {{1, 100, 1}}});
  hold(500, 500);
  PushCallFunction("FBManager.SwitchAccount");
  EXPECT_TRUE(SurrenderManager::hero().empty());
  EXPECT_TRUE(SkillManager::getSkillListByCareer().empty());
  // Comes after the switch but before the new character is known. The login that follows must keep
  // it, although its id differs from the last one.
  currency(CurrencyType::gold, 30);
  receive(msg::PlayerBaseInfo{.m_id = 2});
  EXPECT_EQ(me().gold, 30) << "the server may tell of money first";
  EXPECT_EQ(me().goldBind, 0);
}

TEST_F(PlayerTest, ALevelIsGained) {
  // From 80 to 81 the attribute 2 grows by 20; from 81 to 82 nothing grows, so no panel opens.
  table("ExpDistribution", "ID Attribute\n80 [[2,500],[14,9]]\n81 [[2,520],[14,9]]\n82 [[2,520],[14,9]]");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 81});
  change(6, 82);
  EXPECT_FALSE(isOpen("AttrChangeTweenPanel")) << "nothing was gained";
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80});
  change(6, 81);
  EXPECT_TRUE(isOpen("AttrChangeTweenPanel"));
  // The name with the underscore holds the level before the change.
  EXPECT_EQ(me().level_, 80);
  EXPECT_EQ(me().level, 81);
  EXPECT_EQ(PlayerPrefs::GetString("playerlevel"), "81");
}

TEST_F(PlayerTest, EveryChangeReachesTheHostAndTheScreenThatFollows) {
  int64_t followed = 0;
  auto following = setUpdateBasePropCallBack([&] { ++followed; });
  listen({"ioc_lbrp"});
  change(250, 7);
  // The host's copy is keyed by the number as text.
  EXPECT_EQ(headless::localPlayer::props().at("250"), 7);
  EXPECT_EQ(told, "ioc_lbrp");
  EXPECT_EQ(followed, 1);

  change(5, 1004);
  // Repeating the career must not make 1004 the old one as well.
  change(5, 1004);
  EXPECT_EQ(me().oldcareer, 0);
  following.end();
  change(5, 1005);
  EXPECT_EQ(me().oldcareer, 1004);
  // Counts 250 and both changes to 1004; the last change came after the subscription ended.
  EXPECT_EQ(followed, 3);
}

TEST_F(PlayerTest, EnergyIsFullLater) {
  table("globalSetup", "ID Param\nEnergyMax 100\nEnergyTime 6");
  // The clock has to be set first, as the reminder is computed when the energy arrives: 5 missing
  // points of 6 minutes are 1800 seconds, less the 100 already gone, so 1700.
  timer::set_cur_ser_time(100);  // the last step of recovery was at 0
  change(9, 95);
  EXPECT_EQ(headless::platform().pushTimes.at(PlatformToGame::energyIsFull), 5 * 6 * 60 - 100);
}

// Prices

struct Price {
  // The first two are what the player holds. fillCost is the part of the diamonds that can't fill
  // the gap.
  int64_t boundDiamonds, diamonds, type, cost, fillCost;
  // What the callback hears, as code and diamonds on top: 1 is enough, 2 is not.
  std::string answer;
  // What the call returns. On failure it can still tell the gap, where the callback hears 0.
  CostCheck check;
};

TEST_F(PlayerTest, APriceIsChecked) {
  // With 60 bound diamonds a price of 100 lacks 40. Of 50 diamonds 20 are reserved, so 30 don't
  // cover it, while reserving 10 leaves exactly 40. The largest price against -9 would overflow
  // the gap, which stops at INT64_MAX; the two huge numbers differ by 1, which a double couldn't
  // tell.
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
    auto hear = [&](GCCode code, int64_t extra) { answer += str(code, " ", extra); };
    // The false means that no question is put to the player, so the answer is there when the call
    // returns.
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
    // A price of 100 then lacks 40, which the 50 diamonds can cover, so the player has to be
    // asked.
    hold(60, 50);
  }
  void ask() {
    // The true allows the question. The callback may run much later, when a button is pressed, so
    // it writes to a member and not to a local.
    checkCurrencyEnough(
        0, 100, [this](GCCode code, int64_t extra) { answers += str(code, " ", extra, "|"); }, true);
    tick();
  }
  std::string answers;
};

TEST_F(Asking, DiamondsMakeUpForBoundOnesOnceThePlayerAgrees) {
  ask();
  // Until a button is pressed the callback hears nothing.
  EXPECT_EQ(answers, "");
  press("NewConfirm", "No");
  // Code 3 is a refusal; 4 is consent, with the diamonds to spend.
  EXPECT_EQ(answers, "3 0|");
  ask();
  press("NewConfirm", "Toggle");  // ask no more today
  press("NewConfirm", "Yes");
  ask();
  // The last answer came without a window, as the player chose not to be asked again.
  EXPECT_EQ(answers, "3 0|4 40|4 40|");
  EXPECT_FALSE(isOpen("NewConfirm"));
}

TEST_F(Asking, TheAnswerCountsForWhatThePlayerHoldsByThen) {
  ask();
  // The gap is computed anew on Yes: 100 - 80 leaves 20, less than the 40 agreed to.
  hold(80, 50);
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|") << "fewer diamonds than agreed are needed";

  ask();
  // Now 45 are missing, more than the 20 shown in the question, so this Yes brings up a second
  // question instead of an answer.
  hold(55, 50);
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|") << "more than agreed: the player is asked again";
  tick();
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|4 45|");

  ask();
  // The gap is still 45, but only 44 diamonds are left, so consent ends in code 2.
  hold(55, 44);
  press("NewConfirm", "Yes");
  EXPECT_EQ(answers, "4 20|4 45|2 0|");
}

TEST_F(Asking, ATipTellsOfDiamondsUntilThePlayerKnows) {
  text("Gold_Uesup_Text3", "{0} diamonds on top");
  EXPECT_TRUE(CheckCurrencyEnough(0, 100, true));
  EXPECT_TRUE(CheckCurrencyEnough(0, 100, true));
  EXPECT_EQ(floatTexts(), "40 diamonds on top|40 diamonds on top");
  ask();
  // Ticking the box also silences the tip, which is why the last check passes without a text.
  press("NewConfirm", "Toggle");
  press("NewConfirm", "Yes");
  EXPECT_TRUE(CheckCurrencyEnough(0, 100, true));
  EXPECT_EQ(floatTexts(), "");
}

TEST_F(PlayerTest, TheHostAsksForAPriceToo) {
  hold(60, 50);
  // A number written as text is read as one. Text that isn't a number, or no value at all, counts
  // as not enough.
  for (Value cost : {Value(60), Value("100"), Value("much"), Value()})
    PushCallFunction("PlayerInfo.HostCallCheckCurrencyEnough", std::array<Value, 3>{0, cost, false});
  std::string heard;
  // The exchange takes the requests out, so the list is left empty.
  for (const auto& asked : std::exchange(headless::asked(), {})) heard += asked.text + "|";
  EXPECT_EQ(heard,
            "price: enough, 0 diamonds on top|price: enough, 40 diamonds on top|"
            "price: not enough, 0 diamonds on top|price: not enough, 0 diamonds on top|");
}

TEST_F(PlayerTest, CoinsThatCameAreShown) {
  text("MainGetGold", "Coins ");
  listen({"ioc_money_change", "Player_MoneyChange"});
  currency(1, 500);
  currency(1, 800);
  // Falling from 800 to 300 shows nothing; the tips are for the rises of 500 and 300.
  currency(1, 300);
  using headless::Asked;
  EXPECT_EQ(headless::asked(),
            (std::vector<Asked>{{Asked::localInfo, "Coins +500"}, {Asked::localInfo, "Coins +300"}}));
  // Both events come for all three messages, the fall included. The sample string ends with a
  // space, which the last event doesn't have, hence the minus 1.
  EXPECT_EQ(told.size(), 3 * std::string_view("ioc_money_change Player_MoneyChange ").size() - 1);
  headless::asked().clear();
}

// Battle properties and battle value

TEST_F(PlayerTest, TheValuesOfTheLevelBeforeAreKept) {
  auto hitPoints = [](int64_t value) { setBattleProp({{.m_index = 2, .m_value = value}}); };
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80});
  hitPoints(500);
  EXPECT_EQ(me().HP_, 500) << "the first values have none before them";
  change(6, 81);
  // The first value after the level change moves 500 into HP_. The next one belongs to the same
  // level and leaves it there.
  hitPoints(520);
  hitPoints(530);
  EXPECT_EQ(me().HP_, 500);
  // A message with another property must leave the hit points as they are.
  setBattleProp({{.m_index = 50, .m_value = 9}});
  EXPECT_EQ(GetCampProps().at(50), 9);
  EXPECT_EQ(me().hp, 530);
}

TEST_F(PlayerTest, ARisenBattleValueShows) {
  listen({"battlevalueChage"});
  change(33, 900);
  EXPECT_FALSE(isOpen("FPChangeShow")) << "it hasn't risen, it was unknown";
  // The lock holds back the window but not the events.
  SetBValueLock(true);
  change(33, 950);
  change(33, 980);
  EXPECT_FALSE(isOpen("FPChangeShow"));
  SetBValueLock(false);
  // The gain is that of the last step, 980 - 950, not the 80 since 900.
  EXPECT_EQ(read("FPChangeShow", "Gain"), "+30");
  tick(3);
  change(33, 880);
  EXPECT_FALSE(isOpen("FPChangeShow"));
  // 980 stands twice because lifting the lock raises the event once more.
  EXPECT_EQ(told,
            "battlevalueChage=900 battlevalueChage=950 battlevalueChage=980 battlevalueChage=980 "
            "battlevalueChage=880");
}

TEST_F(PlayerTest, GrowthSystemsHearOfTheirBattleValues) {
  listen({"WingFlyPanel_RefreshWingFlyBattleValue", "WingSoulPanel_RefreshWingSoulBattleValue"});
  // Part 5 belongs to two panels, so one entry raises both events.
  receive(msg::GS2U_BattleValuePartSync{.m_list = {{.m_index = 5, .m_value = 120}}});
  EXPECT_EQ(GetChildSystemBattleValue(5), 120);
  EXPECT_EQ(told, "WingSoulPanel_RefreshWingSoulBattleValue WingFlyPanel_RefreshWingFlyBattleValue");
}

TEST_F(PlayerTest, TheMainScreenShowsALivingPlayer) {
  // The panel is open before the player is known, so each text below has to follow its message.
  MainMenuManager::ShowPanel();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_level = 9, .m_battleValue = 700});
  EXPECT_EQ(read("MainMenuPanel", "Player/Name"), "Mira");
  change(6, 10);
  EXPECT_EQ(read("MainMenuPanel", "Player/Level"), "10级");
  change(33, 800);
  EXPECT_EQ(read("MainMenuPanel", "Player/BattleValue"), "800");
  currency(CurrencyType::gold, 25);
  EXPECT_EQ(read("MainMenuPanel", "Money/Diamonds"), "25");
}

// Levels

TEST_F(PlayerTest, LevelsAboveTheCapsCountAnew) {
  using namespace MaxLevelManager;
  // Counting begins again above 500 and above 900: 501 is 1 of the second range, 900 is 400 of it,
  // and 901 is 1 of the third.
  for (auto [level, text] :
       {std::pair(0, "0级"), {500, "500级"}, {501, "巅峰1级"}, {900, "巅峰400级"}, {901, "神话1级"}})
    EXPECT_EQ(GetLevelPureText(level), text);
  // The false leaves out the closing word for level.
  EXPECT_EQ(GetLevelPureText(950, false), "神话50");
  EXPECT_EQ(GetLevelText(650), "<Image x=28 y=28 align=1 path=Atlas03/03_ic_DianFengDJ|H>150级");
}

TEST_F(PlayerTest, WhoIsBehindTheWorldGetsABuff) {
  // Each pair is the lowest level and the buff it gives; the row is chosen by the gap.
  table("WorldLvDiff", "ID AddBuff\n5 [[1,90]]\n10 [[2,101],[100,102],[300,103]]");
  struct Case {
    int64_t level, gap, buff;
  };
  // Level 150 lies between 100 and 300 and gets 102; level 1 is below the first step and gets
  // none. A gap of 99 uses the last row, but 7, between two rows, gives nothing.
  for (auto [level, gap, buff] :
       {Case{150, 10, 102}, {400, 10, 103}, {1, 10, 0}, {150, 99, 102}, {150, 5, 90}, {9, 7, 0}}) {
    change(6, level);
    EXPECT_EQ(WorldLevelManager::getBuffID(gap), buff) << "level " << level << ", gap " << gap;
  }
}

TEST_F(PlayerTest, HeroTasksAreKept) {
  msg::HeroTask task{.m_itemDataID = 51, .m_task = 2};
  receive(msg::GS2U_SurrenderInfo{.m_progressList = {{task, 3}}, .m_finishList = {task}});
  // The task is in both lists of the message, and being finished wins over its progress of 3.
  EXPECT_EQ(SurrenderManager::hero().at(51).at(2), SurrenderManager::Finished);
  // An update sets the value directly, even over a finished task.
  receive(msg::GS2U_SurrenderUpdate{.m_surrenderProgressList = {{task, 4}}});
  EXPECT_EQ(SurrenderManager::hero().at(51).at(2), 4);
}

// Skills

struct Skills : PlayerTest {
  Skills() {
    table("Skill",
          "ID SkillType SkillMinMaxLv SkillScore\n"
          "100 2 [1,11] [[2,7,7],[1,10,35]]\n"  // grows by 2.5 a level
          "101 5 [1,1] [[1,40,99]]\n"
          "102 1 [1,9] [[1,1000,1000]]");
    // Keyed by skill level and index, with a price for each career. The player, of career 1005 and
    // level 10, needs 10 coins and has exactly that; for career 1004 it would be 50.
    table("SkillUpg", "Lv Index NeedLv CharaCons\n4 1 10 [[1004,1,50],[1005,1,10]]\n11 1 1 [[1005,1,0]]");
    learn(4);
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1005, .m_level = 10});
    currency(1, 10);
  }
  // Skill 100 has the given level, the others stay at 1. The 0 in the last list leaves the third
  // skill unbound.
  void learn(int64_t level, int64_t result = 0) {
    receive(msg::GS2U_StudySkillResult{.m_result = result,
                                       .m_newSkillList = {{1, 100, level}, {2, 101, 1}, {3, 102, 1}},
                                       .m_bindedSkillList = {{1, 1}, {2, 2}, {3, 0}}});
  }
};

TEST_F(Skills, ASkillCanBeRaised) {
  EXPECT_TRUE(SkillManager::checkCondition());
  EXPECT_FALSE(SkillManager::checkCondition(2)) << "no row tells its price";
  currency(1, 9);
  EXPECT_FALSE(SkillManager::checkCondition());
  // Level 11 is the top of the skill's range, so the row for 11 with its price of 0 doesn't count.
  learn(11);
  EXPECT_FALSE(SkillManager::checkCondition()) << "it is as high as it gets";
}

// At level 4 skill 100 has grown three times by 2.5 from 10, and 17.5 is cut to 17.
TEST_F(Skills, SkillsHaveAScore) {
  // Bound: 10 + 7 and 40; those of the kinds 1 and 5 count in any case: 40 and 1000.
  EXPECT_EQ(SkillManager::getSkillScore(), 17 + 40 + 40 + 1000);
  table("ErrorMessage", "ID ErrorString\n5 No!");
  // Level 11 would raise the score, but the result 5 is an error: its text is shown and the list
  // is ignored.
  learn(11, 5);
  EXPECT_EQ(floatTexts(), "No!");
  EXPECT_EQ(SkillManager::getSkillScore(), 1097) << "what failed changes nothing";
}

// Milestones

struct Milestones : PlayerTest {
  Milestones() {
    for (auto key : {"SHOP_BUY", "SHOP_AlreadyBuy", "AttributeName1", "AttributeName13"}) text(key, key);
    text("itemcount_count", "{0} myriads");
    // The last two numbers of an item are its price and the share to pay in ten thousandths:
    // 300000 at 9000 costs 270000, and 40 at 5000 costs 20.
    table("ActionHint",
          "ID Type Level BuyItem Attribute\n"
          "1 1 10 [[1,20001,2,1,3,5000]] [[2,100]]\n"
          "2 2 20 [[1,20002,1,1,300000,9000],[2,20003,1,1,40,5000]] [[2,50],[14,7]]\n"
          "3 2 30 [[1,20004,1,1,10,5000]] [[2,1]]");
    reached(0, {});
    ScriptCallHost::TryOpenUIScene("ActionPanel", 101, "ui/ActionPanel/ActionPanel");
  }
  // Milestone 1 is always sent as activated and sold out; the arguments set the state of the
  // second.
  void reached(int64_t active, List<int64_t> bought) {
    receive(msg::GS2U_actionHintData{.m_data_list = {{1, 1, {1}}, {2, active, bought}}});
  }
};

TEST_F(Milestones, AReachedOneIsActivatedAndSellsItsGoods) {
  // Row 0 is milestone 2, as the first is done with.
  press("ActionPanel", "0/icon");
  EXPECT_EQ(sent<msg::U2GS_activePlayerAttr>().m_dataID, 2);
  EXPECT_EQ(read("ActionItemPanel", "0/new_price"), "27 myriads");
  EXPECT_EQ(read("ActionItemPanel", "1/new_price"), "20");
  // Buttons count from 0, but the server is told the number from 1.
  press("ActionItemPanel", "1/Button");
  EXPECT_EQ(sent<msg::U2GS_buyActionItem>().m_buyNumber, 2);
  receive(msg::GS2U_buyActionItemResult{.m_result = 0, .m_dataID = 2, .m_buyNumber = 2});
  tick();
  EXPECT_FALSE(isOpen("ActionItemPanel"));
  reached(1, {2});
  // Adds up the activated milestones: 100 + 50 of the first attribute, and 7 of the other.
  EXPECT_EQ(read("ActionPanel", "bottom/Text"), "   AttributeName1 : 150   AttributeName13 : 7");
}

TEST_F(Milestones, ALaterOneOnlyShowsItsGoods) {
  // Row 1 is milestone 3, which isn't reached, so the press opens the goods without a request to
  // activate it.
  press("ActionPanel", "1/icon");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(read("ActionItemPanel", "0/Button/Text"), "SHOP_BUY");
  // The goods are visible, but press throws because the button can't be used.
  EXPECT_THROW(press("ActionItemPanel", "0/Button"), std::exception);
}

// Buffs

TEST_F(PlayerTest, BuffsHangInAListWhileThereAreAny) {
  for (auto key : {"short", "long", "Title_Time_Text1", "AutoExport1029"}) text(key, key);
  table("BuffBase",
        "ID canBeenVisable ShowPara TimePara Name\n"
        "1 1 1 [0,0,0,5] long\n2 1 0 [0,0,0,1] short\n3 0 0 [0,0,0,1] hidden\n4 1 2 [] other");
  // Three of the five are shown: 3 is marked as hidden, and 5 has no row in the table.
  std::vector<BuffShowManager::Buff> buffs{
      {1, 3, 0, 11}, {2, 1, 59, 12}, {3, 1, 9, 13}, {4, 1, 9, 14}, {5, 1, 9, 15}};
  Node anchor = ScriptCallHost::TryOpenUIScene("Caller", 5).child("Btn_Buffs");
  // The panel gets a function instead of the list, so it sees the new value of buffs that is
  // assigned below.
  BuffShowManager::OpenMainPanel([&] { return buffs; }, anchor);
  EXPECT_EQ(read("BuffShowPanel", "0/buffName"), "short");
  EXPECT_EQ(read("BuffShowPanel", "0/time"), "01:00");
  EXPECT_EQ(read("BuffShowPanel", "1/time"), "AutoExport1029");
  EXPECT_EQ(read("BuffShowPanel", "2/buffName"), "longx3");
  EXPECT_FALSE(sees("BuffShowPanel", "3"));
  // Only the hidden buff is left, so the panel has nothing to show and closes by itself.
  buffs = {{3, 1, 9, 13}};
  tick(2);
  EXPECT_FALSE(isOpen("BuffShowPanel"));
}

}  // namespace
