/*
 * Explains one stamp of a trophy in a box beside that stamp, and lets the player activate it.
 * Show() keeps which stamp it is; the rest is read from the tables and the player's trophy, and
 * the box redraws on `changed`. Everything turns on hint(): while it names an obstacle, costs() is
 * empty and the conditions are listed; once it is empty, the costs take their place and the button
 * can send the request.
 */
#include "features/ladder/trophies/LadderTrophyManager.h"
#include "host/Placing.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace LadderTrophyManager;
using ScriptCallHost::phrase;

namespace {

// Tells what a stamp of a trophy adds, and which conditions it has. Once these are
// met, it tells the price instead.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"quitBtn", press(&Panel::Close)},
        {"Box/Title", says([this] { return stampName(shown_.number); })},
        {"Box/Attributes",
         Trait{
             .draw =
                 [this](Node node) { showSections(node, {{.lines = Section::attributes(row().AttrAdd)}}); }}},
        {"Box/Active", label("1v1Cup_Doc21"), showsWhile(&Panel::isActive)},
        {"Box/Needs", showsWhile([this] { return !isActive() && !row().Conditions.empty(); })},
        {"Box/Needs/Title",
         says([this] { return phrase(costs().empty() ? "1v1Cup_Doc17" : "1v1Cup_Doc31"); })},
        {"Box/Needs/Conditions",
         copies(
             "Box/Needs/Condition", [this] { return costs().empty() ? conditions() : List<Condition>(); },
             drawCondition)},
        {"Box/Needs/Costs", layer::costs([this] { return costs(); })},
        {"Box/Needs/Btn_Activate", press(&Panel::activate)},
        {"Box/Needs/Btn_Activate/Text", label("1v1Cup_Doc20")},
        {"Box", Trait{.draw = [this](Node box) { putBesideStamp(box); }}},
    };
  }
  void enable() override { redrawsOn(changed); }

  // On the side of the stamp that faces the middle of the view.
  void putBesideStamp(Node box) const {
    // The cell belongs to the trophy screen, where the cells count from 0, so stamp 3 is
    // `Stamps/2`. If the cell isn't there, the box stays where it is.
    const Node stamp = ScriptCallHost::OnlyFindActiveUIScene(LadderTrophyPanel.name)
                           .child(str("StampPanel/Stamps/", shown_.number - 1));
    if (!stamp) return;
    box.layOut();  // it is as large as what it tells
    const Vector3 at = ScriptCallHost::placeInView(stamp);
    // A stamp at x 0.2 and y -0.4 gives 0 and 1; one within 0.3 of the middle in height gives 0.5
    // for y.
    ScriptCallHost::putBeside(box, stamp, {at.x > 0 ? 0. : 1., at.y > 0.3 ? 0 : at.y < -0.3 ? 1 : 0.5});
  }

  const LMatch1v1CupMarkRow& row() const {
    return LMatch1v1CupMarkData.Get(key(shown_.cup, shown_.number)).orEmpty();
  }
  bool isActive() const { return trophy(shown_.cup).stamps >= shown_.number; }
  List<Condition> conditions() const { return conditionsOf(shown_.cup, shown_.number); }
  List<Cost> costs() const {  // empty as long as a condition isn't met
    return hint().empty() ? allCosts(row().Consume) : List<Cost>();
  }
  // The text key of what stands in the way, or empty if nothing does. Lacking the trophy outranks
  // the rest; among unmet conditions the last one wins. Stamps can't be skipped: with 1 stamp,
  // number 2 passes the check and number 3 doesn't.
  std::string_view hint() const {
    if (!owned(shown_.cup)) return "1v1Cup_Doc51";
    std::string_view hint = trophy(shown_.cup).stamps + 1 < shown_.number ? "1v1Cup_Doc48" : "";
    for (const Condition& condition : conditions())
      if (!condition.isMet()) hint = condition.hint;
    return hint;
  }
  static void drawCondition(Node line, const Condition& condition) {
    const auto& [needs, has, missing, key, hint, hasFirst] = condition;
    const std::string text = hasFirst ? phrase(key, has, needs) : phrase(key, needs, has);
    line.setText(condition.isMet() ? Markup::inGreen(text) : Markup::inRed(text));
  }

  void activate() {
    if (!hint().empty()) say(hint());
    else if (hasAllOrShows(costs(), "", wayBack())) activateStamp(shown_.cup);
  }

  TrophyStamp shown_;

 public:
  void Show(const TrophyStamp& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(LadderTrophyStampPanel, Panel)

}  // namespace layer
