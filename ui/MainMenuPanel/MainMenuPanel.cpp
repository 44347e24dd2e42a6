#include "CommonClass/PanelScript.h"
#include "manager/BenefitManager.h"
#include "manager/MainMenuManager.h"
#include "manager/MaxLevelManager.h"
#include "manager/PlayerInfo.h"
#include "manager/PlayerPanleManager.h"
#include "schema/PlayerInfo.h"
#include "ui/AntiAddictionSysPanel/AntiAddictionSysManager.h"

using PlayerInfo::me;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Player/Name", says([] { return me().name; }), press(&PlayerPanleManager::OpenPanel)},
        {"Player/Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"Player/BattleValue", says([] { return me().battleValue; })},
        {"Money/Coins", amount(CurrencyType::money)},
        {"Money/Diamonds", amount(CurrencyType::gold)},
        {"Money/BoundDiamonds", amount(CurrencyType::goldBind)},
        {"Btn_AntiAddiction", label("Fcm_text20"), press(&AntiAddictionSysManager::OpenMainPanel),
         showsWhile([] { return BenefitManager::ActivityIsOpen(AntiAddictionSysManager::func); })},
    };
  }
  void enable() override {
    keep(PlayerInfo::setUpdateMainMenuBaseProp(whileHere(&Panel::redraw)));
    for (auto event : {"RefreshAntiAddictionBtn", "ioc_lbrp", "Player_MoneyChange", "Player_GoldBindChange",
                       "Player_GoldUnBindChange"})
      on(event, &Panel::redraw);
    on(&Panel::MoneyListed);
  }

  void MoneyListed(const msg::GS2U_currency_list&) { redraw(); }

  Trait amount(int64_t currency) {
    return says([currency] { return PlayerInfo::getCoinCountByTypes(currency); });
  }
};

}  // namespace

SCREEN(MainMenuManager::MainMenuPanel, Panel)
