/*
 * Lets the player pick a number of further ring fights and pay for them. Show() fixes the kind,
 * the price of one fight and the most that can be had; after that only the count changes. The
 * order itself goes through the manager, which also keeps the record that the limits are taken
 * from.
 */
#include "features/duels/RingFightManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

namespace layer {

using namespace RingFightManager;
using ScriptCallHost::phrase;

namespace {

// The player chooses how many further fights they take: new ones for
// today, or some that they missed on earlier days.
class BuyPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    auto adds = [this](int64_t step) { return press([=, this] { add(step); }); };
    auto buys = [this] { return kind_ == FurtherFights::bought; };
    return {
        {"Title", says([=] { return phrase(buys() ? "次数购买" : "CrossBuyPanel_Missed"); })},
        {"Text",
         says([=] { return phrase(buys() ? "每日次数用完之后最多可购买两次" : "CrossBuyPanel_Text"); })},
        {"Most", says([this] { return phrase("one_number", most_); })},
        {"Count", says([this] { return count_; })},
        {"Price", says([this] { return price_ * count_; })},
        {"Price/Icon", texture([=] { return str("Textures/png/itemicon/", buys() ? 80000 : 80011); })},
        {"Btn_Add", adds(1), onlyCounts()},
        {"Btn_Add10", adds(10), onlyCounts()},
        {"Btn_Sub", adds(-1), onlyCounts()},
        {"Btn_Sub10", adds(-10), onlyCounts()},
        {"Btn_Sure", press(&BuyPanel::buy),
         says([=] { return phrase(buys() ? "MonthCard_Buy" : "CrossBuyPanel_Take"); })},
        {"Btn_Cancel", label("CANCEL"), press(&BuyPanel::Close)},
    };
  }

  void add(int64_t step) {
    // With at most 5 and a count of 3, +10 gives 5 and -10 gives 1. The upper limit is applied
    // last, so the count stays 0 if there is nothing to take.
    count_ = std::min(most_, std::max<int64_t>(1, count_ + step));
    redraw();
  }
  void buy() {
    // New fights may be paid with bound diamonds too, missed ones with unbound diamonds alone.
    const int64_t purse = kind_ == FurtherFights::bought
                              ? PlayerInfo::purse().diamonds + PlayerInfo::purse().boundDiamonds
                              : PlayerInfo::purse().diamonds;
    if (price_ * count_ > purse) return say("CouplePVP_Desc22");
    // The manager closes this panel when the answer for missed fights arrives; for bought ones the
    // callback below does. With a count of 0 it sends nothing.
    if (kind_ == FurtherFights::missed) return retrieveFights(count_);
    buyFights(count_, whileHere([this] {
                Close();
                say("CouplePVP_Desc23");
              }));
  }

  FurtherFights kind_ = FurtherFights::missed;
  int64_t price_ = 0, most_ = 0, count_ = 0;

 public:
  void Show(FurtherFights kind) {
    // Reads one number from the first row of a setup text, counting places from 0. A missing row
    // or place gives 0.
    auto setup = [](std::string_view key, int64_t place) {
      const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2(key);
      return rows.empty() || rows[0].size() <= place ? 0 : rows[0][place];
    };
    const auto& now = season().orEmpty();
    kind_ = kind;
    price_ = kind == FurtherFights::bought ? setup("FightConsTime", 3) : setup("FightLConsTime", 4);
    most_ =
        kind == FurtherFights::bought ? setup("FightConsTime", 2) - now.m_buyHistory : now.m_retrieveCount;
    // More fights on record than the setup allows would make the difference negative.
    most_ = std::max<int64_t>(0, most_);
    count_ = std::min<int64_t>(1, most_);
  }
};

}  // namespace

SCREEN(RingFightBuyPanel, BuyPanel)

}  // namespace layer
