/*
 * Draws the idle gains from the one Reward that Show() stores. The callbacks in controls() read it
 * through data(), and the experience and coin totals and the haul are each joined there from two
 * parts of the message. The take button only sends a request to the server, and the close button
 * goes through leave(), which also tells the Reward that it was closed.
 */
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/idle/IdleManager.h"
#include "features/idle/haul.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace IdleManager;
using ScriptCallHost::GetNumberString;
using ScriptCallHost::phrase;

namespace {

// Shows all that the player's figure has gained by itself, and lets the player take it.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Close", quits(&RewardPanel::leave)},
        {"Text_Title", label("AutoExport123")},
        {"Text_Time", label("AutoExport124")},
        {"Text_Level", label("AutoExport125")},
        {"Text_Gains", label("AutoExport126")},
        {"Time", says(&RewardPanel::timeText)},
        {"Level/Before", saysInLine([] { return MaxLevelManager::levelText(PlayerInfo::me().level); })},
        {"Level/Now", saysInLine([this] { return MaxLevelManager::levelText(data().m_level); })},
        {"Exp/Icon", itemIcon(CurrencyItem::experience)},
        {"Exp/Text", says([this] { return totalText(data().m_exp1, data().m_exp2); })},
        {"Coin/Icon", itemIcon(CurrencyItem::coins)},
        {"Coin/Text", says([this] { return totalText(data().m_coin1, data().m_coin2); })},
        {"Items", showsFound([this] { return haul(); })},
        {"Text_Equip",
         says([this] { return equipmentText(data(), data().m_eq_list1.size() + data().m_eq_list2.size()); })},
        {"Btn_Get", label("AwardItem_Get"), press(collect),
         Trait{
             .draw = [this](Node button) { effects_.keep(button, "Prefabs/VFX/UI/Fx_UI_lingqu", 0, 1.2); },
             .hide = [this](Node) { effects_.end(); }}},
    };
  }

  const msg::GS2U_sendHangData& data() const { return shown_.data; }

  static std::string hoursText(int64_t seconds) {
    // Spare seconds are dropped, not rounded: 7379 seconds give 2 and 2.
    return phrase("AutoExport127", seconds / 3600, seconds % 3600 / 60);
  }
  std::string timeText() const {
    // m_hangTime is the time already counted. The stretch since m_onlineStart is added only while
    // idling goes on in the main city: 3000 counted seconds and a start 900 seconds ago give 3900,
    // shown as 1 and 5.
    int64_t passed = data().m_hangTime;
    if (data().m_inHang && DungeonManager::isMainCity())
      passed += int64_t(timer::time()) - data().m_onlineStart;
    // With nothing left, or less than nothing, a separate phrase with zeros is used, so
    // hoursText() gets no negative number here.
    const int64_t left = ServerValueManager::info().offlineSecondsLeft;
    return hoursText(passed) +
           Markup::inBrightGreen(
               phrase("AutoExport128", left > 0 ? hoursText(left) : phrase("AutoExport129", 0, 0)));
  }
  static std::string totalText(int64_t now, int64_t before) {
    // The first number is the whole, and the part named now is repeated after it only if there is
    // one: 200 now and 50 before give 250, then the phrase with 200.
    std::string text = GetNumberString(math::sum(now, before));
    return now > 0 ? text + phrase("AutoExport130", GetNumberString(now)) : text;
  }
  Haul haul() const {
    // Works on a copy, since the stored message has to keep its two lists apart for the next draw.
    Haul all{.pieces = data().m_eq_list1};
    for (const auto& piece : data().m_eq_list2) all.pieces.push_back(piece);
    // Coins are left out because they have their own line above the items.
    for (const auto* items : {&data().m_item_list1, &data().m_item_list2})
      for (const auto& item : *items)
        if (item.m_item_id != CurrencyItem::coins) gained::add(all.items, item);
    return all;
  }

  static void collect() {
    // Without gains the player gets a notice and no request goes out.
    if (!hasGains()) return say("AutoExport131");
    send(msg::U2GS_getHangAward{});
  }
  void leave() {
    Close();
    shown_.closed();
  }
  void enable() override { PopupManager::makeOthersWaitBehind(scene()); }
  void disable() override { Close(); }

  Reward shown_;
  Effects effects_;

 public:
  // The callbacks read what is stored here, so this has to come before they draw.
  void Show(const Reward& reward) { shown_ = reward; }
};

}  // namespace

SCREEN(IdleRewardPanel, RewardPanel)

}  // namespace layer
