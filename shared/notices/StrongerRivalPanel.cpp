/*
 * Shows the player's battle value beside the one a fight asks for, and offers to go, to cancel or
 * to follow links to ways of getting stronger. Show() fills fight_, from which the values and
 * buttons read. The buttons, Escape and the leave callback of the links go through finish(), which
 * closes the screen and then runs the chosen callback.
 */
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/guides/FeatureWays.h"

namespace layer {
namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    auto heading = [](std::string_view key) { return str(ScriptCallHost::phrase(key), ":"); };
    return {
        {"BG/bgBox/title", label("Yingqin_text100")},
        {"BG/bgBox/PanelSite/Panel/Content", label("AutoExport1285")},
        {"BG/bgBox/PanelSite/Panel/NowBattleValue", says(heading("currentbattleValue"))},
        {"BG/bgBox/PanelSite/Panel/NowBattleValue/Value",
         says([this] { return shortNumber(fight_->playerValue); })},
        {"BG/bgBox/PanelSite/Panel/NeedBattleValue", says(heading("BATTLEPOINT"))},
        {"BG/bgBox/PanelSite/Panel/NeedBattleValue/Value",
         says([this] { return shortNumber(fight_->targetValue); })},
        {"BG/bgBox/btnSite/Btn1/Text", label("AutoExport1284")},
        {"BG/bgBox/btnSite/Btn1", press([this] { finish(fight_->go); })},
        {"BG/bgBox/btnSite/Btn2/Text", label("Seal_Refine15")},
        {"BG/bgBox/btnSite/Btn2", press([this] { finish(fight_->cancel); })},
    };
  }
  void awake() override {
    FeatureWays::addStrongerLinks(
        child("BG/bgBox/PanelSite/Panel/IconTrans"), whileHere([this] { finish(fight_->leave); }),
        [fight = fight_] { fight->back(); }, true);
  }

  bool onEscKeyDown() override {
    finish(fight_->cancel);
    return true;
  }
  // The callback is taken by value, so it doesn't depend on what Close() does to this panel.
  void finish(Callback<> then) {
    Close();
    then();
  }

  // Shared, as `back` runs after this screen has closed: when the player comes back from one of the links.
  std::shared_ptr<CommonNotice::UnevenFight> fight_ = std::make_shared<CommonNotice::UnevenFight>();

 public:
  // Writes into the shared object. A new pointer would leave a link callback already made in
  // awake() holding the old fight.
  void Show(const CommonNotice::UnevenFight& fight) { *fight_ = fight; }
};

}  // namespace

SCREEN(CommonNotice::StrongerRivalPanel, Panel)

}  // namespace layer
