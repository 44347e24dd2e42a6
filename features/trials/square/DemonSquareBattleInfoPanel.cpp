/*
 * Shows the running fight from three sources: the SquareRun that DemonSquareManager shares, the
 * totals of BattleManager, and the player's privilege, medicine, team and guardian. Most texts are
 * worked out anew at a redraw, so an event has only to ask for one. The kill count goes the other
 * way: it is written into the shared run here, and the manager reads it for the result. The
 * buttons that lead to further bonuses stay hidden where IsDemonSquareGuid() holds.
 */
#include "features/guardians/GuardianManager.h"
#include "features/trials/square/DemonSquareManager.h"
#include "host/BattleManager.h"
#include "host/GameSceneManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PrivilegeManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace DemonSquareManager;
using GameSceneManager::IsDemonSquareGuid;
using ScriptCallHost::phrase;

namespace {

constexpr Markup::Colour grey{"#738087FF"};
constexpr int64_t privilege = 2, privilegeJump = 492;

std::string percent(int64_t addition) { return str("+", addition, "%"); }
// Without an argument it asks for guard 0, which guard() shows as the present figure. With an id
// it gives the figure of that guard, for comparison.
int64_t guardAddition(int64_t guard = 0) { return percentOf(GuardianManager::experienceShare(guard)); }

// Stands over the fight: how it goes, what gives more experience, and buttons to get what is missing of that.
class InfoPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Info/Text_Title", says([] {
           // The table may have no row for this map, in which case a fixed text serves as the
           // title.
           auto dungeon = DungeonBaseNewData.Get(mapID);
           return dungeon ? dungeon->DungeonName : phrase("DemonSquare_Desc8");
         })},
        {"Info/Text_Additions", label("FuBenText040")},
        {"Info/Text_Gains", label("FuBenText041")},
        {"Info/Text_Wave", label("DemonSquare_Desc32"), showsWhile(knowsWaves)},
        {"Info/Wave", showsWhile(knowsWaves), says([] {
           return phrase("DemonSquare_Desc33", currentRun().currentWave, "/", currentRun().waveCount);
         })},
        {"Info/Text_Kills", label("FuBenText044")},
        {"Info/Kills", says([] { return currentRun().killCount; })},
        {"Info/Text_Exp", label("FuBenText045")},
        {"Info/Exp", says([this] { return exp_; })},
        {"Info/Text_Privilege", label("Q7_TQ_Text16")},
        {"Info/Privilege",
         says([] { return (hasPrivilege() ? Markup::inGreen : grey)(phrase("Q7_TQ_Title2_1")); })},
        {"Info/Btn_Privilege", press([] { UIJumpManager::jumpTo(privilegeJump); }),
         showsWhile([] { return !IsDemonSquareGuid() && !hasPrivilege(); })},
        {"Info/Text_Medicine", label("FuBenText042")},
        {"Info/Medicine", says([] {
           // The grey text appears at 0 or below, the same condition that lets Btn_Medicine show.
           const int64_t adds = medicine();
           return adds > 0 ? phrase("DemonSquare_Desc37", Markup::inGreen(percent(adds)))
                           : grey(phrase("DemonSquare_Desc41"));
         })},
        {"Info/Btn_Medicine", press([] { CommonNotice::DemonSquareUseExpBuffPanel.Open({}); }),
         showsWhile([] { return !IsDemonSquareGuid() && medicine() <= 0; })},
        {"Info/Group", says([] {
           // Also 0 for a player who entered alone, whatever the team buff says, so the red text
           // appears then.
           const int64_t adds = teamAddition();
           return adds ? phrase("DemonSquare_Desc37", Markup::inGreen(percent(adds)))
                       : Markup::inRed(phrase("DemonSquare_Desc80"));
         })},
        {"Info/Text_Guard", label("FuBenText043")},
        {"Info/Guard", says([] { return guard().text; })},
        {"Info/Btn_Guard", press([] { GuardianManager::openGuardOfType({}, 1); }),
         showsWhile([] { return !IsDemonSquareGuid() && guard().canBeBetter; })},
    };
  }
  void awake() override {
    CommonUI::addFoldButton(child("Switch"), child("Info"));
    CommonNotice::ExpEfficiencyPanel.Open();
    // The event carries the total so far, not an increase, so it replaces the count. It has to
    // land in the shared run, since settle() reads it from there.
    on(DungeonWays::monstersKilled, [this](const Value& kills) {
      currentRun().killCount = kills.whole();
      redraw();
    });
    // The number in the event only tells zero from the rest. The text shown comes from
    // BattleManager's total.
    on(DungeonWays::expOfKills, [this](const Value& exp) {
      exp_ = exp.whole() ? gained() : "0";
      redraw();
    });
  }
  void enable() override {
    for (auto event :
         {wavesChanged, DungeonWays::inspireBought, std::string_view("GS2U_recharge_privilege_info"),
          DungeonWays::expPotionUsed, PlayerInfo::guardChanged})
      redrawsOn(event);
    // The level has to be below the limit: with a limit of 100, inspire opens at level 99 and no
    // longer at 100.
    if (!isNewDay() && !isPause() && !IsDemonSquareGuid() &&
        PlayerInfo::myLevel() < ScriptCallHost::GetGlobalSetupParam("DemonSquad_AutoBuffLevel"))
      DungeonWays::openInspire();
  }

  // The count is 0 until the server has told of the waves. Hiding the row until then avoids
  // showing 0/0.
  static bool knowsWaves() { return currentRun().waveCount > 0; }
  static std::string gained() { return ScriptCallHost::GetNumberString(BattleManager::TotalGainExp()); }
  static bool hasPrivilege() { return PrivilegeManager::isOwned(privilege); }
  static int64_t medicine() { return percentOf(BattleManager::ExpMedicineBuffAddition()); }

  struct Guard {
    std::string text;
    bool canBeBetter = false;
  };
  // Both the text and the button come from this one result, so they can't disagree about whether a
  // better guard exists.
  static Guard guard() {
    // The numbers have to match those of experienceGuardKind(): 2, 3, 4 and 5 in this order.
    enum { firstOnly = 2, first, second, third };  // firstOnly: the first one, which can't advance yet
    const std::string adds = percent(guardAddition());
    // Shows the present addition in green and, in brackets, what the given guard would add.
    // Setting true brings up the button.
    auto next = [&](int64_t guard) {
      return Guard{
          phrase(
              "{0}({1})", Markup::inGreen(adds),
              grey(phrase("FuBenText046", str(guardAddition(guard), "%")))),
          true};
    };
    switch (GuardianManager::experienceGuardKind()) {
      case firstOnly:
      // canBeBetter keeps its default of false here, which hides the button.
      case third: return {Markup::inGreen(adds)};
      case first: return next(1200001);
      case second: return next(1200002);
    }
    // Reached for each kind without a case, among them 0, which means that no such guard is worn.
    return {grey(phrase("{0}({1})", adds, phrase("FuBenText047"))), true};
  }

  // Read as the panel is created, so one that is created in mid-fight starts from the total and
  // not from nothing.
  std::string exp_ = gained();
};

}  // namespace

SCREEN(DemonSquareManager::DemonSquareBattleInfoPanel, InfoPanel)

}  // namespace layer
