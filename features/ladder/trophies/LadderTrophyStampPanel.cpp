#include "features/ladder/trophies/LadderTrophyManager.h"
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
        {"Title", says([this] { return stampName(shown_.number); })},
        {"Attributes",
         Trait{
             .draw =
                 [this](Node node) { showSections(node, {{.lines = Section::attributes(row().AttrAdd)}}); }}},
        {"Active", label("1v1Cup_Doc21"), showsWhile(&Panel::isActive)},
        {"Needs", showsWhile([this] { return !isActive() && !row().Conditions.empty(); })},
        {"Needs/Title", says([this] { return phrase(costs().empty() ? "1v1Cup_Doc17" : "1v1Cup_Doc31"); })},
        {"Needs/Conditions",
         copies(
             "Needs/Condition", [this] { return costs().empty() ? conditions() : List<Condition>(); },
             drawCondition)},
        {"Needs/Costs", layer::costs([this] { return costs(); })},
        {"Needs/Btn_Activate", press(&Panel::activate)},
        {"Needs/Btn_Activate/Text", label("1v1Cup_Doc20")},
    };
  }
  void enable() override { redrawsOn(changed); }

  const LMatch1v1CupMarkRow& row() const {
    return LMatch1v1CupMarkData.Get(key(shown_.cup, shown_.number)).orEmpty();
  }
  bool isActive() const { return trophy(shown_.cup).stamps >= shown_.number; }
  List<Condition> conditions() const { return conditionsOf(shown_.cup, shown_.number); }
  List<Cost> costs() const {  // empty as long as a condition isn't met
    return hint().empty() ? allCosts(row().Consume) : List<Cost>();
  }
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
