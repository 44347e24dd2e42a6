/*
 * Offers a sweep for a ticket and, if the player ticks the toggle, bosses for money on top. The
 * picker holds how many bosses, PlayerPrefs holds whether they count at all, and sweep() joins
 * both into one request. It checks the ticket first and the currency second, and sends only if
 * both are enough. Where one is short, it shows ways to get it and hands over a way back that
 * opens this panel again with the same number.
 */
#include "core/QuestionMoment.h"
#include "core/timer.h"
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/screens/AmountPicker.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BoneYardManager;

namespace {

// Sells a sweep: the rewards of a run without a fight, for a ticket. Bosses can be added, and cost money.
class SweepPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Close", press(&SweepPanel::Close)},
        {"Text_Title", label("BaiGuiBaseDesc05")},
        {"Text_Desc", label("BaiGuiBaseDesc06")},
        {"Ticket", costs([] { return List<Cost>{ticket()}; })},
        {"Text_Bosses", label("BaiGuiBaseDesc08")},
        {"Tog_Bosses", onWhile(callsBosses), saysInLine([this] {
           return ScriptCallHost::phrase(
               "使用<Image x=30 y=30 align=1 path=Atlas00/00_ic_BangZuan|m>{0}召唤", price(bosses_.value()));
         }),
         toggles([](bool on) {
           PlayerPrefs::SetInt(callsKey(), on);
           if (on) say("OrnamentRank_Desc33");
         })},
        {"Btn_Cancel", label("CANCEL"), press(&SweepPanel::Close)},
        {"Btn_Sure", label("SURE"), press(&SweepPanel::sweep)},
    };
  }
  void awake() override { bosses_.init(waves(), 1, waves()); }

  static Cost ticket() { return sweepTicket(mapID).value_or(Cost()); }
  // Linear in the number of bosses: at 20 for each, 3 bosses cost 60 and 0 cost nothing.
  static int64_t price(int64_t bosses) { return bosses * bossPrice().count; }
  // The player's id and the day are part of the key, so the choice holds for one player and one
  // day. On a new day the key is still unset, which callsBosses() reads as off.
  static std::string callsKey() {
    return str("DemonicHunting", PlayerInfo::me().id, timer::daysSinceOpening());
  }
  static bool callsBosses() { return PlayerPrefs::GetInt(callsKey()) == 1; }

  void sweep() {
    const message::Agreeing agreeing(asked_);
    // With the toggle off this is 0 whatever the picker shows, so the price is 0 as well and the
    // request asks for no boss.
    const int64_t bosses = callsBosses() ? bosses_.value() : 0;
    Close();
    const auto hub = DungeonHubManager::wayToHub();
    // Takes the picker's number even while the toggle is off, so that the panel comes back as it
    // was left.
    auto back = [hub, chosen = bosses_.value()] {
      hub.back();
      BoneYardSweepPanel.Open(chosen);
    };
    if (!ItemWayManager::hasEnoughOrShows(ticket().item, ticket().count, {hub.leave, back})) return;
    if (!PlayerInfo::checkCurrencyEnough(CurrencyType::boundDiamonds, price(bosses)))  // diamonds count, too
      return ItemWayManager::show(CurrencyItem::diamonds, {hub.leave, back});
    send(msg::U2GS_BoneYardMopUp{.m_call_boss_num = bosses});
  }

  message::QuestionMoment asked_;
  AmountPicker bosses_{*this, "Bosses", [this] { redraw(); }};

 public:
  void Show(int64_t bosses) {
    asked_ = {};
    // 0 leaves the picker at the number it has.
    if (bosses) bosses_.setQuietly(bosses);
    redraw();
  }
};

}  // namespace

SCREEN(BoneYardManager::BoneYardSweepPanel, SweepPanel)

}  // namespace layer
