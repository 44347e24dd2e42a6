/*
 * Tests the album of cards: how pieces and the player's level let a card be activated and raised,
 * how cards form bonds, how they are laid out on pages and what the panels show. The fixture fills
 * small tables, and a test may replace one by calling table again with the same name. Server
 * messages then set the state, and the tests read it back through AlbumManager's queries or
 * through the widgets on screen.
 */
#include "features/collection/AlbumManager.h"

#include "core/eventHub.h"
#include "schema/AlbumManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/menu/MainMenuEntry.h"
#include "tests/Game.h"

using namespace AlbumManager;

namespace {

struct Cards : InGame {
  // Level 40 is just enough for card 101 and one short of the 41 that card 102 asks for.
  Cards() : InGame(40) {
    table("IllustrationsBase", "ID Star Quality PlayerLv Order\n101 1 1 40 0\n102 1 1 41 0\n103 1 1 1 1");
    table("IllustrationsType", "ID BaseID Oder1 Oder2\n4 102 2 1\n4 101 1 2\n4 103 1 1");
    table(
        "IllustrationsStr",
        "ID Star StarMax NeedItem Attribute\n101 1 2 [[101,5]] [[1,10]]\n101 2 2 [[101,9]] [[1,30]]\n"
        "102 1 2 [[102,5]] []");
    table(
        "IllustrationsQuality",
        "ID Quality QualityMax NeedItem Attribute\n101 1 2 [[101,3]] []\n101 2 2 [] [[2,7]]");
    table(
        "IllustrationsJiBan",
        "ID Level Group NeedStar NeedQualityLv AttrAdd\n1 1 [101] [2] [1] [[1,4]]\n"
        "2 1 [101,103] [1,1] [1,1] []\n4 1 [101] [1] [1] []");
  }
};

TEST_F(Cards, GrowWithPiecesFromTheirBag) {
  // Nine pieces cover each price met here, 5 for the second star and 3 for the second quality. The
  // bag is told of no spending, so the later refusals come from reaching StarMax and QualityMax,
  // both 2.
  own(101, 9, 17), own(102, 9, 17);
  EXPECT_EQ(firstToActivate()->id, 101);
  EXPECT_FALSE(canActivate(*cardOf(102)));  // the player's level is too low by one
  receive(msg::GS2U_CardAdd{{101, 1, 1}});
  EXPECT_EQ(firstForStar()->id, 101);
  receive(msg::GS2U_CardAddStarRet{0, 101, 2});
  EXPECT_FALSE(canRaiseAnyStar());
  EXPECT_TRUE(canRaiseAnyQuality());
  receive(msg::GS2U_CardAddQualityRet{0, 101, 2});
  EXPECT_FALSE(canGrow(*cardOf(101)));
  // Only the row of the current star counts: 30 from star 2, not 10 + 30.
  EXPECT_EQ(allAttributes()[1], 30);
  EXPECT_EQ(allAttributes()[2], 7);
}

TEST_F(Cards, TellTheirScreensOfPieces) {
  int64_t told = 0;
  auto hears = eventHub::subscribe(changed, [&] { ++told; });
  eventHub::emit(ItemBags::itemsChanged);
  EXPECT_EQ(told, 1);
}

TEST_F(Cards, StandOnTheirPagesOnceKnown) {
  auto ids = [] {
    std::string all;
    for (const auto& card : cardsOf(4)) all += str(card.id % 100);
    return all;
  };
  EXPECT_EQ(ids(), "3");
  // With Order 0, cards 101 and 102 stay off the page until a piece or the card itself is there.
  // The page is sorted by Oder1, then Oder2: 103 (1,1), 101 (1,2), 102 (2,1).
  own(102, 1, 17);
  receive(msg::GS2U_CardSync{{{101, 1, 1}}});
  EXPECT_EQ(ids(), "312");
}

TEST_F(Cards, StandInLines) {
  std::string cards = "ID Star Quality PlayerLv Order", places = "ID BaseID Oder1 Oder2";
  for (int64_t type : {1, 4, 5})
    for (int64_t i = 1; i <= 8; ++i) {
      // Oder1 and Oder2 for cards 1 to 8 of a type.
      constexpr std::string_view place[] = {"2 2", "2 1", "1 1", "4 1", "4 2", "4 3", "5 1", "6 1"};
      cards += str("\n", 10 * type + i, " 1 1 1 ", i == 3 || i == 7 ? 0 : 1);  // 0: hidden without a piece
      places += str("\n", type, " ", 10 * type + i, " ", place[i - 1]);
    }
  table("IllustrationsBase", cards);
  table("IllustrationsType", places);
  auto lines = [](int64_t type) {
    std::string all;
    for (const auto& line : linesOf(type)) {
      for (const auto& card : line) all += str(card.id % 10);
      all += "/";
    }
    return all;
  };
  // Type 1 has a line for each Oder1, sorted by Oder2, and lists even cards 3 and 7. Types 4 and 5
  // leave those two out and fill their lines across the groups, with five cards to a line for type
  // 4 and four for type 5.
  EXPECT_EQ(lines(1), "3/21/456/7/8/");
  EXPECT_EQ(lines(4), "21456/8/");
  EXPECT_EQ(lines(5), "2145/68/");
}

TEST_F(Cards, BindOnceAllMembersAreGoodEnough) {
  receive(msg::GS2U_CardSync{{{101, 1, 1}}});
  EXPECT_EQ(allBonds().size(), 2);  // the table has a third one, but behind a gap
  EXPECT_FALSE(canActivateAnyBond());
  // Star 2 of card 101 is what bond 1 asks for. Bond 2 also needs card 103, which isn't owned.
  receive(msg::GS2U_CardSync{{{101, 2, 1}}});
  EXPECT_TRUE(canActivateAnyBond());
  receive(msg::GS2U_CardFetterActiveRet{0, 1, 1});
  EXPECT_FALSE(canActivateAnyBond());
  // 30 from star 2 of the card and 4 from the bond.
  EXPECT_EQ(allAttributes()[1], 34);
}

TEST_F(Cards, TellWhatABondAddsBesideTheLevelBefore) {
  table(
      "IllustrationsJiBan",
      "ID Level Group NeedStar NeedQualityLv AttrAdd\n1 1 [101] [1] [1] [[1,4]]\n1 2 [101] [1] [1] [[1,9]]");
  receive(msg::GS2U_CardFetterUpdate{{{1, 1}}});
  // The update with the new level may come ahead of the answer or not at all. The level before has
  // to follow from the 2 in the answer: taken from the stored level, it would show 9 on both sides
  // in the second round.
  for (bool isToldAhead : {false, true}) {
    if (isToldAhead) receive(msg::GS2U_CardFetterUpdate{{{1, 2}}});
    receive(msg::GS2U_CardFetterActiveRet{0, 1, 2});
    tick();
    EXPECT_EQ(column("TujianAssembleGetShowPanel", "Attributes", "Before"), "4");
    EXPECT_EQ(column("TujianAssembleGetShowPanel", "Attributes", "Value"), "9");
    press("TujianAssembleGetShowPanel", "Btn_Quit");
  }
}

TEST_F(Cards, ADamagedRowCostsOnlyItself) {
  // Bond 1 names two cards but gives one star and one quality, so it is dropped and bond 2 moves
  // to the front.
  table(
      "IllustrationsJiBan",
      "ID Level Group NeedStar NeedQualityLv AttrAdd\n1 1 [101,101] [1] [1] []\n2 1 [101] [1] [1] []");
  receive(msg::GS2U_CardSync{{{101, 1, 1}, {102, 1, 1}}});
  table(
      "IllustrationsStr",
      "ID Star StarMax NeedItem\n101 1 2 []\n101 2 2 [[7]]\n102 1 3 []\n102 2 3 [[102,1]]");
  own(102, 1, 17);
  EXPECT_EQ(firstForStar()->id, 102);
  EXPECT_TRUE(logged("entry -1 of a list of 1"));
  EXPECT_EQ(allBonds()[0].id, 2);
  EXPECT_TRUE(canActivateAnyBond());
  receive(msg::GS2U_CardSync{{{102, 2, 1}}});
  EXPECT_FALSE(canRaiseStar(*cardOf(102))) << "its third star has no row";
}

TEST_F(Cards, TheButtonStandsWhileAnyTabIsOpen) {
  auto buttons = [] {
    const auto& all = MainMenuEntry::all();
    return (*std::ranges::find(all, "TujianBtn", [](auto* entry) { return entry->definition.name; }))
        ->buttons();
  };
  EXPECT_TRUE(buttons().empty());
  opens({149});  // the function of the astrolabes
  ServerSwitchManager::setSwitch(139, true);
  ASSERT_EQ(buttons().size(), 1);
  buttons()[0].press();
  tick();
  EXPECT_TRUE(isOpen("AstrolabeMainPanel"));
}

TEST_F(Cards, ShowStarsAsPicturesAsLongAsTheyFit) {
  table("IllustrationsQuality", "ID Quality Character Level\n101 1 1 0\n101 2 6 3\n101 3 1 1");
  const std::string card = "Card/TujianItem(Clone)/";
  // Counts from 0 up to the first picture that isn't seen, so it relies on their numbers having no
  // gaps.
  auto pips = [&] {
    int64_t count = 0;
    while (sees("TujianDevelopPanel", str(card, "SmallQuality/", count))) ++count;
    return count;
  };
  // Each case is a star, a quality and the number of small pictures, which equals the Level in the
  // quality's row. The first case is repeated last, to show that pictures return after a card that
  // had none.
  for (auto [star, quality, shown] : {std::array{5, 2, 3}, {6, 3, 1}, {5, 1, 0}, {5, 2, 3}}) {
    receive(msg::GS2U_CardSync{{{101, star, quality}}});
    AlbumCardPanel.Open({CardVisit::star, 101});
    tick();
    EXPECT_EQ(sees("TujianDevelopPanel", card + "FiveStar"), star == 5);
    EXPECT_EQ(sees("TujianDevelopPanel", card + "OverFiveStar"), star == 6);
    EXPECT_EQ(pips(), shown);
  }
}

TEST_F(Cards, TellTheirQualityByItsLevel) {
  for (int i = 48; i <= 54; ++i) text(str("TujianNewDesc", i), std::string(1, char('a' + i - 48)));
  // Level 1 has the first name to itself, and from level 2 on a name lasts three levels. Level 19
  // is 17 past 2: 17 / 3 = 5 names after b is g, and the remainder 2 makes it step 3. Level 20
  // would need an eighth name.
  for (auto [level, name] :
       {std::pair{0, ""}, {1, "a 1"}, {2, "b 1"}, {4, "b 3"}, {5, "c 1"}, {19, "g 3"}, {20, ""}})
    EXPECT_EQ(shortQualityText(level), name) << level;
}

}  // namespace
