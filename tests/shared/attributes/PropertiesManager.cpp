/*
 * Checks what is kept of the properties that the server reports. The fixture starts both modules
 * before the first message; the tests then feed in reports and read the stored values back.
 * Equipment is asked for on demand and remembered, fashions are merged report by report, and
 * clearProps forgets the attributes of both.
 */
#include "shared/attributes/PropertiesManager.h"
#include "core/Module.h"
#include "schema/PropertiesManager.h"
#include "schema/SystemAttributeManager.h"
#include "shared/attributes/SystemAttributeManager.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "tests/Game.h"

namespace {

struct Properties : Game {
  Properties() {
    callByPath("PropertiesManager.initmsg");
    callByPath("BattlePropertiesManager.init");
  }
};

TEST_F(Properties, OfEquipmentAreAskedForOnce) {
  using namespace PropertiesManager;
  std::string heard;
  auto subscription = eventHub::subscribe("ioc_ep", [&](const Value& id) { heard += str(id.whole(), " "); });

  // A change may hold only some of the properties, so it is dropped while there is no full answer
  // to add it to.
  receive(msg::GS2U_EquipPropertyChanged{7, {{{2, 1}}, {}}});  // nobody asked for this one
  EXPECT_FALSE(propsOfEquipOrAsks(7));
  EXPECT_EQ(sent<msg::U2GS_EquipProperty>().m_equipmentID, 7);
  receive(msg::GS2U_EquipProperty{.m_errorCode = 5, .m_equipmentID = 7});
  floatTexts();
  EXPECT_FALSE(propsOfEquipOrAsks(7)) << "a refusal doesn't tell that it has none";
  EXPECT_EQ(sent<msg::U2GS_EquipProperty>().m_equipmentID, 7);
  receive(msg::GS2U_EquipProperty{0, 7, {{{2, 500}, {14, 60}}, {}}});
  // This is merged into the answer: 2 and 14 stay, 15 is added.
  receive(msg::GS2U_EquipPropertyChanged{7, {{{15, 9}}, {}}});
  EXPECT_EQ(propsOfEquipOrAsks(7), (ShowProps{500, 60, 9}));
  EXPECT_TRUE(sentNothing());
  // One notice is for the answer and one for the change after it; the unasked change and the
  // refusal give none.
  EXPECT_EQ(heard, "7 7 ");

  EXPECT_THROW(propsOfEquipOrAsks(0), std::invalid_argument);
  clearProps();
  EXPECT_FALSE(propsOfEquipOrAsks(7));
}

TEST_F(Properties, AReportWithAnErrorStillCounts) {
  // Both reports carry the error, and the second value replaces the first.
  for (int64_t hp : {500, 600})
    receive(
        msg::GS2U_PlayerProperty{.m_errorCode = 12, .m_objectProperty = {{{2, hp}}, {}}, .m_skillHp = 30});
  EXPECT_TRUE(floatTexts().ends_with(": 12"));  // it has no text here
  EXPECT_EQ(PlayerInfo::record().hp, 600);
  EXPECT_EQ(PlayerInfo::record().skillHp, 30);
}

TEST_F(Properties, OfFashionsStayUntilTheyChange) {
  using namespace PropertiesManager;
  receive(msg::GS2U_FashionProperty{{{2, 5}, {18, 6}}, {{16, 7}}, {{19, 8}}, {1, 2}});
  auto total = [] { return callFeature("PropertiesManager.GetFashionWildProps").list()[0]; };
  Value heard;
  // Reading the total inside the listener shows that the values are stored before the event is
  // sent.
  auto subscription = eventHub::subscribe(fashionsChanged, [&] { heard = total(); });
  receive(msg::GS2U_FashionProperty{{{2, 10}}, {}, {}, {3}});
  EXPECT_EQ(heard, 3);
  receive(msg::GS2U_WingTotalProperty{{5}});
  auto props = propsOfFashions();
  // 2 is replaced by 10, not raised to 15. 18 stays from the first report, and what was never
  // reported is 0.
  EXPECT_EQ(props.att, (Props{{2, 10}, {14, 0}, {15, 0}, {18, 6}, {19, 0}}));
  EXPECT_EQ(props.attTeam.at(16), 7);
  EXPECT_EQ(props.attHero, (Props{{18, 0}, {19, 8}}));
  clearProps();
  EXPECT_EQ(propsOfFashions().att.at(2), 0);
  EXPECT_EQ(SystemAttributeManager::totals().wingSum, List<int64_t>{5});
  receive(msg::GS2U_MountTotalProperty{{4}});
  // The mount's total is kept apart from this one, which has also outlived clearProps.
  EXPECT_EQ(total(), 3);
  EXPECT_EQ(callFeature("PropertiesManager.GetMountWildProps").list()[0], 4);
}

}  // namespace
