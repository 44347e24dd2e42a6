/*
 * Checks which VIP level counts, what it is worth and when it ends. A player can have a level of
 * their own and a lent one, each with its expiry; levelInForce() gives the level that counts now,
 * and valueOf() looks up a function's value for it in the table vipFun. Tables are filled before
 * the session begins and messages arrive.
 */
#include "shared/player/VipManager.h"

#include "core/timer.h"
#include "schema/ServerValueManager.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

namespace {

TEST_F(Game, ALentVipCountsForSomeFunctionsOnlyAndEnds) {
  table("vipLevelNew", "ID NeedExp\n3 1\n5 1\n");
  table("vipFun", "ID tempVIP Count VIP0 VIP3 VIP5\n1 0 5 1 30 50\n2 1 5 1 30 50\n3 1 4 1 30 50\n");
  SessionManager::beginSession();
  const auto now = static_cast<int64_t>(timer::time());
  receive(msg::GS2U_VipInfoSync{.m_lv = 3, .m_expire_time = 1, .m_lv_tmp = 5, .m_expire_time_tmp = now + 3});
  EXPECT_EQ(VipManager::levelInForce(), 5);
  // Row 1 has tempVIP 0, so the lent level 5 is ignored and the column of the player's own level 3
  // gives 30. Row 2 has tempVIP 1 and gives 50 until the loan ends.
  EXPECT_EQ(VipManager::valueOf(1), 30);
  EXPECT_EQ(VipManager::valueOf(2), 50);
  tick(6);
  EXPECT_EQ(PlayerInfo::record().lentVip, 0);
  EXPECT_EQ(VipManager::valueOf(2), 30);
  EXPECT_EQ(VipManager::valueOf(99), 0);
  EXPECT_EQ(VipManager::nextBetterLevel(2)->vipLevel, 5);
  EXPECT_FALSE(VipManager::nextBetterLevel(3)) << "it ends at level 4";
  EXPECT_FALSE(VipManager::nextBetterLevel(99));
}

TEST_F(Game, AVipThatRanOutByAWrongClockLastsAfterAll) {
  table("vipLevelNew", "ID NeedExp\n3 1\n5 1\n");
  SessionManager::beginSession();
  constexpr int64_t now = 1'700'000'000;
  receive(msg::GS2U_VipInfoSync{
      .m_lv = 3, .m_expire_time = now + 90, .m_lv_tmp = 5, .m_expire_time_tmp = now + 60});
  auto levelAfter = [this](int64_t time) {
    timer::set_cur_ser_time(double(time));
    tick(1);
    tick(1);
    return VipManager::levelInForce();
  };
  // The clock jumps past both expiries and back. Running out must not erase the levels, or the
  // second check couldn't find 5 again; after 60 seconds the lent level ends, after 90 the
  // player's own.
  EXPECT_EQ(levelAfter(now + 4 * 86400), 0);
  EXPECT_EQ(levelAfter(now), 5);
  EXPECT_EQ(levelAfter(now + 70), 3);
  EXPECT_EQ(levelAfter(now + 100), 0);
}

TEST_F(Game, BuffsOfTheVipAddToExperience) {
  table("vipLevelNew", "ID NeedExp\n3 1\n");
  table("vipFun", "ID VIP0 VIP3\n8 81 82\n9 91 92\n");
  // The first list names the functions whose values are buffs. Without a level the column VIP0
  // counts: buffs 81 and 91 add 1 + 300 = 301. At level 3 it is 20 + 4000.
  table("globalSetupText", "ID Param2\nVIPBuff [[8,9],[7]]\n");
  table("BuffBase", "ID AttrPara\n81 [[303,0,1]]\n82 [[303,0,20]]\n91 [[303,0,300]]\n92 [[303,0,4000]]\n");
  EXPECT_EQ(VipManager::expBonus(2), std::pair(int64_t{301}, int64_t{303}));
  EXPECT_EQ(VipManager::expBonus(2, 3).first, 4020);
  EXPECT_EQ(VipManager::expBonus(9, 3), std::pair(int64_t{0}, int64_t{0}));
}

TEST_F(Game, VipLevelsThatNoneHasCountAsTheNearest) {
  table("vipLevelNew", "ID NeedExp\n2000000000 1\n");
  SessionManager::beginSession();
  // The level is held between 0 and 20, even though the table names a far higher one.
  for (auto [told, counts] : {std::pair(INT64_MIN, 0), {INT64_MAX, 20}}) {
    receive(msg::GS2U_VipInfoSync{.m_lv = told, .m_expire_time = 1});
    EXPECT_EQ(VipManager::levelInForce(), counts);
  }
}

}  // namespace
