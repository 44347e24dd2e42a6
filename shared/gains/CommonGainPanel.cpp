/*
 * Turns gains told as type, id and number into the item list that the common popup takes. The two
 * short forms at the end build a list of one and go through ShowGainPanel.
 */
#include "shared/gains/CommonGainPanel.h"

#include "features/player/PlayerInfo.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"

namespace CommonGainPanel {

void ShowGainPanel(const List<Gain>& told) {
  Gains gains;
  for (auto [type, id, num] : told) {
    // Types 3 and 4 ignore the id, and an unknown type adds nothing, but the popup is still
    // called.
    if (type == 1 || type == 2) gains.push_back({.m_itemId = id, .m_itemNum = num});
    if (type == 3) gained::addCoin(gains, CurrencyType::money, num, 0);
    if (type == 4) gained::addCoin(gains, CurrencyType::goldBind, num, 0);
  }
  CommonNotice::Common_animNoticeNew(gains);
}

void ShowGainPanel2(const List<Gain>& told) {
  Gains gains;
  for (auto [type, id, num] : told) gains.push_back({.m_itemId = CurrencyType::asItem(id), .m_itemNum = num});
  CommonNotice::Common_animNoticeNew(gains);
}

void ShowGainGoldPanel(int64_t amount) { ShowGainPanel({{.type = 4, .num = amount}}); }
void ShowGainEquipPanel(int64_t itemId) { ShowGainPanel({{.type = 1, .id = itemId, .num = 1}}); }

}  // namespace CommonGainPanel
