/*
 * Sums up a finished feast: the player's experience and coins, the guild's money, the drinks and
 * the gains from envelopes. The panel keeps no figures of its own but reads them from
 * GuildStationManager and RedEnvelopes while drawing. The envelopes' record therefore has to last
 * as long as the screen.
 */
#include "core/helper.h"
#include "features/guild/camp/GuildStationManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

using namespace GuildStationManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// The feast is over.
class ResultPanel final : public PanelScript {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"Title", label("BanquetResultPanel_Title")},
        {"Exp", says([] { return phrase("BanquetRewardInfo_Exp", GetNumberString(info().m_exp)); })},
        {"Coins", says([] { return phrase("BanquetRewardInfo_Coins", GetNumberString(info().m_coin)); })},
        {"Guild",
         says([] { return phrase("BanquetResultPanel_Guild", GetNumberString(info().m_guild_money)); })},
        {"Drinks", says([] { return phrase("BanquetResultPanel_Drinks", allDrinks()); })},
        {"Envelopes", says([] {
           return phrase(
               "BanquetResultPanel_Envelopes", RedEnvelopes::GotRedCount(), RedEnvelopes::GotRedGold());
         })},
        {"Btn_Sure", label("SURE"), press(&ResultPanel::Close)},
    };
  }
  void enable() override { keep(covering(scene(), 101, "OpenRedPackage")); }
  // Clears the envelopes' record only when the screen goes, because the text for them reads the
  // count and the gold at drawing time.
  void destroy() override { RedEnvelopes::ClearRedInfo(); }
};

}  // namespace

SCREEN(GuildStationManager::BanquetResultPanel, ResultPanel)
