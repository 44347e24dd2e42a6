/*
 * Plays the server's part against the astrolabes and checks what follows: red dots, numbers,
 * screens and the requests that go out. The fixture fills small tables, begins a session and opens
 * the functions it needs; its helpers turn a few numbers into the messages that bring pieces, put
 * them on and strengthen them. Tests call the manager directly or press their way through the
 * headless screens. Bags, requests and floating texts carry over from one step of a test to the
 * next, so the order of messages, presses and checks matters.
 */
#include "features/astrolabes/AstrolabeManager.h"

#include "features/collection/AlbumManager.h"
#include "headless/Screens.h"
#include "host/PlayerPrefs.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "screens/detours.h"
#include "shared/cells/Markup.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/start/SessionManager.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

using namespace AstrolabeManager;

namespace {

// Two astrolabes that require three places each.
struct Astrolabes : Game {
  // The tables are in place before the session begins, and the server's messages come after it.
  // forgetSent() stands last, so that requests caused by the set-up can't be taken for those of a
  // test.
  Astrolabes() {
    // DetailedType is the place a piece goes to, Character its quality and UseParam1 the
    // experience it gives when fed. So 203 goes to place 3 with quality 1 only, while the plainer
    // plate 103 has quality 2.
    table(
        "Item",
        "ID Name ItemType DetailedType Character DetailedType3 BagType UseParam1 SynthesisGroup\n"
        "5001 Dust 2 0 1 0 1 0 []\n11 Sand 21 1 2 0 7 30 []\n12 Shard 21 1 2 0 7 100 []\n"
        "102 Helmet 21 2 1 1 7 20 []\n103 Plate 21 3 2 1 7 20 []\n104 Gloves 21 4 1 1 7 20 []\n"
        "202 \"Good helmet\" 21 2 4 2 7 20 []\n203 \"Rare plate\" 21 3 1 2 7 20 [4]\n");
    table("globalSetup", "ID Param\nshenShouEquipFortified 5\nOtherEquipStrengthen 4\n");
    table(
        "globalSetupText",
        "ID Param2\nshenShouBuyExp [[0,10,100]]\nshenShouDisassemble [[1,12],[2,11],[3,5001]]\n");
    // Each requirement is a place and the least quality there. Eagle wants quality 4 at all three
    // places, which 202 alone reaches, and that one fits place 2.
    table(
        "PantheonBase",
        "ID name score Attribute Skill require\n2 Eagle 30 [] [] [[2,4],[3,4],[4,4]]\n"
        "1 Lion 10 [[16,200]] [] [[2,1],[3,2],[4,1]]\n");
    table(
        "PantheonEquip",
        "ID Score BaseAttribute\n102 10 [[16,5]]\n103 10 []\n104 10 []\n202 30 [[16,9]]\n203 30 []\n");
    // The rows are for place 2, where helmets go. Levels 1 and 2 are left out. Level 6 is the
    // highest, so its 999 must never enter a sum.
    table(
        "PantheonEquipStrength",
        "ID Lv MaxLv StrengthAttribute NeedExp\n2 0 6 [] 50\n2 3 6 [[17,3]] 100\n2 4 6 [[17,4]] 150\n"
        "2 5 6 [[17,5]] 200\n2 6 6 [[17,6]] 999\n");
    // The second helper needs VIP level 3 and four of item 5001.
    table("PantheonNumExtend", "ID Condition\n1 []\n2 [[1,1,3],[1,2,5001,4]]\n");
    // Two helmets 102 make one 202.
    table(
        "SyntItemNew",
        "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem\n"
        "4 1 0 0 1 202 1 [[4,102,1,0,0,0,1,1],[4,102,1,0,0,0,1,1]]\n");
    table("Jump", "ID OpenAction Pram1\n79 149 0\n81 149 3");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 50});
    opens({131, 149, 172});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{139}, {48}}});
    helpers(1);
    forgetSent();
  }
  // Variant 123 holds how many astrolabes may help at once.
  void helpers(int64_t count) { receive(msg::GS2U_VariantDataSet{1, {{123, count}}, {}}); }
  // Adds the items to what the bag already holds. The 50 is the room in that bag, which decides
  // whether pieces can be taken off.
  void bag(int64_t number, List<BagItemRecord> items) {
    receive(msg::GS2U_item_bag_change{number, 50, 0, items, {}});
  }
  // The uids fill the places in order from firstPlace on, and 0 leaves a place empty: {0, 0, 4}
  // puts piece 4 at the third one. This tells the astrolabe's side only; moving a piece from bag 7
  // to bag 8, where worn pieces lie, takes a message of its own.
  void wears(int64_t id, List<int64_t> uids, int64_t assists = 0) {
    msg::GS2U_AstrolabeUpdate news{{id, assists, {}}};
    for (int64_t uid : uids)
      news.m_astrolabe.m_equips.push_back({news.m_astrolabe.m_equips.size() + firstPlace, uid});
    receive(news);
  }
  // exp counts within the level. total is all that the piece was fed, which it passes on when it
  // is eaten or taken apart.
  void tells(int64_t uid, int64_t level, int64_t exp, int64_t total) {
    msg::GS2U_AEquipUpdate news;
    news.m_aequips.resize(1);
    news.m_aequips[0].m_aequip_uid = uid;
    news.m_aequips[0].m_intensity_level = level;
    news.m_aequips[0].m_intensity_exp = exp;
    news.m_aequips[0].m_intensity_t_exp = total;
    receive(news);
  }
  // Packs the dots into one string that is easy to compare: a word for being ready to help, one
  // for being ready to complete, then the index of each place for which the bag has something
  // better.
  std::string dots(int64_t id) {
    const Dots dots = dotsOf(id);
    std::string all = str(dots.readyToHelp ? "use " : "", dots.canComplete ? "activate " : "");
    for (int64_t place = 0; place < std::ssize(dots.better); ++place)
      if (dots.better[size_t(place)]) all += str(place);
    return all;
  }
  void open() {
    AlbumManager::openHelpBattle(2);
    tick();
  }
};

TEST_F(Astrolabes, DotsTellWhatCanBeDone) {
  EXPECT_FALSE(isRed());
  // Helmet 102 and plate 103 just meet the qualities 1 and 2 that Lion asks for. Place 4 still
  // lacks gloves, so there is nothing to activate yet.
  bag(7, {{1, 102, 1}, {2, 103, 1}, {3, 203, 1}, {9, 11, 1}});
  EXPECT_EQ(dots(1), "23");  // the better plate isn't good enough for place 3
  bag(7, {{4, 104, 1}});
  EXPECT_EQ(dots(1), "activate 234");
  EXPECT_EQ(dots(2), "");
  EXPECT_TRUE(isRed());

  receive(msg::GS2U_item_bag_transfer{0, 7, {1, 2, 4}, 8});
  wears(1, {1, 2, 4});
  EXPECT_EQ(dots(1), "use ");
  EXPECT_TRUE(canHelp(1));
  wears(1, {1, 2, 4}, 1);
  EXPECT_EQ(dots(1), "");
  // This helmet scores 30 against the 10 of the worn one. It would fit the empty place 2 of Eagle
  // as well.
  bag(7, {{5, 202, 1}});
  EXPECT_EQ(dots(1), "2");
  EXPECT_EQ(dots(2), "");  // there is no place for another helper
  markBetterSeen();
  EXPECT_EQ(dots(1), "");
  receive(msg::GS2U_item_bag_transfer{0, 8, {4}, 7});  // taken off
  EXPECT_EQ(dots(1), "");
  receive(msg::GS2U_item_bag_transfer{0, 7, {4}, 8});
  bag(7, {{6, 104, 1}});  // something new
  // The dot that returns is that of helmet 5, which was seen before. The new gloves score no more
  // than the worn ones, so place 4 gets none.
  EXPECT_EQ(dots(1), "2");
  wears(1, {1, 0, 4});
  EXPECT_FALSE(canHelp(1));
}

TEST_F(Astrolabes, WhatWasToldOfAPieceStaysWithIt) {
  tells(1, 3, 40, 500);  // comes before the piece itself
  bag(7, {{1, 102, 1}});
  EXPECT_EQ(strengthLevel(1), 3);
  EXPECT_FALSE(isUntouchedSpare(1));
  // The full list puts new contents into the bags, yet the strength told of piece 1 must outlast
  // it.
  receive(msg::GS2U_item_bag_list{{{1, 50, 0, {}}, {7, 50, 0, {{1, 102, 1}, {2, 102, 1}}}, {8, 50, 0, {}}}});
  EXPECT_EQ(strengthLevel(1), 3);
  EXPECT_TRUE(isUntouchedSpare(2));
  receive(msg::GS2U_item_bag_transfer{0, 7, {2}, 8});
  EXPECT_FALSE(isUntouchedSpare(2));  // it is worn
  // The base of 102 together with the attributes of strength level 3.
  EXPECT_EQ(attributesOf(*pieces().find(1)), (PropertyList{{16, 5}, {17, 3}}));
}

TEST_F(Astrolabes, TheBestPiecesAreWorn) {
  bag(7, {{1, 102, 1}, {5, 202, 1}, {2, 103, 1}, {3, 203, 1}});
  bag(8, {{4, 104, 1}, {6, 202, 1}});
  wears(1, {0, 0, 4});
  wears(2, {6});
  // Place 2 takes 5 with its score of 30 rather than 1 with 10. At place 3 the plate 203 scores
  // higher but lacks the quality, so 2 goes there. Piece 4 stays, and 6 is left to the other
  // astrolabe.
  wearBest(1);
  EXPECT_EQ(sent<msg::U2GS_AstroOneKeyOp>().m_aequips, (List<int64_t>{5, 2, 4}));
  receive(msg::GS2U_AstroOneKeyOpRet{});
  wearBestAt(1, 3);  // only the best one is tried, and it isn't good enough
  // Nothing in the bag goes to place 4.
  wearBestAt(1, 4);
  EXPECT_TRUE(sentNothing());
  wearBestAt(1, 2);
  EXPECT_EQ(sent<msg::U2GS_AstroEquipOn>().m_aequip_uid, 5);
  wear(1, 3);
  EXPECT_TRUE(sentNothing());
  wears(1, {0, 0, 4});
  EXPECT_TRUE(floatTexts().ends_with("The other one counts now.")) << "once the server has decided";
  // wear() takes the uid of a piece, whereas wearBestAt() takes a place. Piece 2 is a plate, hence
  // position 3.
  wear(1, 2);
  EXPECT_EQ(sent<msg::U2GS_AstroEquipOn>().m_position, 3);

  List<BagItemRecord> many;
  // Four pieces are in the bag already, so 45 more make 49 of 50. If the material counted too, the
  // bag would be full.
  for (int64_t id = 100; id < 145; ++id) many.push_back({id, 102, 1});
  many.push_back({99, 11, 1});  // materials take no room
  bag(7, many);
  takeAllOff(1);  // the last piece for which there is room
  EXPECT_EQ(sent<msg::U2GS_AstroOneKeyOp>().m_op, 0);
  // The fiftieth piece fills the bag, so neither all pieces nor a single one can come off.
  bag(7, {{145, 102, 1}});
  takeAllOff(1);
  takeOff(1, 4);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Astrolabes, AnotherPlaceHasItsConditions) {
  EXPECT_FALSE(nextExtension()->can());
  // The items suffice now, but the VIP level doesn't, so there must be no dot.
  bag(1, {{70, 5001, 4}});
  EXPECT_FALSE(extensionIsRed());
  open();
  press("AstrolabeMainPanel", "Btn_Extend");
  tick();
  press("NewConfirm", "Open it");
  EXPECT_FALSE(isOpen("AstrolabeMainPanel"));
  EXPECT_TRUE(isOpen("RechargePanel")) << "the VIP level is too low";
  press("VipMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("AstrolabeMainPanel"));
  PlayerInfo::setVip(3);
  EXPECT_TRUE(extensionIsRed());
  press("AstrolabeMainPanel", "Btn_Extend");
  tick();
  press("NewConfirm", "Open it");
  // sent() throws if no such request went out, so the bare call is a check in itself.
  sent<msg::U2GS_AstroExtendAssistNum>();
  // The table has no third row, so nothing is left to extend.
  helpers(2);
  EXPECT_FALSE(nextExtension());
  EXPECT_FALSE(sees("AstrolabeMainPanel", "Btn_Extend"));
}

TEST_F(Astrolabes, PiecesEatPiecesAndMaterials) {
  bag(8, {{1, 102, 1}});
  tells(1, 3, 40, 190);
  wears(1, {1}, 1);
  bag(7, {{2, 104, 1}, {3, 102, 1}, {4, 202, 1}, {5, 203, 1}, {9, 11, 5}});
  // Piece 3 was fed 50 and gives them on, besides its own 20.
  tells(3, 1, 0, 50);
  // A stack counts in full, and what was strengthened itself isn't doubled.
  EXPECT_EQ(feeding({2, 3, 9}, false).exp, 20 + 70 + 150);
  // The price is one for every 10 of additional experience: 20 more from piece 2 and 150 more from
  // the sand make 17.
  const Feeding doubled = feeding({2, 3, 9}, true);
  EXPECT_EQ(doubled.exp, 2 * 20 + 70 + 2 * 150);
  EXPECT_EQ(doubled.price, (Cost{1000, 17}));
  EXPECT_TRUE(feeding({4}, false).isPrecious);
  // 40 + 310 = 350 pays the 100 of level 3 and the 150 of level 4. The 100 that are left don't
  // reach the 200 of level 5.
  EXPECT_EQ(levelWith(*pieces().find(1), 310), 5);
  EXPECT_EQ(levelWith(*pieces().find(1), 99999), 6);
  // Levels 3, 4 and 5 need 100, 150 and 200.
  EXPECT_EQ(expToTop(2, 3), 450);

  EXPECT_TRUE(strengtheningIsRed());
  open();
  press("AstrolabeDetailPanel", "Pieces");
  press("AstrolabeDetailPanel", "Btn_Strengthen");
  tick();
  EXPECT_FALSE(strengtheningIsRed());  // it was pressed today
  const std::string screen = "AstrolabeStrengthPanel";
  press(screen, "Btn_Strengthen");
  EXPECT_TRUE(sentNothing());  // nothing is chosen
  toggle(screen, "Auto");      // all up to quality 1 from which nothing could be made
  // The piece has 40, piece 2 adds 20 and piece 3 adds 70. The sand stays out with its quality of
  // 2, and 203 because it has a synthesis group.
  EXPECT_EQ(read(screen, "ExpText"), "130/100");
  choose(screen, "Qualities", "All of them");
  // The good helmet adds 20 and the sand 150, while 203 still stays out. 300 pays for levels 3 and
  // 4 and leaves 50.
  EXPECT_EQ(read(screen, "ExpText"), "300/100");
  EXPECT_EQ(read(screen, "Target/NextLevel"), "5 lv.");
  // feeding() computed a doubled sum with sand in it without complaint; the refusal comes with the
  // button. Sand is item 11, which shenShouDisassemble lists.
  toggle(screen, "Double");
  // Reading the texts empties them, so the next check sees what this press brings up and nothing
  // older.
  floatTexts();
  press(screen, "Btn_Strengthen");
  EXPECT_EQ(floatTexts(), "This can't give twice as much.");  // one material comes from taking a piece apart
  toggle(screen, "Double");
  press(screen, "Btn_Strengthen");
  tick();
  // The piece leaves the bag between the question and the player's answer, so the choice must be
  // checked once more on confirmation.
  receive(msg::GS2U_item_bag_transfer{0, 7, {4}, 8});
  press("NewConfirm", "Go on");
  EXPECT_TRUE(sentNothing()) << "one of them is worn by now";
  receive(msg::GS2U_item_bag_transfer{0, 8, {4}, 7});
  // Switching it off and on again makes a new choice, now that piece 4 is back.
  for (int i = 0; i < 2; ++i) toggle(screen, "Auto");
  press(screen, "Btn_Strengthen");
  tick();
  press("NewConfirm", "Go on");  // a precious piece is among them
  const auto request = sent<msg::U2GS_AEquipAddLevel>();
  EXPECT_EQ(request.m_aequip_id, 1);
  EXPECT_EQ(request.m_aequips, (List<int64_t>{2, 3, 4, 9}));
  tells(1, 6, 0, 640);
  // With 500 places the list is long enough for its first entry to vanish when it is scrolled.
  receive(msg::GS2U_item_bag_change{7, 500, 0, {}, {}});
  const Node food = headless::findScreen(screen).child("Bag");
  food.scrollTo(1);
  EXPECT_FALSE(food.hasChild("0"));
  receive(msg::GS2U_AEquipAddLevelRet{0, 1});
  EXPECT_TRUE(food.hasChild("0")) << "the list goes back to its start";
  EXPECT_EQ(read(screen, "ExpText"), "Full");
  // Level 6 is the highest, so there is nothing left to feed.
  press(screen, "Btn_Strengthen");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Astrolabes, TheListOfPiecesStartsAnewOnceItHasOthers) {
  receive(msg::GS2U_item_bag_change{7, 500, 0, {{1, 102, 1}, {2, 104, 1}}, {}});
  open();
  press("AstrolabeDetailPanel", "Pieces");
  const Node pieces = headless::findScreen("AstrolabeDetailPanel").child("Equipment/Bag");
  pieces.scrollTo(1);
  // The event comes without any change to the pieces, so the list must stay where it is.
  eventHub::emit(changed);
  EXPECT_FALSE(pieces.hasChild("0")) << "the player reads on";
  receive(msg::GS2U_item_bag_change{7, 500, 0, {}, {1}});  // it was put on, or fed
  EXPECT_TRUE(pieces.hasChild("0"));
  pieces.scrollTo(1);
  select(2);
  EXPECT_TRUE(pieces.hasChild("0")) << "the list compares them with what another astrolabe wears";
}

TEST_F(Astrolabes, WhatIsChosenForThePlayerShowsAtOnce) {
  // The setting is stored before the screen opens, so the choice is made without a press.
  PlayerPrefs::SetInt("AstrolabeAutoTog1", 1);
  bag(8, {{1, 102, 1}});
  wears(1, {1}, 1);
  bag(7, {{2, 104, 1}});
  openStrengthening();
  tick();
  const std::string screen = "AstrolabeStrengthPanel";
  EXPECT_EQ(read(screen, "ExpText"), "20/50");
  // Pressing the picture of food takes the choice back, while pressing that of a target opens its
  // details.
  press(screen, "Bag/0/Icon/UIItem/Image1");  // the player would rather keep it
  EXPECT_EQ(read(screen, "ExpText"), "0/50");
  press(screen, "Targets/0/Icon/UIItem/Image1");
  EXPECT_TRUE(isOpen("HolyEquipTips"));
}

TEST_F(Astrolabes, TwiceTheExperienceHasItsPrice) {
  bag(8, {{1, 102, 1}});
  wears(1, {1}, 1);
  bag(7, {{2, 104, 1}, {3, 203, 1}});
  int backs = 0;
  goToStrengthening([&] { ++backs; });
  tick();
  const std::string screen = "AstrolabeStrengthPanel";
  choose(screen, "Qualities", "All of them");  // does nothing while "Auto" is off
  EXPECT_EQ(read(screen, "ExpText"), "0/50");
  press(screen, "Bag/0");
  press(screen, "Bag/1");  // something could be made from this piece: it asks first
  tick();
  press("NewConfirm", "Go on");
  toggle(screen, "Double");
  // Both pieces give 20, which makes 80 when doubled. The additional 40 cost 4, in red because the
  // player has no money yet.
  EXPECT_EQ(read(screen, "ExpText"), "80/50");
  EXPECT_EQ(read(screen, "Target/Price"), Markup::inRed("4"));
  press(screen, "Btn_Strengthen");
  tick();
  toggle("NewConfirm", "Toggle");  // don't ask again today whether to feed more than the piece can take
  press("NewConfirm", "Go on");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
  back();
  // Exactly the price is enough. The next press sends at once, as the question was switched off
  // for today.
  receive(msg::GS2U_currency_list{{{0, 4}}});
  press(screen, "Btn_Strengthen");
  EXPECT_TRUE(sent<msg::U2GS_AEquipAddLevel>().m_is_double);
  press(screen, "Btn_Strengthen");  // the last request isn't answered yet
  wears(1, {}, 1);                  // the piece was taken off meanwhile
  press(screen, "Btn_Strengthen");
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(sees(screen, "Target"));
  press(screen, "Btn_Quit");
  // The way back that was handed over at the start is taken once, in spite of the stop at the
  // other screen.
  EXPECT_EQ(backs, 1);
}

TEST_F(Astrolabes, WhatWasChosenIsFedThoughTheWayHasLedThroughTheSameScreen) {
  bag(8, {{1, 102, 1}});
  wears(1, {1}, 1);
  bag(7, {{2, 104, 1}, {3, 103, 1}});
  receive(msg::GS2U_currency_list{{{0, 99}}});
  const std::string screen = "AstrolabeStrengthPanel";
  // In the first round a piece is chosen by hand, and that choice must come back. In the second,
  // Auto is switched on and then off during the inner visit. Both visits share this setting, so
  // the outer one returns with nothing chosen.
  for (const bool setsAnother : {false, true}) {
    openStrengthening();
    tick();
    if (setsAnother) toggle(screen, "Auto");
    else press(screen, "Bag/1");
    toggle(screen, "Double");
    const std::string exp = read(screen, "ExpText");
    const WayBack way = wayFrom(screen);
    way.leave();
    openStrengthening();
    tick();
    if (setsAnother) toggle(screen, "Auto");
    press(screen, "Btn_Quit");
    way.back();
    tick();
    EXPECT_EQ(read(screen, "ExpText"), setsAnother ? "0/50" : exp);
    back();
  }
}

TEST_F(Astrolabes, SparePiecesCanBeComposed) {
  bag(8, {{1, 102, 1}});
  // The recipe takes two helmets and the worn one doesn't count, so a single spare isn't enough.
  bag(7, {{2, 102, 1}});
  const auto recipe = SynthesisManager::recipeOf(202);
  EXPECT_FALSE(SynthesisManager::canCompose(*recipe));
  bag(7, {{3, 102, 1}});
  EXPECT_TRUE(SynthesisManager::canCompose(*recipe));
  UIJumpManager::jumpTo(79);
  tick();
  press("AstrolabeDetailPanel", "Pieces");
  press("AstrolabeDetailPanel", "Bag/0");
  tick();
  press("HolyEquipTips", "Compose");
  tick();
  EXPECT_FALSE(isOpen("AstrolabeMainPanel"));
  EXPECT_NE(read("SyntheticMainPanel", "Recipe/Name").find("Good helmet"), std::string::npos);
  press("SyntheticMainPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("AstrolabeMainPanel"));
  // Both jumps open function 149, but the 3 in Pram1 leads straight on to strengthening.
  UIJumpManager::jumpTo(81);
  tick();
  EXPECT_TRUE(isOpen("AstrolabeStrengthPanel"));
}

TEST_F(Astrolabes, APieceComesApartIntoWhatItWasFed) {
  bag(7, {{1, 102, 1}});
  tells(1, 3, 0, 265);
  open();
  press("AstrolabeDetailPanel", "Pieces");
  press("AstrolabeDetailPanel", "Bag/0");
  tick();
  press("HolyEquipTips", "Take apart");
  tick();
  // 265 gives two shards of 100 and two sands of 30. The 5 left over are too few for anything.
  EXPECT_EQ(column("AstrolabeSplitEquipPanel", "Items", "Icon/UIItem/Count"), "|2|2");
  press("AstrolabeSplitEquipPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_AEquipDismantle>().m_aequip_id, 1);
  // An error leaves the panel open, so the player can try again.
  receive(msg::GS2U_AEquipDismantleRet{7});
  EXPECT_TRUE(isOpen("AstrolabeSplitEquipPanel"));
  tick(3);
  press("AstrolabeSplitEquipPanel", "Btn_Sure");
  // The answer arrives while the screens are covered, and the panel must be gone all the same.
  detours::cover(0);
  receive(msg::GS2U_AEquipDismantleRet{});
  detours::uncover();
  EXPECT_FALSE(isOpen("AstrolabeSplitEquipPanel"));
  // The smallest material that holds experience stands for 30.
  EXPECT_TRUE(productsOf(29).empty());
}

TEST_F(Astrolabes, TheSelectedOneIsEmptiedThoughTheWayHasLedThroughThemOnceMore) {
  // Tells of an empty bag with 50 places, as pieces can come off only where there is room.
  bag(7, {});
  bag(8, {{1, 102, 1}, {2, 202, 1}});
  wears(1, {1});
  wears(2, {2});
  open();
  press("AstrolabeMainPanel", "List/1");
  const WayBack way = wayFrom("AstrolabeMainPanel");
  way.leave();
  AlbumManager::openHelpBattle(2, way.back);
  tick();
  // The second visit starts at astrolabe 1. Going back has to restore 2, or the button would empty
  // the wrong one.
  EXPECT_EQ(selected(), 1);
  back();
  tick();
  press("AstrolabeDetailPanel", "Pieces");
  press("AstrolabeDetailPanel", "Equipment/Btn_AllOff");
  EXPECT_EQ(sent<msg::U2GS_AstroOneKeyOp>().m_astro_id, 2);
}

TEST_F(Astrolabes, OpenOnTheOneThatCanDoSomethingElseOnACompleteOne) {
  // Selects one, goes in and out of the screens and tells which one is selected then.
  auto opensOn = [this](int64_t chosen) {
    select(chosen);
    open();
    press("HelpBattlePanel", "Btn_Quit");
    return selected();
  };
  EXPECT_EQ(opensOn(2), 1);
  wears(2, {11, 12, 13, 14, 15, 16}, 1);
  EXPECT_EQ(opensOn(1), 2) << "it is complete";
  // Better pieces count only while there is a place for another helper, so this has to come before
  // the helmet does.
  helpers(2);
  bag(7, {{1, 102, 1}});
  EXPECT_EQ(opensOn(2), 1) << "it can be given a helmet";
}

}  // namespace
