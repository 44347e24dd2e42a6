/*
 * Passes on what the host tells of a fight, opens the screens for inspiration, and words the lines
 * about extra experience. Most tell functions only raise an event, but those about purchases first
 * release the next purchase in InspireManager and raise their event only if the server accepted.
 * The texts about VIP look at the level in force first and then at what a better one would bring.
 */
#include "shared/dungeons/DungeonWays/fightNews.h"

#include "config/MapAi.h"
#include "core/eventHub.h"
#include "core/print.h"
#include "host/BattleManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "schema/VipManager.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/group/InspireManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PrivilegeManager.h"
#include "shared/player/VipManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer::DungeonWays {

using CommonNotice::floatText, ScriptCallHost::phrase;
using eventHub::onmsg;

void tellInspired() { onmsg(inspired); }
// The next purchase is released before the error is looked at, so that a refused one doesn't block
// those after it. A refusal also ends the automatic buying; a success goes on with it as the last
// step, after the event and the notice.
void tellInspireBought(int64_t playerId, int64_t errorCode) {
  InspireManager::allowNextPurchase(playerId);
  if (refused(errorCode)) return InspireManager::endAutoInspire();
  onmsg(inspireBought, playerId);
  // Purchases of other players raise the event too, but the notice is for the player's own.
  // `addition` counts hundredths of a percent: 1500 shows as +15%.
  auto mine = BattleManager::inspired(PlayerInfo::me().id);
  if (playerId == PlayerInfo::me().id && mine && mine->addition > 0 && mine->buffId > 0)
    floatText(
        str(phrase("NewMiaoShuDesc15"), phrase(str("BuffAttributeName", mine->buffId)),
            Markup::inGreen(str("+", mine->addition / 100, "%"))));
  InspireManager::continueAutoInspire();
}
void tellAllInspired(int64_t errorCode) {
  // A purchase for all is kept under `forAll` in place of a player's id, so this releases that one
  // and not a single player's.
  InspireManager::allowNextPurchase(InspireManager::forAll);
  if (!refused(errorCode)) onmsg(allInspired);
}
void tellExpPotionUsed() { onmsg(expPotionUsed); }
void tellKills(int64_t count) { onmsg(monstersKilled, count); }
void tellExpOfKills(int64_t exp) { onmsg(expOfKills, exp); }
void tellTotalExp(int64_t exp) { onmsg("OnTotalExpChange", exp); }

void openInspire() {
  if (InspireManager::isAutoInspiring()) say("Zdgw_text5");
  else InspireManager::InspirePanel.Open();
}
void openGuidedInspire() { InspireManager::GuidedInspirePanel.Open(); }
void openAssistInspire() { InspireManager::AssistInspirePanel.Open(); }

// The first case that fits decides: a stored level that is no longer in force, then a better
// level, then the privilege. Without any of them there is no line.
std::optional<VipLine> vipLine() {
  constexpr int64_t vipBuffs = 3016, privilege = 2, vipWelfare = 242, recharge = 225;

  if (int64_t vip = VipManager::storedLevel();
      vip > 0 && VipManager::levelInForce() == 0) {  // it has run out
    // For this function the value is the id of a buff, whose first parameter goes into the text.
    // If the buff has no row, the later cases aren't tried.
    auto buff = BuffBaseData.Get(VipManager::valueOf(vipBuffs, vip));
    if (!buff) return {};
    return VipLine{
        phrase("FuBenText048", vip, buff->Desc_Para[0]), [] { UIJumpManager::jumpToFunction(vipWelfare); }};
  }
  if (auto next = VipManager::nextBetterLevel(vipBuffs))
    return VipLine{
        phrase("FuBenText014", next->vipLevel, next->value), [] { UIJumpManager::jumpToFunction(recharge); }};
  if (!PrivilegeManager::isAvailable(privilege)) return {};
  const std::string title = phrase("Q7_TQ_Title2_2");
  // Who owns the privilege already gets a line without `press`, as there is nothing left to buy.
  if (PrivilegeManager::isOwned(privilege)) return VipLine{str(title, "(", phrase("Q7_TQ_Text2"), ")")};
  return VipLine{str(title, Markup::inWhite(phrase("Q7X_XXL_Text12"))), [] {
                   UIJumpManager::jumpTo(PrivilegeManager::jumpOf(privilege));
                 }};
}
// Empty below the level from the setup, for an unknown function, and if neither this level nor a
// higher one adds anything.
std::string vipExpText(int64_t vipFunction, bool isSettle) {
  if (PlayerInfo::myLevel() < ScriptCallHost::GetGlobalSetupParam("VipExpAdd")) return "";
  if (!vipFunData.Get(vipFunction)) {
    printError(str("no VIP function ", vipFunction));
    return "";
  }
  const int64_t now = PlayerInfo::me().vip, last = 15;
  if (const int64_t value = VipManager::valueOf(vipFunction, now); value > 0)
    return phrase(isSettle ? "VIP_EXPDesc4" : "VIP_EXPDesc2", value / 100);
  // Finds the lowest higher level that adds something: at VIP 3 with no bonus, if level 4 has none
  // and level 5 has 2000, the text tells 20 and level 5. From level 15 on the loop doesn't run.
  for (int64_t level = now + 1; level <= last; ++level)
    if (const int64_t value = VipManager::valueOf(vipFunction, level); value > 0)
      return phrase(isSettle ? "VIP_EXPDesc3" : "VIP_EXPDesc1", value / 100, level);
  return "";
}
void openStoryInfo() { StoryInfoPanel.Open(); }

// Ties the info screen to the maps of the story: entering one opens it, whichever map it is.
const MapRule story{{.ais = {MapAi::storyMap}, .entered = [](int64_t) { openStoryInfo(); }}};

}  // namespace layer::DungeonWays
