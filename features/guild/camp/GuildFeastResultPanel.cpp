#include "core/textAndNumbers.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace GuildCampManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// What the player has gained at the feast, once it is over. That can still be read when the
// fight after it has ended, too.
class ResultPanel final : public PanelScript {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"Title", label("BanquetResultPanel_Title")},
        {"Exp", says([this] { return phrase("BanquetRewardInfo_Exp", GetNumberString(got_.m_exp)); })},
        {"Coins", says([this] { return phrase("BanquetRewardInfo_Coins", GetNumberString(got_.m_coin)); })},
        {"Guild",
         says([this] { return phrase("BanquetResultPanel_Guild", GetNumberString(got_.m_guild_money)); })},
        {"Drinks", says([this] { return phrase("BanquetResultPanel_Drinks", got_.m_t1 + got_.m_t2); })},
        {"Envelopes", says([] {
           return phrase(
               "BanquetResultPanel_Envelopes", RedEnvelopes::envelopesTaken(), RedEnvelopes::goldTaken());
         })},
        {"Btn_Sure", label("SURE"), press(&ResultPanel::Close)},
    };
  }
  void awake() override {
    on(updated, [this] {  // the last gains may come a moment after the end
      if (bossIsFought()) got_ = info();
      redraw();
    });
  }
  void enable() override { keep(covering(scene(), 101, "OpenRedPackage")); }
  void destroy() override { RedEnvelopes::forgetTaken(); }

  msg::GuildCampInfo got_ = info();
};

}  // namespace

SCREEN(GuildCampManager::GuildFeastResultPanel, ResultPanel)

}  // namespace layer
