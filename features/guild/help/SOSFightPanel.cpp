/*
 * Draws the help controls beside a boss fight from values that SOSManager holds, so the panel
 * itself keeps nothing but the ranking. The events named in enable() tell it when those values
 * have changed and a redraw is due. The ranking takes its own path: Btn_Rank sends a request, the
 * reply is sorted into helpers_, and ranks_ is turned on and reads it through places().
 */
#include "core/message.h"
#include "features/guild/help/SOSManager.h"
#include "host/BattleManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace SOSManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// Stands beside the fight with a boss: lets the player call the guild, and tells
// how much damage each helper does.
class Panel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Call", showsOnceRead([] { return !isAwayToHelp() && isOpen() && PlayerInfo::isInGuild(); }),
         press([] { callForHelp(BattleManager::bossInFight()); })},
        {"Btn_Call/Text", label("SOS_Call")},
        {"Btn_Stop", showsWhile(isAwayToHelp), press([] { cancelHelp(); })},
        {"Btn_Stop/Text", label("SOS_Stop")},
        {"Own", showsWhile(isAwayToHelp),
         says([] { return phrase("SOS_Damage", GetNumberString(ownDamage())); })},
        {"Fighters", showsWhile([] { return fighterCount() > 0; }),
         says([] { return phrase("SOS_Fighters", fighterCount()); })},
        {"Btn_Rank", press([] { send(msg::U2GS_getHelpDamageInfo{}); })},
        {"Btn_Rank/Text", label("SOS_Rank")},
    };
  }
  void awake() override { ranks_.turnOn(false); }  // until the player asks
  void enable() override {
    redrawsOn(helpChanged, ownDamageChanged, fightersChanged, PlayerInfo::guildChanged);
    on(&Panel::GS2U_getHelpDamageInfoRet);
  }
  void gone() override { ranks_.turnOn(false); }

  void GS2U_getHelpDamageInfoRet(const msg::GS2U_getHelpDamageInfoRet& reply) {
    helpers_ = reply.m_list;
    // Highest damage first; helpers with equal damage stay in the order in which the server sent
    // them.
    std::ranges::stable_sort(helpers_, std::greater(), &msg::HelperDamage::m_damage);
    ranks_.turnOn(true);
    redraw();
  }

  List<Ranker> places() const {
    // The place is the length of the list so far plus one, so it relies on helpers_ being sorted.
    // Damage of 900, 500 and 500 gives places 1, 2 and 3: equal damage doesn't share a place.
    List<Ranker> places;
    for (const msg::HelperDamage& helper : helpers_)
      places.push_back(
          Ranker::ofDamage(places.size() + 1, helper.m_playerName, helper.m_damage, helper.m_playerID));
    return places;
  }

  List<msg::HelperDamage> helpers_;
  RankPage ranks_{*this, "Helpers", {.places = [this] { return places(); }}};
};

}  // namespace

SCREEN(SOSManager::SOSFightPanel, Panel)

}  // namespace layer
