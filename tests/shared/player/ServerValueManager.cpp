/*
 * Feeds messages of the server into the client and checks what is kept, who is told and what is
 * forgotten. Values are addressed by a kind and an index and come either as an update, which
 * touches what it names, or as a full set, which also takes back some of the values it doesn't
 * name. They are read through ServerValue, Shortcuts::variant() or the fields of info(). The later
 * tests cover what is built on them: day marks, emoji groups and the VIP level with its events.
 */
#include "shared/player/ServerValueManager.h"
#include "core/Module.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/LocalPlayer.h"
#include "headless/Platform.h"
#include "host/PlayerPrefs.h"
#include "schema/PlayerInfo.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/player/Shortcuts.h"
#include "tests/Game.h"

using namespace ServerValueManager;

namespace {

using Entries = List<msg::VariantValue>;

struct ServerVariants : Game {
  ServerVariants() { callByPath("Variant.Init"); }

  // Both helpers pass the same arguments on and differ only in the message. The second list is
  // separate from the first: an index in it doesn't overwrite the same index of the first list.
  void update(int64_t kind, const Entries& entries, const Entries& big = {}) {
    receive(msg::GS2U_VariantDataSet{kind, entries, big});
  }
  void all(int64_t kind, const Entries& entries, const Entries& big = {}) {
    receive(msg::GS2U_VariantDataSetAll{kind, entries, big});
  }

  // Writes down every event of these names, "Player_OnVipChange 1".
  void listen(std::initializer_list<std::string_view> names) {
    for (auto name : names)
      subscriptions_.push_back(
          eventHub::subscribe(name, [this, name = std::string(name)](const Value& value) {
            // An event without a value is written as its bare name, so both sorts can be told
            // apart in the text.
            events += value.empty() ? name + "\n" : str(name, " ", value.whole(), "\n");
          }));
  }
  std::string events;

 private:
  // Declared after events and therefore destroyed before it, as the handlers held here write into
  // events through the captured this.
  std::vector<Subscription> subscriptions_;
};

TEST_F(ServerVariants, AValueIsReadWholeOrByItsBits) {
  // The last two numbers are the first and the last bit, both included; without them the value is
  // read whole.
  constexpr ServerValue bought{valueOfPlayer, 14}, big{valueOfPlayer, 14, 0, 3},
      small{valueOfPlayer, 14, 16, 19}, flag{valueOfPlayer, 14, 17, 17}, last{valueOfPlayer, 14, 31, 31},
      ofToday{valueOfToday, 14};
  EXPECT_EQ(bought(), 0);
  // Bits 0 to 3 hold 5, bits 4 to 15 are all set, bits 16 to 19 hold 6 (binary 0110, so bit 17 is
  // 1), and bit 31 is set. Reading one bit too many or too few would give another number.
  constexpr int64_t value = int64_t{1} << 31 | 6 << 16 | 0xfff5;
  // Index 14 comes in both lists; the 9 of the second must not replace the value of the first.
  update(1, {{14, value}, {4711, 1}}, {{14, 9}, {166, 7}});
  EXPECT_EQ(bought(), value);
  EXPECT_EQ(big(), 5);
  EXPECT_EQ(small(), 6);
  EXPECT_EQ(flag(), 1);
  EXPECT_EQ(last(), 1);
  EXPECT_EQ(ofToday(), 0);
  EXPECT_EQ(info().demonSquareBestExp, 0);  // it is only taken from GS2U_VariantDataSetAll

  // In two's complement -1 has every bit set, yet a range of its bits reads as 0. Only the whole
  // value keeps the sign.
  update(1, {{14, -1}});
  EXPECT_EQ(bought(), -1);
  EXPECT_EQ(small(), 0);
  // The number needs more than 32 bits, so it shows that nothing is cut on the way into the field.
  all(1, {}, {{166, 5'000'000'000'000}});
  EXPECT_EQ(info().demonSquareBestExp, 5'000'000'000'000);
}

TEST_F(ServerVariants, SomeComeOnlyWithFullSets) {
  struct Case {
    int64_t kind, index;
    int64_t ServerValues::* field;
    bool byUpdate;
  };
  // The flag tells whether an update reaches the field. worldServerState goes to 41 and then to
  // 42; the other two keep their earlier value until the full set brings 42.
  for (const Case& c :
       {Case{2, 10, &ServerValues::guildEnvelopesToday, false},
        Case{3, 7, &ServerValues::serversMergedAt, false},
        Case{3, 5, &ServerValues::worldServerState, true}}) {
    int64_t before = info().*c.field;
    update(c.kind, {{c.index, 41}});
    EXPECT_EQ(info().*c.field, c.byUpdate ? 41 : before) << c.kind << " " << c.index;
    all(c.kind, {{c.index, 42}});
    EXPECT_EQ(info().*c.field, 42) << c.kind << " " << c.index;
  }
}

std::string heard;
// Writes the letter, the value handed over and the value that can be read at that moment. "a7/7"
// thus proves that the value is stored before its listeners run.
template <char name>
void hears(int64_t value) {
  heard += str(name, value, "/", Shortcuts::variant(1, 134), " ");
}
// No test passes these on: being constructed, before the tests run, is what makes them heard.
// Without a third argument an entry hears updates and full sets alike. The 'x' entry has the same
// index but another kind and must stay silent.
const HearsServerValue ofPets[]{
    {valueOfPlayer, 134, hears<'a'>},
    {valueOfPlayer, 134, hears<'u'>, HearsServerValue::updates},
    {valueOfPlayer, 134, hears<'f'>, HearsServerValue::fullSets},
    {valueOfToday, 134, hears<'x'>}};

TEST_F(ServerVariants, FeaturesHearAValueOnceItIsKept) {
  heard = {};
  // The 9 in the second list must reach nobody, though its index is the one listened to.
  update(1, {{134, 7}, {135, 8}}, {{134, 9}});
  EXPECT_EQ(heard, "a7/7 u7/7 ");
  all(1, {{134, 5}});
  EXPECT_EQ(heard, "a7/7 u7/7 a5/5 f5/5 ");
}

TEST_F(ServerVariants, AFullSetForgetsWhatItDoesNotName) {
  update(1, {{13, 15}, {21, 900}, {23, 2}, {181, 70}});
  update(3, {{3, 1000}, {14, 30}, {16, 80}, {99, 2}});
  EXPECT_TRUE(headless::platform().soundToString);
  EXPECT_FALSE(hasNeverRecharged());
  // A full set that names nothing is still a full set. It takes 21 (subscribedUntil) back to 0 but
  // leaves 23 and 181 alone; that of kind 3 likewise resets 3 and 16 but keeps 14.
  all(1, {});
  all(3, {});
  EXPECT_TRUE(hasNeverRecharged());
  EXPECT_EQ(info().subscribedUntil, 0);
  EXPECT_EQ(info().assistantUntil, 70);  // this value and the next stay as they were
  EXPECT_EQ(Shortcuts::variant(1, 23), 2);
  EXPECT_EQ(Shortcuts::variant(1, 181), 70) << "however it is read";
  EXPECT_EQ(info().serverOpenedAt, 0);
  EXPECT_EQ(info().worldLevel, 0);
  EXPECT_EQ(Shortcuts::variant(3, 14), 30);
  EXPECT_FALSE(headless::platform().soundToString);
}

TEST_F(ServerVariants, WhetherWasRechargedAgainIsOpenUntilTold) {
  EXPECT_TRUE(hasNoRechargeStreak());
  // Before anything has come the answer is true, but a 0 that was received gives false. From 2 on
  // it is true again, so "not told yet" must not be treated like 0.
  for (auto [state, isNot] : {std::pair(0, false), {1, false}, {2, true}, {5000, true}}) {
    update(1, {{23, state}});
    EXPECT_EQ(hasNoRechargeStreak(), isNot) << state;
  }
}

TEST_F(ServerVariants, ABurstOfFullSetsIsFollowedUpOnce) {
  listen({"AfterResetVDSI", "ZeroFuncReset"});
  all(2, {});
  sent<msg::U2GS_ServerTime>();
  tick(3);
  // The second set comes before the follow-up of the first. ZeroFuncReset hasn't come 4 after this
  // set, has come 6 after it, and comes once for both, while AfterResetVDSI comes with each.
  all(9, {});
  tick(4);
  EXPECT_EQ(events, "AfterResetVDSI\nAfterResetVDSI\n");
  tick(2);
  EXPECT_EQ(events, "AfterResetVDSI\nAfterResetVDSI\nZeroFuncReset\n");
}

TEST_F(ServerVariants, CallbacksRunAfterEverySetWhateverOneOfThemDoes) {
  std::string calls;
  afterEachSet("a", [&] { calls += "old"; });
  // The same key replaces the callback before, so "old" is never written. While it runs, this one
  // replaces itself and then throws: the first set writes "b" only, the second "cb", together
  // "bcb".
  afterEachSet("a", [&] {
    afterEachSet("a", [&] { calls += "c"; });
    throw std::runtime_error("callback a fails");
  });
  afterEachSet("b", [&] { calls += "b"; });
  update(4, {{1, 1}});
  EXPECT_TRUE(logged("callback a fails"));
  all(1, {});
  EXPECT_EQ(calls, "bcb");
}

TEST_F(ServerVariants, WhoeverHearsOfANewWorldLevelStillReadsTheOldOne) {
  // The saved level equals the first one told, and the event must come all the same, as the level
  // kept in memory is still 0.
  PlayerPrefs::SetInt("worldLevel", 80);
  std::string heard;
  auto subscription =
      eventHub::subscribe("worldLevelHaveChange", [&] { heard += str(info().worldLevel, " "); });
  // The event runs before the new level is stored: the first 80 is announced while 0 is read, the
  // second 80 changes nothing, and at 81 the listener still reads 80.
  for (int64_t level : {80, 80, 81}) update(3, {{16, level}});
  EXPECT_EQ(heard, "0 80 ");
  update(3, {{16, 82}, {16, 83}, {16, 84}});
  EXPECT_EQ(heard, "0 80 81 ") << "once for each record, however often that tells it";
  EXPECT_EQ(info().worldLevel, 84);
}

TEST_F(ServerVariants, NoValueHarmsIt) {
  Entries entries;
  // Goes one step beyond 0 to 255 on both sides and gives each index the extreme values, for known
  // and unknown kinds.
  for (int64_t index = -1; index <= 256; ++index)
    for (int64_t value : {INT64_MIN, int64_t{-1}, INT64_MAX}) entries.push_back({index, value});
  for (int64_t kind = 0; kind <= 4; ++kind) {
    update(kind, entries, entries);
    all(kind, entries, entries);
  }
  // Long enough for the delayed follow-up of the full sets to run on these values too. After that
  // an ordinary update must still work.
  tick(6);
  update(1, {{21, 900}});
  EXPECT_EQ(info().subscribedUntil, 900);
}

TEST_F(ServerVariants, TheFigureWearsTheWingAndTheMountOfTheServer) {
  update(1, {{135, 7}, {137, 9}});
  EXPECT_EQ(headless::localPlayer::props().at("WingId"), 7);
  EXPECT_EQ(headless::localPlayer::props().at("MountId"), 9);
}

TEST_F(ServerVariants, AnotherAccountStartsWithoutTheValuesOfTheLast) {
  update(1, {{13, 15}, {21, 900}, {23, 1}, {126, 12}, {181, 8}});
  all(2, {{10, 1}});
  receive(msg::GS2U_VipInfoSync{.m_lv = 6, .m_expire_time = 1});
  receive(msg::GS2U_CopyMapProgress{{{1, 10, 9}, {15, 20, 0}, {37, 0, 30}, {99, 1, 1}}});
  receive(msg::GS2U_CopyMapFightCount{.m_enterCount = 3, .m_activeExtendFightCountList = {{1, 2}}});
  EXPECT_EQ(info().storyPassed, 9);
  EXPECT_EQ(info().unchartedFightsToday[0].m_fightCount, 2);
  EXPECT_EQ(Shortcuts::variant(1, 13), 15);

  // Values such as 23 and 181 outlive a full set that doesn't name them, so the first set of the
  // next account couldn't clear them. They have to be dropped here, together with the VIP level
  // and the progress in dungeons.
  DungeonManager::forgetAccount();
  EXPECT_EQ(Shortcuts::variant(1, 13), 0);
  EXPECT_EQ(Shortcuts::variant(1, 23), 0) << "no full set would take it back";
  EXPECT_EQ(info().subscribedUntil, 0);
  EXPECT_EQ(info().offlineSecondsLeft, 0);
  for (auto lasting : {&ServerValues::assistantUntil, &ServerValues::guildEnvelopesToday})
    EXPECT_EQ(info().*lasting, 0) << "no full set would take it back";
  for (auto reached : {&ServerValues::storyReached, &ServerValues::eliteReached, &ServerValues::abyssPassed})
    EXPECT_EQ(info().*reached, 0) << "its dungeons would stand open to the next player";
  EXPECT_EQ(info().teamDungeonEntriesLeft, 0);
  EXPECT_TRUE(info().unchartedFightsToday.empty());
  EXPECT_EQ(info().boughtVipLevel, 0) << "the next player would read how far the last one is";
}

TEST_F(ServerVariants, ADayMarkLastsForOneDayOfTheServer) {
  constexpr int64_t day = 86400, opened = 100 * day + 3600;
  update(3, {{3, opened}});
  // Days count from the opening of the server, starting with 1. Ten seconds before twelve days are
  // full, eleven have passed, so the mark stored below is 12; twenty seconds later the next day
  // has begun.
  timer::set_cur_ser_time(opened + 12 * day - 10);
  EXPECT_TRUE(isNewDayFor("Tip"));
  markToday("Tip");
  EXPECT_FALSE(isNewDayFor("Tip"));
  // The key ends in the player's id, so each player has marks of their own on a shared device.
  EXPECT_EQ(PlayerPrefs::GetInt(str("Tip", PlayerInfo::me().id)), 12);
  timer::set_cur_ser_time(opened + 12 * day + 10);
  EXPECT_TRUE(isNewDayFor("Tip"));
  markToday("Tip");
  unmarkToday("Tip");
  EXPECT_TRUE(isNewDayFor("Tip"));
}

TEST_F(ServerVariants, SomeMarksAreHeldByTheDayOfTheMonth) {
  // Noon leaves room on both sides, so a time zone some hours away still has the same date.
  constexpr double fifth = 1'701'777'600, day = 86400;  // the fifth of December, at noon
  timer::set_cur_ser_time(fifth);
  EXPECT_TRUE(isNewDayOfMonth("Shop"));
  markDayOfMonth("Shop");
  EXPECT_EQ(PlayerPrefs::GetString(str("Shop", PlayerInfo::me().id)), "05");
  EXPECT_TRUE(!isNewDayOfMonth("Shop") && isNewDayOfMonth("Draw"));
  timer::set_cur_ser_time(fifth + day);
  EXPECT_TRUE(isNewDayOfMonth("Shop"));
}

TEST_F(ServerVariants, EmojiGroupsOpenByTheirBit) {
  EXPECT_TRUE(emojisAreOpen(1));
  EXPECT_FALSE(emojisAreOpen(3));
  // Group n reads bit n - 1: 4 is bit 2 and opens group 3, bit 31 opens group 32. Group 1 is open
  // without its bit, and 0 and 33 lie outside the range and stay closed.
  update(1, {{160, int64_t{1} << 31 | 4}});
  for (auto [group, open] : {std::pair(0, false), {1, true}, {2, false}, {3, true}, {32, true}, {33, false}})
    EXPECT_EQ(emojisAreOpen(group), open) << group;
}

TEST_F(ServerVariants, VipCountsUntilItRunsOut) {
  timer::set_cur_ser_time(5000);
  // An expiry of 1 means without end and 0 means no VIP; other numbers are compared with the
  // server's time, here 5000. The lent level is recorded either way.
  for (auto [expires, vip] : {std::pair(1, 6), {0, 0}, {4999, 0}, {5001, 6}}) {
    receive(msg::GS2U_VipInfoSync{.m_lv = 6, .m_expire_time = expires, .m_lv_tmp = 2});
    EXPECT_EQ(PlayerInfo::me().vip, vip) << expires;
    EXPECT_EQ(PlayerInfo::record().lentVip, 2);
  }
}

TEST_F(ServerVariants, VipChangesAreToldByTheLastThatCame) {
  text("AutoExport1802", "+{0}");
  timer::set_cur_ser_time(5000);
  receive(msg::GS2U_VipInfoSync{.m_lv = 4, .m_exp = 950, .m_expire_time = 1, .m_lv_tmp = 2});
  listen({vipChanged});

  receive(msg::GS2U_VipInfoUpdate{{{2, 990}}});
  tick();
  tick();
  EXPECT_EQ(floatTexts(), "");
  // Points are shown in whole hundreds reached. From 950 to 990 it stays at 9, so nothing appears;
  // 1210 makes it 12, which gives +3, though only 220 points were added.
  receive(msg::GS2U_VipInfoUpdate{{{2, 1210}}});
  tick();
  tick();
  EXPECT_EQ(floatTexts(), "+3");
  // The lent level is 2 already, so no event follows; nor did the points cause one.
  receive(msg::GS2U_VipInfoUpdate{{{4, 2}}});
  EXPECT_EQ(events, "");

  // Each pair is a field and its value: 1 the level, 2 the points, 3 the expiry, 4 the lent level.
  // One message gives one event, named after its last change: the expiry is told as 0, a level as
  // 1, a lent level as 2.
  receive(msg::GS2U_VipInfoUpdate{{{1, 5}, {3, 6000}}});
  EXPECT_EQ(PlayerInfo::me().vip, 5);
  receive(msg::GS2U_VipInfoUpdate{{{1, 6}}});
  EXPECT_EQ(PlayerInfo::me().vip, 6);
  receive(msg::GS2U_VipInfoUpdate{{{4, 3}}});
  EXPECT_EQ(events, "Player_OnVipChange 0\nPlayer_OnVipChange 1\nPlayer_OnVipChange 2\n");

  events.clear();
  receive(msg::GS2U_VipInfoUpdate{{{3, 0}}});
  EXPECT_EQ(PlayerInfo::me().vip, 0);
  EXPECT_EQ(events, "Player_OnVipChange 0\n");
}

}  // namespace
