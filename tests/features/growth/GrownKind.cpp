/*
 * Defines a made-up kind of growth and checks that the shared panels show it from its callbacks
 * alone. The tests never name lanterns: they reach it through the numbers 901 to 904, which
 * messages, item rows and panel calls carry. What the callbacks read and write lies in stars and
 * opened, so a test steers one and looks at the other. Each test starts from two stars and nothing
 * opened, because the fixture's destructor puts both back.
 */
#include "features/growth/GrownKind.h"

#include "features/bag/ItemBagBaseClass.h"
#include "schema/GetItemShowManager.h"
#include "schema/ItemBagMessage.h"
#include "shared/gains/GotItems.h"
#include "shared/screens/CommonUI/Screens.h"
#include "tests/Game.h"

namespace {

constexpr ArrivedPanelEnum lantern{901};
int64_t stars = 2;
std::string opened;

// A feature that the shared screens have never heard of.
const GrownKind lanterns{
    {.number = lantern,
     .name = [](int64_t id) { return str("Lantern ", id); },
     .changes =
         [](const CommonArrivedManager::Arrived& arrived) {
           return ArrivedChanges{
               .lines = {ArrivedChanges::Line::plain("Light", 3, double(arrived.record.m_level))}};
         },
     .rebirth =
         [](int64_t id) {
           return Rows{{4, id}};
         },
     .placeOpened = "A new wick",
     .places = [] { return List<GrownKind::Place>{{.opens = "at dusk"}}; },
     .cards = 902,
     .cardTarget =
         [](int64_t) {
           return CardTarget{
               .stars = stars,
               .costOf =
                   [](int64_t star) {
                     return Rows{{150, 10 * star}};
                   },
               .worth = {{150, 5}}};
         },
     .open = [](int64_t id, int64_t tab, Callback<>) { opened = str(id, " at ", tab); },
     .givers = {903},
     .again = [](int64_t itemId) -> std::optional<GrownKind::Again> {
       if (itemId != 33) return {};
       return GrownKind::Again{.asks = "Another?", .gives = {{.m_itemId = 150, .m_itemNum = 8}}};
     },
     .rewards = {904}}};

struct Lanterns : InGame {
  Lanterns() {
    table(
        "Item",
        "ID Name UseType UseParam1 UseParam3\n31 Card 902 7 3\n32 Lantern 903 7 0\n33 Lantern 903 8 0\n"
        "150 Oil 0 0 0\n");
  }
  ~Lanterns() override { stars = 2, opened = {}; }
};

TEST_F(Lanterns, ShowWhatTheirFeatureTells) {
  // The old value is the 3 in the callback's line and the new one the record's level, so level 5
  // shows as 3 with a gain of 5 - 3 = 2.
  CommonArrivedManager::OpenCommonArrivedPanel({.kind = lantern, .record = {.m_level = 5}});
  tick();
  EXPECT_EQ(read("CommonArrivedPanel", "ProItem1/NowValue_Text"), "Light 3");
  EXPECT_EQ(read("CommonArrivedPanel", "ProItem1/DifferenceValue_Text"), "(+2)");
  CommonArrivedManager::OpenCommonSamsaraPanel({lantern, 12});
  tick();
  EXPECT_EQ(read("CommonSamsaraArrivedPanel", "ProItem1/NewValue_Text"), "+12");
  CommonUI::OpenCommonSkillDeblockingPanel(lantern);
  tick();
  EXPECT_EQ(read("CommonSkillDeblockingPanel", "SoulSkill_Btn1/Text"), "at dusk");
  EXPECT_FALSE(sees("CommonSkillDeblockingPanel", "SoulSkill_Btn2"));
  receive(msg::GS2U_DuplicateReward{.m_type = 904, .m_id = 7});
  tick();
  EXPECT_EQ(read("ItemCardPanel", "Name"), "Lantern 7");
}

TEST_F(Lanterns, ACardGivesBackWhatItsStarsHaveCost) {
  auto uses = [&] {
    ItemBagBaseClass::BindUseFunc(*ItemBagBaseClass::GetItemData(own(31)));
    tick();
    return column("PWMH_ShootUpCard_Notice", "List", "IconTrans/UIItem/Count");
  };
  // Stars 1 and 2 cost 10 + 20 = 30 oil, and the worth of the card itself adds 5.
  EXPECT_EQ(uses(), "35");
  press("PWMH_ShootUpCard_Notice", "Commit");
  EXPECT_EQ(opened, "7 at 2");
  // The card's UseParam3 is 3, so only the first three stars count: 10 + 20 + 30 + 5 = 65. At four
  // stars the card can't raise anything, and Commit uses up the item instead of opening the
  // screen.
  stars = 4;
  opened = {};
  EXPECT_EQ(uses(), "65");
  press("PWMH_ShootUpCard_Notice", "Commit");
  EXPECT_EQ(opened, "") << "it raises nothing";
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 1);
}

TEST_F(Lanterns, ASecondOneIsAskedAbout) {
  // The callback again has no answer for item 32, so the caller learns that no question was put.
  EXPECT_FALSE(CommonNotice::ShowRepeatGetWindow(900, 32));
  EXPECT_TRUE(CommonNotice::ShowRepeatGetWindow(900, 33));
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Another?");
}

}  // namespace
