/*
 * Checks when red points light up: for equipment, soul links, runes, other careers, wings and what
 * the server announces. A shared fixture supplies the tables and a fake feature, and each test
 * changes one condition at a time to find the point where the answer flips. Features reached by
 * name are replaced here, so their answers are plain variables that a test sets before it asks.
 */
#include "shared/equipment/RedPoint/RedPoint.h"

#include "core/eventHub.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/RedPoint.h"
#include "schema/WingManager.h"
#include "shared/start/SessionManager.h"
#include "tests/FakeFeature.h"
#include "tests/Game.h"

// A feature that others bring along.
namespace WingsManager {
// Set by the last test. It holds nothing, or what has been reached followed by the list of rewards
// already taken.
static Value reached;
static Value GetHotRewardGotInfo(int64_t /*kind*/) { return reached; }
static Value GetHotRewardData(int64_t kind) {
  // Each pair is what has to be reached and the id of its reward. Kinds other than 2 have none.
  return kind == 2 ? Value::Values{Value::Values{3, 7}, Value::Values{5, 8}} : Value::Values{};
}
}  // namespace WingsManager
MODULE("tests/features/dots", WingsManager, GetHotRewardGotInfo, GetHotRewardData)

using namespace RedPoint;
using msg::EquipmentRecord;

namespace {

constexpr char path[] = "tests/features/dots";
// Answers GetOpenNum under the same path as the module above, with fakeFeatures::answer as the
// number.
const fakeFeatures::FakeFeature<1> links(path, "FragmentUIManager", "GetOpenNum");

struct Dots : Game {
  Dots() {
    table(
        "Item",
        "ID Name ItemType DetailedType Character EquipLevel UseParam2\n9001 Iron 2 1 1 0 0\n"
        "101 Sword 5 1 1 1 5\n102 Helmet 5 2 1 1 5\n103 Boots 5 3 1 1 5\n");
    table("teams_base", "ID EquipLv EquipCons EquipExp\n1 9 1 2\n3 20 1 2\n5 20 4 2\n");
    table("EquipBreak", "ID Level MaxLv NeedItem ItemNum NeedMoney\n101 0 10 9001 1 50\n");
    table("EquipSuit", "ID Num Item\n7 2 [101,102]\n");
    table(
        "CharacterSwitch",
        "ID Open ActivationWay\n1001 1 [[0,9,9001,1],[0,3,9001,2]]\n1002 0 [[0,1,9001,1]]\n");
    SessionManager::beginSession();
    LoadScript(path);
    // Clears what the fake feature kept from an earlier test, since that state is shared by the
    // whole program.
    fakeFeatures::forget();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1, .m_level = 3});
    coins(100);
  }
  void coins(int64_t amount) {
    receive(msg::GS2U_currency_update{.m_currency = {.m_id = 1, .m_value = amount}});
  }
  void owns(int64_t item, int64_t count) {
    receive(msg::GS2U_item_bag_change{1, 100, 0, {{item, item, count}}, {}});
  }
  // Both pieces are listed, but just the first one's id goes into m_equipIDList, which makes it
  // the worn one.
  void wears(const EquipmentRecord& worn, const EquipmentRecord& spare) {
    msg::GS2U_EquipmentList all;
    all.m_equipList = {worn, spare};
    all.m_equipIDList = {worn.m_equipmentID};
    receive(all);
  }
  // The item id doubles as the record's own id, so two pieces of the same item share one id.
  static EquipmentRecord piece(int64_t itemId, int64_t level, int64_t exp = 0) {
    EquipmentRecord piece;
    piece.m_equipmentID = piece.m_cfgID = itemId;
    piece.m_level = level;
    piece.m_exp = exp;
    return piece;
  }
};

}  // namespace

// Runs through what strengthening needs: spare experience, coins, and a break once the piece is at
// the limit of its row.
TEST_F(Dots, APieceIsStrengthenedWithSparePieces) {
  // The next level takes more than 20 experience, and the spare helmet gives 10.
  for (auto [exp, can] : {std::pair(10, false), {11, true}}) {
    wears(piece(101, 5, exp), piece(102, 1));
    EXPECT_EQ(strengtheningOf(piece(101, 5, exp)).can, can);
  }
  EXPECT_TRUE(canImproveEquipment());
  // The experience is unchanged, so the missing coins alone turn the answer.
  coins(19);
  EXPECT_FALSE(strengtheningOf(piece(101, 5, 11)).can);

  // Level 10 is the MaxLv of the break row, which asks for one Iron and 50 coins. The break stays
  // due with the Iron and 19 coins, and becomes possible with 50.
  EXPECT_EQ(strengtheningOf(piece(101, 10)).atBreak, Break::due);
  owns(9001, 1);
  EXPECT_EQ(strengtheningOf(piece(101, 10)).atBreak, Break::due);
  coins(50);
  EXPECT_EQ(strengtheningOf(piece(101, 10)).atBreak, Break::possible);
  // The player is at level 3, whose row allows pieces up to level 20.
  EXPECT_FALSE(strengtheningOf(piece(101, 21)).can);  // above what the player's level allows
}

// Suit 7 takes two pieces, 101 and 102, so a spare Helmet completes it beside the worn Sword. An
// open place is needed as well, and two Swords don't make the pair.
TEST_F(Dots, ASparePieceCanLinkWithWhatIsWorn) {
  table("Fetter", "ID Row Param1 Param2 Param3\n101 1 1 3 1\n101 2 3 103 0\n101 3 2 7 2\n");
  opens({53});
  wears(piece(101, 1), piece(102, 1));
  EXPECT_FALSE(soulLinksAreRed());  // no place for a spare piece is open
  fakeFeatures::answer = 1;
  EXPECT_TRUE(soulLinksAreRed());
  wears(piece(101, 1), piece(101, 1));
  EXPECT_FALSE(soulLinksAreRed());
}

// An item in bag 6 leaves the menu dark; opening function 127 lights it.
TEST_F(Dots, ACampWaitsToBeChosenAndWornRunesDont) {
  receive(msg::GS2U_item_bag_change{6, 100, 0, {{1, 101, 5}}, {}});
  EXPECT_FALSE(menuIsRed());
  opens({127});
  EXPECT_TRUE(menuIsRed());
}

// One Iron would pay the first way of career 1001, but that way's 9 is too much for a player at
// level 3. The second way asks for 3 and two Iron. Career 1002 isn't open, so its cheap way
// doesn't count, and once 1001 is active nothing is left.
TEST_F(Dots, AnotherCareerIsThereForWhatOneOfItsWaysTakes) {
  owns(9001, 1);
  EXPECT_FALSE(canActivateCareer());
  owns(9001, 2);
  EXPECT_TRUE(canActivateCareer());
  receive(msg::GS2U_CareerInfoList{.m_careerInfoList = {{1001}}});
  EXPECT_FALSE(canActivateCareer());
}

// Each push raises the event once and marks one thing as waiting, until it is looked at.
TEST_F(Dots, TheServerTellsWhatWaits) {
  int changes = 0;
  auto heard = eventHub::subscribe(waitingChanged, [&] { ++changes; });
  for (int64_t type : {1, 2, 3}) receive(msg::GS2U_genRedDotPush{type});
  EXPECT_EQ(changes, 3);
  EXPECT_TRUE(waits(courtship) && waits(proceeds) && waits(duel));
  EXPECT_FALSE(waits(worldServer));
  markLookedAt(duel);
  EXPECT_FALSE(waits(duel));
}

// Flying higher takes 50. Awaken level 1 has passed the row with 30, which is too little; level 2
// has passed the rows with 30 and 50. The Iron has to be there too.
TEST_F(Dots, FeathersLiftTheFlyWing) {
  table("WingBaseNew", "ID Name Open\n7 Wing 1\n");
  table("WingAwakenNew", "ID Level FlyExp\n7 0 30\n7 1 50\n");
  table("WingFlyNew", "ID MaxLv Exp NeedItem\n0 5 50 [[9001,1]]\n");
  owns(9001, 1);
  for (auto [feathers, can] : {std::pair(0, false), {1, false}, {2, true}}) {
    msg::GS2U_WingNewUpdate news;
    news.m_list = {{.m_id = 7, .m_level = 1, .m_star = 1, .m_awaken_lv = feathers}};
    receive(news);
    EXPECT_EQ(wingsCanFlyHigher(), can);
  }
  owns(9001, 0);
  EXPECT_FALSE(wingsCanFlyHigher());
}

// A reward waits if it is reached and not taken. At 4 with 7 taken, the next one at 5 is still out
// of reach; at 5 it waits, until 8 is taken as well.
TEST_F(Dots, RewardsWaitForWhoeverHasReachedThem) {
  using Values = Value::Values;
  for (const auto& [reached, waits] :
       {std::pair(Value(), false),
        {Values{2, Values{}}, false},
        {Values{3, Values{}}, true},
        {Values{4, Values{7}}, false},
        {Values{5, Values{7}}, true},
        {Values{5, Values{7, 8}}, false}}) {
    WingsManager::reached = reached;
    EXPECT_EQ(wingRewardsAreRed(), waits);
  }
}
