/*
 * Shows how far today's recharge has brought the player along the rebate tiers, and claims the
 * points. The panel keeps no state: each control computes its value from DartManager, so a redraw
 * on `changed` brings everything up to date. The bar and its marks both use tiers(), whose order
 * keeps them in step.
 */
#include "features/activities/darts/DartManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {

using namespace DartManager;
using ScriptCallHost::phrase;

namespace {

// How much of yesterday's score the player gets back for what they recharge today, and what each
// tier asks for.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("FeiBiao_text4")},
        {"Score", says([] { return phrase("FeiBiao_text5", standing().m_last_point); })},
        {"Recharged", says([] { return phrase("FeiBiao_text6", standing().m_day_recharge); })},
        {"Share", says([] { return phrase("FeiBiao_text7", percent(standing().m_day_percent)); })},
        {"Rebate", says([] { return phrase("FeiBiao_text8", rebate()); })},
        {"Received", says([] { return phrase("FeiBiao_text9", standing().m_dayPoint); })},
        {"Bar", at(filledShare)},
        {"Tiers", copies(
                      "Tier", tiers,
                      [this](Node marker, const msg::DartsTier& tier, int64_t index) {
                        // Placed by number, not by quota: a tier is reached at the end of its part
                        // of the bar, hence index + 1.
                        CommonUI::placeStageMark(
                            marker, child("Bar").size().width, tiers().size(), index + 1);
                        marker.child("Share").setText(str(percent(tier.m_percent), "%"));
                        marker.child("Quota").setText(phrase("{0}元", tier.m_quota));
                      })},
        {"Btn_Claim", label("DartPanel_Claim"), press(&Panel::claim)},
    };
  }
  void enable() override {
    redrawsOn(changed);
    keep(
        message::subscribe<msg::GS2U_getDayPointsResult>([](const auto& reply) { refused(reply.m_result); }));
  }

  // The unit is a hundredth of a percent: 1250 is 12.5 percent.
  static std::string percent(int64_t hundredths) {  // "12.5", but "12" for a whole number
    return hundredths % 100 ? str(double(hundredths) / 100) : str(hundredths / 100);
  }
  // Sorted by rising quota, which filledShare() needs; tiers with equal quotas keep the server's
  // order.
  static List<msg::DartsTier> tiers() {
    auto tiers = rebateTiers();
    std::ranges::stable_sort(tiers, {}, &msg::DartsTier::m_quota);
    return tiers;
  }
  // Each tier has an equal part of the bar, however much it asks for.
  static double filledShare() {
    // With quotas 10, 50 and 100 and 30 recharged, the first tier counts 1 and the second (30 -
    // 10) / (50 - 10) = 0.5. The bar is filled to 1.5 / 3 = 0.5.
    const auto all = tiers();
    const double recharged = std::max(0.0, double(standing().m_day_recharge));
    double reached = 0, last = 0;
    for (const auto& tier : all) {
      const double quota = double(tier.m_quota);
      if (quota > recharged) {
        // Never divides by zero: last is at most recharged, and quota is above it.
        reached += (recharged - last) / (quota - last);
        break;
      }
      ++reached;
      last = std::max(0.0, quota);
    }
    return all.empty() ? 0 : reached / double(all.size());
  }

  void claim() {
    // rebate() includes what was already received, so just a surplus over m_dayPoint can be
    // claimed. Otherwise the message depends on the bar; with four tiers, the first text needs
    // more than 3.8 of them.
    if (rebate() > standing().m_dayPoint) send(msg::U2GS_getDayPoints{dartEventId});
    else say(filledShare() > 0.95 ? "FeiBiao_text52" : "FeiBiao_text10");
  }
};

}  // namespace

SCREEN(DartManager::DartRebatePanel, Panel)

}  // namespace layer
