#include "features/assistant/DungeonSweep.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "schema/DungeonManager.h"
#include "schema/teams_base.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/VipManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace AssistantManager;
using ScriptCallHost::phrase;

namespace {

// Sweeps the chosen dungeons, and shows what each run gave. The sweep ends with this screen.
class SweepProgressPanel final : public PanelScript {
  Controls controls() override {
    auto is = [this](DungeonSweep::Stage stage) {
      return showsWhile([this, stage] { return sweep_.stage() == stage; });
    };
    return {
        {"Title", label("Elitist_copy38")},
        {"Level", says([] { return str("Lv.", PlayerInfo::me().level); })},
        {"Exp", filled(partOfLevel), Trait{.draw = [this](Node bar) { runBar(bar); }}},
        {"Exp/Text", says(&SweepProgressPanel::experience)},
        {"Result", hidden()},
        {"Results", copies(
                        "Result", [this] { return sweep_.done(); }, &SweepProgressPanel::drawResult)},
        {"Total", is(DungeonSweep::ended)},
        {"Total/Title", label("Elitist_copy39")},
        {"Total/Vip", says(&SweepProgressPanel::vipBonusText)},
        {"Total/Items", itemCells([this] { return sweep_.allGains(); })},
        {"Btn_Pause", label("AssistantPlay_Text078"), is(DungeonSweep::runs),
         press([this] { sweep_.pause(); })},
        {"Btn_GoOn", label("AssistantPlay_Text077"), is(DungeonSweep::pauses),
         press([this] { sweep_.goOn(); })},
        {"Btn_Quit", label("AssistantPlay_Text079"),
         showsWhile([this] { return sweep_.stage() != DungeonSweep::runs; }),
         press(&SweepProgressPanel::Close)},
    };
  }
  void enable() override { redrawsOn(PlayerInfo::expChanged); }
  void disable() override { sweep_.pause(); }  // nothing is spent while nobody looks
  void update(double dt) override {            // a new result slides into view from below
    constexpr double seconds = 0.3;
    const int64_t above = sweep_.done().size() - inView;
    if (above <= 0 || below_ <= 0) return;
    below_ = std::max(below_ - dt / seconds, 0.0);
    child("Results").scrollTo(1 - below_ / double(above));
  }

  // The last level needs none: 1 stands for that.
  static int64_t neededExperience() {
    return std::max<int64_t>(1, teams_baseData.Get(PlayerInfo::me().level).orEmpty().Exp);
  }
  static double partOfLevel() {
    return std::min(1.0, double(PlayerInfo::record().exp) / double(neededExperience()));
  }
  void runBar(Node bar) {
    const double now = partOfLevel(), before = std::exchange(drawnPart_, now).value_or(now);
    if (before != now) ScriptCallHost::RunBar(bar, before, now, 0.5, {});
  }
  static std::string experience() {
    if (!teams_baseData.Get(PlayerInfo::me().level + 1)) return phrase("YYHD_kfkh32");
    return str(PlayerInfo::record().exp, "/", neededExperience());
  }

  // How much experience the player's VIP level adds. Without one, in grey: what a VIP level would add.
  std::string vipBonusText() const {
    const int64_t mine = VipManager::levelInForce(),
                  level = mine ? mine : ScriptCallHost::GetGlobalSetupParam("Fbexp_Vip");
    const auto [value, attribute] = VipManager::expBonus(kind_, level);
    const std::string line = phrase("Elitist_copy16", level, Prefabs::attributeValueText(attribute, value));
    return mine ? line : Markup::withColour("#6F6F6FFF", phrase("{0}({1})", line, phrase("YYHD_kfkh33")));
  }
  void drawResult(Node row, const DungeonRun& run, int64_t place) {
    row.child("Number").setText(phrase("Elitist_copy17", place + 1));
    row.child("Name").setText(DungeonBaseNewData.Get(run.dungeonId).orEmpty().DungeonName);
    row.child("Vip").setText(vipBonusText());
    showItemCells(row.child("Items"), run.gains);
  }

  int64_t kind_ = story;
  std::optional<double> drawnPart_;  // how much of the bar was last filled
  static constexpr int64_t inView = 2;
  int64_t shown_ = 0;  // how many results there were when the list was last drawn
  double below_ = 0;   // how much of the newest one is still below the view
  DungeonSweep sweep_{[this] {
    redraw();
    const int64_t before = std::exchange(shown_, sweep_.done().size());
    if (before < shown_) below_ = 1;
  }};

 public:
  void Show(const Once<DungeonSweep::Selection>& once) {
    const DungeonSweep::Selection wanted = once.take();
    if (wanted.dungeons.empty()) return Close();  // this selection was swept before
    kind_ = wanted.kind;
    sweep_.begin(wanted);
  }
};

}  // namespace

SCREEN(DungeonSweepProgressPanel, SweepProgressPanel)

}  // namespace layer
