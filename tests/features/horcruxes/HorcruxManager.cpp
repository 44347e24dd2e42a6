/*
 * Tests how a horcrux grows point by point and page by page, and what the screens show of it. The
 * fixture writes a small table of steps; at() puts horcrux 7 at a place in it through a server
 * sync and returns the step that comes next. Attributes, skills, red marks and effects are then
 * derived from that place. Screen tests send an update first and the answer to the request second,
 * since the answer starts the celebration and reads the state already stored.
 */
#include "features/horcruxes/HorcruxManager.h"

#include "headless/Screens.h"
#include "schema/HorcruxManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

using namespace HorcruxManager;

namespace {

// Two pages of three points. The second point of each has two levels.
struct Horcruxes : InGame {
  Horcruxes() {
    std::string levels =
        "Page Point Lv HorcuxID PageMax PointMax LvMax Mark LvLimit NeedItem AttrAdd Skill PassiveSkill\n";
    // The numbers encode their origin: page 1, point 2 gives attribute 12 and skill 102, page 2,
    // point 3 gives 23 and 203. Mark is 1 for a level, 2 for a new point and 3 for a new page.
    // LvLimit asks for soul level 5 on page 1 and 10 on page 2.
    for (int page : {1, 2})
      for (int point : {1, 2, 3})
        for (int level = 1; level <= (point == 2 ? 2 : 1); ++level)
          levels +=
              str(page, " ", point, " ", level, " 7 2 3 2 ",
                  point == 2                ? 1
                  : page == 2 && point == 1 ? 3
                                            : 2,
                  " ", page * 5, " [[1,901,1],[1,902,1]] [[1,", page * 10 + point, "]] [1,",
                  page * 100 + point, "] [[2,", page * 100 + point, "]]\n");
    table("HorcuxLevel", levels);
    table("HorcuxBase", "ID Open OpenWay SkillOrder PSkillOrder\n7 1 [[2]] [[0,1,2]] [[0,1,2]]");
    table("SkillCorr", "ID Name\n103 Calm\n203 Peace");
    table("HorcuxSkillOpens", "ID NeedWay NeedPetLv\n1 1 1\n2 1 9\n3 2 3\n4 2 4\n5 2 5");
    table("HorcuxSoulLv", "ID MaxLv Exp\n5 9 100\n9 9 100");
    opens({273});
    ServerSwitchManager::setSwitch(217, true);
  }
  // The sync always contains horcrux 7, so the result of findHorcrux() can be dereferenced. The
  // default soul level 9 suffices for page 1 but not for page 2.
  Next at(int64_t page, int64_t point, int64_t level, int64_t soulLevel = 9) {
    receive(msg::GS2U_HorcruxSync{{{7, page, point, level}}, {.m_lv = soulLevel}});
    return nextStep(*findHorcrux(7));
  }
};

TEST_F(Horcruxes, GoFromPointToPoint) {
  // The kind of step comes from the row ahead, not from the present one: after 1, 3 follows 2, 1
  // with Mark 3, hence a page break.
  EXPECT_EQ(at(1, 1, 0).step, level);  // the first level of the second point
  EXPECT_EQ(at(1, 2, 1).step, level);
  EXPECT_EQ(at(1, 2, 2).step, pointBreak);
  EXPECT_EQ(at(1, 3, 0).step, pageBreak);
  EXPECT_TRUE(at(2, 3, 0).raise.isFull());

  EXPECT_FALSE(at(1, 3, 0, 9).raise.allowed);  // the next page needs a higher soul
  EXPECT_TRUE(at(1, 2, 2, 5).raise.allowed);
  // The soul level allows the step, but the red mark also asks for the item.
  EXPECT_FALSE(horcruxesAreRed());
  own(901);
  EXPECT_TRUE(horcruxesAreRed());  // only the first item of the cost is needed
  autoUp.turn(true);
  // The horcrux still stands at 1, 2, 2, so the next step is the break to point 3.
  askForNextStep(7);
  EXPECT_EQ(sent<msg::U2GS_HorcruxPointBreak>().m_horcrux_id, 7);
}

TEST_F(Horcruxes, PointsWithoutLevelsKeepTheirAttributes) {
  // The server sends level 0 for a point without levels while its row has level 1; a plain lookup
  // by level would lose the 13.
  at(1, 3, 0);
  EXPECT_EQ(attributes(*findHorcrux(7)), (PropertyList{{1, 13}}));
  at(1, 2, 2);
  EXPECT_EQ(attributes(*findHorcrux(7)), (PropertyList{{1, 12}}));
}

TEST_F(Horcruxes, FinishedPagesRaiseTheirSkill) {
  // The level counts finished pages, and a page is finished once its last point is reached. The
  // skill is the one of that point, 103 and then 203.
  EXPECT_EQ(skills()[0].level, 0);
  at(1, 3, 0);
  EXPECT_EQ(skills()[0].level, 1);
  EXPECT_EQ(skills()[0].skill, 103);
  at(2, 3, 0);
  EXPECT_EQ(skills()[0].level, 2);
  EXPECT_EQ(skills()[0].skill, 203);
}

TEST_F(Horcruxes, ASkillTakesOnePlaceOnly) {
  at(1, 3, 0);
  receive(msg::GS2U_HorusUpdate{{.m_lv = 9, .m_skills = {{1}, {2}}}});
  openAt(3);
  tick();
  press("HorcruxMainPanel", "Offers/0");
  EXPECT_EQ(sent<msg::U2GS_HorusSkillOp>().m_pos, 1);
  receive(msg::GS2U_HorusUpdate{{.m_lv = 9, .m_skills = {{1, 7, 103}, {2}}}});
  receive(msg::GS2U_HorusSkillOpRet{});
  floatTexts();
  // Place 2 is still free, but the skill sits in place 1 already, so a text comes instead of a
  // request.
  press("HorcruxMainPanel", "Offers/0");
  EXPECT_EQ(floatTexts(), "This skill has a place already.");
}

TEST_F(Horcruxes, APassiveSkillIsCelebratedByItsOwnName) {
  openAt();
  tick();
  receive(msg::GS2U_HorcruxUpdate{{{7, 2, 1, 1}}});
  receive(msg::GS2U_HorcruxPageBreakRet{0, 7});
  tick();
  EXPECT_FALSE(isOpen("HorcruxSkillUpPanel")) << "the new page isn't done yet";
  // Reaching the last point of page 2 raises the skill, so the panel compares 103, Calm, with 203,
  // Peace.
  receive(msg::GS2U_HorcruxUpdate{{{7, 2, 3, 0}}});
  receive(msg::GS2U_HorcruxPointBreakRet{0, 7});
  tick();
  EXPECT_EQ(read("HorcruxSkillUpPanel", "SkillBefore/Name"), "Calm");
  EXPECT_EQ(read("HorcruxSkillUpPanel", "Skill/Name"), "Peace");
}

TEST_F(Horcruxes, EachStepAndMealShows) {
  const std::string screen = "HorcruxMainPanel", rises = "Fx_UI_shengjie_success";
  at(1, 1, 0);
  openAt();
  tick();
  receive(msg::GS2U_HorcruxAddLvRet{{.m_err_code = 5, .m_horcrux_id = 7}});
  EXPECT_FALSE(sees(screen, "Develop/Name/" + rises));
  receive(msg::GS2U_HorcruxPointBreakRet{0, 7});
  EXPECT_TRUE(sees(screen, "Develop/Name/" + rises));
  press(screen, "Tabs/btn_2");
  // At 9 the soul has been fed without gaining a level and just the sweep shows; at 10 the level
  // has risen, which adds the second effect.
  for (int64_t soulLevel : {9, 10}) {
    if (soulLevel == 10) receive(msg::GS2U_HorusUpdate{{.m_lv = soulLevel}});
    receive(msg::GS2U_HorusAddLvRet{});
    EXPECT_TRUE(sees(screen, "Soul/BattleValue/Fx_UI_xiantiaosaoguang_1"));
    EXPECT_EQ(sees(screen, "Soul/BattleValue/" + rises), soulLevel == 10);
  }
}

TEST_F(Horcruxes, ASkillIsCelebratedOnceTheLastPointIsReached) {
  openAt();
  tick();
  // Level 1 is the arrival at the last point. Level 2 stays on that point, so the same skill must
  // not be celebrated again.
  for (auto [level, celebrates] : {std::pair(1, true), {2, false}}) {
    receive(msg::GS2U_HorcruxUpdate{{{7, 1, 3, level}}});
    receive(msg::GS2U_HorcruxAddLvRet{{.m_horcrux_id = 7, .m_new_lv = level}});
    tick();
    EXPECT_EQ(isOpen("HorcruxSkillGetPanel"), celebrates);
    if (celebrates) back();
  }
}

TEST_F(Horcruxes, TheChosenOneIsRaisedThoughThePlayerHasGoneElsewhereFromTheSoul) {
  const std::string screen = "HorcruxMainPanel";
  table(
      "HorcuxBase", "ID Open OpenWay SkillOrder PSkillOrder Name\n6 1 [[2]] [] [] Bell\n7 1 [[2]] [] [] Rod");
  openAt();
  tick();
  press(screen, "List/1");
  press(screen, "Tabs/btn_2");
  const WayBack way = wayFrom(screen);
  way.leave();
  // The second visit starts with its own choice, Bell. Going back must restore both the soul tab
  // and Rod, chosen before leaving.
  openAt(1, way.back);
  tick();
  EXPECT_EQ(read(screen, "Develop/Name"), "Bell");
  back();
  tick();
  EXPECT_TRUE(sees(screen, "Soul"));
  press(screen, "Tabs/btn_1");
  EXPECT_EQ(read(screen, "Develop/Name"), "Rod");
}

TEST_F(Horcruxes, LightSurroundsOneForAsLongAsItGrows) {
  // HorcuxShow is keyed by page, so the effect changes when page 2 begins.
  table("HorcuxShow", "ID Show\n1 VFX/first\n2 VFX/second");
  auto has = [](std::string_view effect) {
    return bool(headless::find(headless::findScreen("Common3DModelPanel0"), str("HorcruxBg/", effect)));
  };
  auto shines = [=] { return has("vfx/Fx_ui_hunqi_huanraomoxing"); };
  openAt();
  tick();
  EXPECT_FALSE(shines()) << "the player doesn't have it yet";
  EXPECT_FALSE(has("OrderVfx/first"));
  at(1, 1, 0);
  EXPECT_TRUE(shines());
  EXPECT_TRUE(has("OrderVfx/first"));
  at(2, 1, 0);
  EXPECT_TRUE(shines());
  EXPECT_TRUE(has("OrderVfx/second")) << "each page has its own effect";
  // This is the last point of the last page: nothing is left to grow, so the light goes out.
  at(2, 3, 0);
  EXPECT_FALSE(shines());
}

TEST_F(Horcruxes, ANewOneIsMarkedUntilItIsSeen) {
  // It comes by an update and not by the sync of everything owned, so it counts as new and gives a
  // red mark until seen.
  receive(msg::GS2U_HorcruxUpdate{{{7, 1, 1, 0}}});
  EXPECT_TRUE(isNew(7) && horcruxesAreRed());
  markSeen(7);
  EXPECT_FALSE(isNew(7));
}

}  // namespace
