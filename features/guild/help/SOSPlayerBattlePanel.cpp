/*
 * Offers to call the guild or to stop helping beside a boss fight, and shows the player's own
 * damage and a list of helpers. Unlike the number of fighters, which is read from fighters(), both
 * the damage and the list are kept in the panel and filled by its message handlers. Each handler
 * stores its data first and then redraws, because the controls read the fields while drawing.
 */
#include "core/message.h"
#include "features/guild/help/SOSManager.h"
#include "host/BattleManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"

using namespace SOSManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::String;

namespace {

// Beside the fight with a boss: calls the guild, or tells who of the helpers does how much to it.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Call", showsWhile([] { return !isHelpState() && IsOpen(); }),
         press([] { ReqSOS(BattleManager::bossInFight()); })},
        {"Btn_Call/Text", label("SOS_Call")},
        {"Btn_Stop", showsWhile(isHelpState), press([] { ReqCancelHelp(); })},
        {"Btn_Stop/Text", label("SOS_Stop")},
        {"Own", showsWhile(isHelpState),
         says([this] { return String("SOS_Damage", GetNumberString(ownDamage_)); })},
        {"Fighters", showsWhile([] { return fighters() > 0; }),
         says([] { return String("SOS_Fighters", fighters()); })},
        {"Btn_Rank",
         press([] { send(msg::U2GS_getHelpDamageInfo{}, awaiting<msg::GS2U_getHelpDamageInfoRet>); })},
        {"Btn_Rank/Text", label("SOS_Rank")},
        {"Helpers", copies(
                        "Helper", [this] { return helpers_; },
                        [](Node row, const msg::HelperDamage& helper) {
                          row.child("Name").setText(CW::safe(helper.m_playerName));
                          row.child("Damage").setText(GetNumberString(helper.m_damage));
                        })},
    };
  }
  // A change of help state starts the damage again from 0, even if the player is helping
  // afterwards; the figure returns with the next GS2U_myHelpDamage.
  void enable() override {
    on(SOSManager::helpChanged, [this] {
      ownDamage_ = 0;
      redraw();
    });
    on(fightersChanged, &Panel::redraw);
    on(&Panel::GS2U_myHelpDamage);
    on(&Panel::GS2U_getHelpDamageInfoRet);
  }
  // Clears both fields, so that reopening the panel at another boss doesn't show the damage and
  // helpers of the last one.
  void disable() override { ownDamage_ = 0, helpers_.clear(); }

  void GS2U_myHelpDamage(const msg::GS2U_myHelpDamage& news) {
    ownDamage_ = news.m_damage;
    redraw();
  }
  void GS2U_getHelpDamageInfoRet(const msg::GS2U_getHelpDamageInfoRet& reply) {
    helpers_ = reply.m_list;
    // Sorted here because the rows are drawn in list order and carry no place number. Helpers with
    // equal damage keep the server's order.
    std::ranges::stable_sort(helpers_, std::greater(), &msg::HelperDamage::m_damage);
    redraw();
  }

  int64_t ownDamage_ = 0;
  List<msg::HelperDamage> helpers_;
};

}  // namespace

SCREEN(SOSManager::SOSPlayerBattlePanel, Panel)
