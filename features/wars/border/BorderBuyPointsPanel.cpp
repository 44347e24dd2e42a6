/*
 * Sells points for the conquest or the honor track and previews what they unlock. Show takes a
 * snapshot of the season and of the points owned; the amount picker sets the count, and price,
 * points and rewards are worked out from these when drawn. Before buying, the snapshot is compared
 * with the present values, so that an outdated preview leads to no purchase.
 */
#include "core/textAndNumbers.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/say.h"
#include "shared/screens/AmountPicker.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

struct Texts {
  std::string_view title, owned, name, missing;
};
constexpr Texts ofConquest{"BJRQText107", "BJRQText108", "BJRQText103", "BJRQText109"},
    ofHonor{"BJRQText128", "BJRQText129", "BJRQText131", "BJRQText130"};

// The player buys points for a track here, and sees which rewards those would bring.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([this] { return phrase(texts().title); })},
        {"Text_Owned", says([this] { return phrase(texts().owned, total_); })},
        {"Text_Missing", says([this] { return phrase(texts().missing, pointsToNextStep()); })},
        {"Text_Notice", label("BJRQText132")},
        {"Text_Count", label("BJRQText110")},
        {"Text_Points", says([this] { return phrase(texts().name); })},
        {"Points", says(&Panel::points)},
        {"Text_Price", label("Yingqin_text46")},
        {"Price", says([this] { return price().count; })},
        {"Price/Icon", itemIcon([this] { return price().item; })},
        {"Awards", itemCells([this] { return rewards(); })},
        {"Btn_Buy", press(&Panel::buy)},
        {"Btn_Buy/Text", label("BJRQText111")},
    };
  }

  const Texts& texts() const { return of_ == honor ? ofHonor : ofConquest; }
  const BorderBuyPointRow& offer() const { return BorderBuyPointData.Get(of_).orEmpty(); }
  const List<Track::Step>& steps() const { return track(of_).steps; }
  int64_t points() const { return math::product(offer().PointNum, count_.value()); }
  Cost price() const {
    Cost price = flatCost(offer().Type);
    price.count = math::product(price.count, count_.value());
    return price;
  }

  int64_t pointsToNextStep() const {  // 0: all steps are reached
    // Takes the first step above total_, which relies on the steps rising by threshold. With 100
    // points and steps at 100 and 120, 20 are missing.
    const auto next =
        std::ranges::find_if(steps(), [this](const auto& step) { return step.threshold > total_; });
    return next == steps().end() ? 0 : next->threshold - total_;
  }
  List<ItemCellData> rewards() const {
    Rows all;
    auto add = [&all](const Rows& rows) { std::ranges::copy(rows, std::back_inserter(all)); };
    for (const auto& step : steps()) {
      // With 100 points owned and 50 chosen, steps at 120 and 150 count, while those at 100 and
      // 160 don't.
      if (step.threshold <= total_ || step.threshold > math::sum(total_, points())) continue;
      add(step.CommonAward);
      // The higher awards are previewed just for a track whose token the player has.
      if (track(of_).hasToken) add(step.HighAward);
    }
    return CommonUI::rewards(all);
  }

  void buy() {
    // The count is copied now, since the picker may change before pay calls back.
    pay(price(), "", whileHere([this, count = count_.value()] {
          const bool isOld = season_ != seasonNumber() || total_ != track(of_).total();
          if (isOld) say("BorderBPRewardBuyPanel_Changed");  // the points may now bring less
          // Outdated values close the panel before buyPoints is reached; if buyPoints returns
          // false, the panel stays open.
          if (isOld || buyPoints(of_, count)) Close();
        }),
        wayBack());
  }

  Points of_ = conquest;
  int64_t season_ = 0, total_ = 0;  // as they were when this opened
  AmountPicker count_{*this, "Count", [this](int64_t typed, int64_t) {
                        if (typed < 1) count_.setQuietly(1);
                        redraw();
                      }};

 public:
  void Show(Points points) {
    of_ = points;
    season_ = seasonNumber();
    total_ = track(points).total();
    const int64_t most = math::howMany(track(points).top() - total_, offer().PointNum);
    // At the top of the track no points are left to gain, yet the picker keeps a range of 1 to 1.
    count_.init(1, 1, std::max<int64_t>(most, 1));
  }
};

}  // namespace

SCREEN(BorderBuyPointsPanel, Panel)

}  // namespace layer
