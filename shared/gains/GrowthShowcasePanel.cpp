/*
 * Draws the showcase of a star or rank step: the model, the values before and after, and for a
 * star step a row of stars. Show() resets what the last showing left and works out model, stars
 * and changes; the controls from changes() read those fields when they are drawn, and update()
 * adds the stars over time.
 */
#include "host/Texts.h"
#include "screens/VisitListener.h"
#include "shared/growth/Growable.h"
#include "shared/models/Showcase.h"

namespace layer {

using namespace GrowthShowcaseManager;

namespace {

using Stars = Growable::Stars;
Stars starsOf(const GrowthRecord& record) {
  constexpr int64_t most = 10;
  // A record with m_starLv 13 gives 13 - 10 = 3 lit stars out of 10.
  if (record.m_is_rein) return {record.m_starLv - most, most};  // after a reincarnation they begin at 1 again
  return {record.m_starLv, record.m_maxStarLv};
}

class Panel final : public Showcase {
 public:
  Panel() : Showcase({}) {}

 private:
  Controls changes() override {
    Controls all{
        {"Notice", label("点击任意区域自动关闭")},
        {"Title", says([this] { return ScriptCallHost::phrase(isStar() ? "星级提升" : "阶级提升"); })},
        {"StarNormalNode", showsWhile(&Panel::isStar)},
        {"StarNormalNode/Text", label("星级")},
        {"StarNormalNode/StarNormal", hidden()},
        {"levelNode", showsWhile([this] { return !isStar(); })},
        {"levelNode/preLv", says([this] { return changes_.rankBefore; })},
        {"levelNode/nextLv", says([this] { return changes_.rankNow; })},
        {"PropertyNode", showsWhile(true)},
    };
    // Adds four controls for one line of values, and hides the line while its `now` is empty. The
    // inner lambdas copy `line` because they outlive this call.
    auto line = [&](const std::string& path, Function<GrowthInWords::Line()> line) {
      all.push_back({path, showsWhile([=] { return !line().now.empty(); })});
      all.push_back({path + "/NowValue_Text", says([=] { return line().before; })});
      all.push_back({path + "/NewValue_Text", says([=] { return line().now; })});
      all.push_back({path + "/DifferenceValue_Text", says([=] { return line().gain; })});
    };
    for (int64_t i = 0; i < 5; ++i)
      line(str("PropertyNode/PropertyGrid/ProItem", i + 1), [this, i] {
        // Past the end an empty line is returned, which hides the row: with two changes, rows 3 to
        // 5 stay hidden.
        return i < changes_.lines.size() ? changes_.lines[i] : GrowthInWords::Line();
      });
    line("PropertyNode/BattleValueShowNode", [this] { return changes_.battleValue; });
    return all;
  }
  void gone() override {
    Showcase::gone();
    shows_.end();
  }

  void update(double dt) override {  // the stars appear one after the other
    constexpr double interval = 0.2;
    // The number of stars made so far is also the index of the next one, so no separate counter is
    // kept.
    if (!isStar() || std::ssize(made_) >= stars_.all) return;
    waited_ += dt;
    if (waited_ <= interval) return;
    waited_ = 0;
    auto number = std::ssize(made_);
    Node star = child("StarNormalNode/StarNormal").clone(child("StarNormalNode"), str(number));
    made_.push_back(star);
    star.play("PWMStarDownShow");
    bool isLit = number < stars_.lit;
    // An ordinary record greys the stars that aren't lit. After a reincarnation the lit ones get
    // another sprite instead, and the rest keep the look of the node they were cloned from.
    if (!grown_.record.m_is_rein) star.setGrey(!isLit);
    else if (isLit) star.setSprite("Atlas00/00_ic_xiaoXing002");
  }

  bool isStar() const { return grown_.change == GrowthChange::star; }

  GrownSubject grown_;
  GrowthInWords changes_;
  Stars stars_;
  std::vector<Node> made_;
  double waited_ = 0;
  Subscription shows_;  // its end runs what waits for this showcase

 public:
  void Show(const GrownSubject& grown) {
    // A second Show() on the open panel keeps the first subscription. Replacing it would end it,
    // and so release the waiting callback while a showcase is still up.
    if (!shows_) shows_ = Subscription([] { guarded(endShowcase); });
    grown_ = grown;
    for (Node star : std::exchange(made_, {})) star.destroy();
    // These defaults stand if a step below sets nothing, so nothing of the previous subject is
    // shown with the new one.
    stars_ = {};
    waited_ = 0;
    changes_ = {};
    const Growable::Definition& kind = Growable::of(grown.kind);
    guarded([&] {
      auto model = kind.model(grown.record.m_cfgId, Growable::grows);
      if (model && grown.modelId) model->what = {.configId = grown.modelId};
      present(model);
    });
    // A kind may count its stars in its own way; otherwise starsOf() does.
    guarded([&] { stars_ = (kind.stars ? kind.stars : starsOf)(grown.record); });
    guarded([&] { changes_ = kind.changes(grown); });
    constexpr double aboveLongOnes = 62;
    Node row = child("StarNormalNode");
    if (changes_.isLong) row.setPosition({row.position().x, aboveLongOnes, row.position().z});
  }
};

}  // namespace

SCREEN(GrowthShowcasePanel, Panel)

}  // namespace layer
