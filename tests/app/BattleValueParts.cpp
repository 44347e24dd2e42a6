/*
 * Plays one game through a list of steps and checks by how much a single command raises the
 * player's battle value. A row first walks to the right page, then the value is noted, then the
 * measured command runs, and the difference is compared with the row's gain. All rows share one
 * game and one player, so they only work in the order in which they stand.
 */
#include "app/BattleValueParts.h"

#include <sstream>

#include "app/Commands.h"
#include "headless/ConfigManager.h"
#include "shared/player/Me.h"

using namespace layer;

namespace {

// The commands in page run before the value is noted, so whatever they change is left out and only
// press is measured. An empty page means that the measured command needs no screen, such as a
// message from the server.
struct Promise {
  std::vector<std::string_view> page;
  std::string_view press;
  int64_t gain;
};
// Later rows build on earlier ones: they start on the page where the last row stopped and use what
// it has put on. "press Gems/0" with a gain of 10, for one, needs the row before it, which lit the
// gem for 110. Moving or removing a row changes the start of those below it.
const Promise promises[] = {
    {{"press Holy veins", "press Bag/0"}, "press Wear", 340},
    {{"press HolyVeinsPanel/Btn_Quit", "press Hero", "press Sacred equipment", "press Bag/0"},
     "press Wear",
     4 * 20},  // no page says a value, so its quality counts
    {{"press Ornaments", "press Wear the best",
      "server sends amend(GS2U_OrnamentPosUpdate(m_orn_pos_list [(m_pos 1, m_cast_prop_temp [2])]))",
      "press Btn_Bless"},
     "press Take it",
     900},
    {{"press OrnamentBlessPanel/Btn_Quit", "press Divine seats", "press Join"}, "press OK", 20},
    {{"press Cancel"}, "server sends GS2U_divine_god(m_type 1, m_level 1)", 40},
    {{"back", "press Hero", "press Artifacts", "press Wearers/0/Slot1"}, "press Grid/0", 265 + 180 + 180},
    {{"press Wearers/0/Slot1", "press Btn_Gems", "press GemPage/Slots/0"}, "press Select/Btn_Confirm", 6},
    {{"press ArtifactPanel/Btn_Quit", "back", "back", "press Dragon gods", "press Weapons", "press Slots/0"},
     "press Ember's fang",
     50},
    {{"press Slots/1"}, "press Ember's tail blade", 30 + 25},  // the second piece also completes a suit
    {{"press Holy equipment", "press Places/0"}, "press Activate it", 15},
    {{"back", "press Places/1"}, "press Activate it", 25 + 100},
    {{"back", "back", "press Career", "press See what it takes", "press Gems/0"}, "press Light it", 110},
    {{"press Gems/0"}, "press Light it", 10},  // a level replaces the one before
    {{"back", "press Milestones"}, "press Lv:10", 100},
    {{"back", "back", "press Skills"}, "press Raise it", 20},
    {{"back"},
     "server sends GS2U_VariantDataSet(m_variant_type 1, m_info_list [(m_index 160, m_value 3)])",
     100},
    {{}, "server sends GS2U_sendGuardList(m_guard_list [(m_guard_id 1200000, m_awaken_level 1)])", 400},
    {{}, "server sends GS2U_RingList(m_ringList [(m_ringID 7, m_level 1, m_star 2)])", 100 + 80},
    {{}, "server sends GS2U_border_war_season_info(m_world_lv 80)", 0},
    {{}, "server sends GS2U_AstrolabeList(m_astrolabes [(m_id 1, m_assist_pos 1)])", 300},
    {{},
     "server sends GS2U_HolyShieldInfo(m_level 1, m_stage 1, m_skill_list [(m_skill_id 2, m_level 1)])",
     20},
    {{}, "server sends GS2U_BloodInfoSync(m_bloods [(m_blood_id 9, m_skills [(m_order 1, m_level 2)])])", 40},
    {{},
     "server sends GS2U_EquipmentUpdate(m_bagType 12, m_equipment (m_equipmentID 77, m_cfgID 5120201, "
     "m_quality 2))",
     40},
    {{"server sends GS2U_EquipmentList(m_equipList [(m_equipmentID 71, m_cfgID 5010101, m_level 1)], "
      "m_equipIDList [71])"},
     "server sends amend(GS2U_EquipmentList(m_equipList [(m_equipmentID 71, m_star 2)]))",
     40},
};

TEST(Worth, IsWhatPagesPromise) {
  headless::config::clearTables();
  std::ostringstream out;
  Commands game{out};
  game.run("play first");
  game.handOver();
  // Most of what the rows wear, light or raise is handed out here, before the first measurement,
  // so that getting it doesn't count as a gain.
  for (const char* line :
       {"level 95", "press GuidePanel/Btn_Next",
        "server sends GS2U_EquipmentList(m_equipList [(m_equipmentID 11, m_cfgID 8100001, m_level 12, "
        "m_character 4, m_randNum 8002, m_prefixNum 1, m_gemList [(), ()])]) "
        "GS2U_DragonUpdate(m_ds [(m_id 1230700, m_level 1)]) GS2U_CareerSync(m_career_lv 5) "
        "GS2U_UpCareerConditionSync() GS2U_UpCareerTaskInfoSync(m_left_task [3606101, 3606102, 3606103])",
        "server sends gain([[5400101, 1], [5000101, 1], [5610101, 1], [8200001, 1], [1230731, 1], [1230733, "
        "1], "
        "[1230734, 2], [1230721, 20], [1001, 5000]])"})
    game.run(line);
  for (const auto& [page, press, gain] : promises) {
    for (std::string_view line : page) game.run(line);
    // The value has to be read between page and press. Read earlier, it would count "press Wear
    // the best" as part of the 900 that the blessing is worth.
    const int64_t before = PlayerInfo::me().battleValue;
    game.run(press);
    EXPECT_EQ(PlayerInfo::me().battleValue - before, gain) << press;
  }
}

}  // namespace
