/*
 * Declares activity type 122 with a page that adds no lines to the common controls, and a red dot
 * that another feature decides, asked by name.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "features/promotions/ActivityKind.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"

namespace layer {
namespace {

// The page of the dragon knights shows only their rules.
class Panel final : public ActivityPage {
  List<Line> lines() override { return {}; }
};

constexpr Screen<int64_t> DragonKnightMainPanel =
    PromotionCenterManager::pageCard("ui/PromotionNew/DragonKnightMainPanel");
const ActivityKind kind{
    {.type = 122,
     .dot =
         [](const ActivityKind::Activity& activity, const ActivityKind::Player&) {
           // The end itself still counts as running. After it, the other feature isn't asked at
           // all.
           const bool runs = double(activity.m_endTime) >= timer::time();
           // Without orNew = false the dot would also be red on the first day.
           return ActivityKind::Dot{
               .red = runs && callFeature("DragonKnightManager.IsShowRedPoint").truth(), .orNew = false};
         },
     .page = &DragonKnightMainPanel}};

}  // namespace

SCREEN(DragonKnightMainPanel, Panel)

}  // namespace layer
