/*
 * Shows the levels of one dart scene at a time. Show() switches to the scene's tab, whose callback
 * sets scene_ and redraws; the controls then read rules, goals and the player's level for that
 * scene from DartManager. The panel keeps nothing but the scene.
 */
#include "features/activities/darts/DartManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace DartManager;
using ScriptCallHost::phrase;

namespace {

// The levels of each scene: their rings, what opens them, and what the player lacks for the next one.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([this] { return sceneName(scene_); })},
        {"Text", says([this] { return phrase(str("FeiBiao_text", 17 + scene_)); })},
        {"Levels", copies(
                       "Level", [this] { return rulesOf(scene_).m_link_list; }, &Panel::draw)},
        {"Next", says(&Panel::nextLevelText)},
    };
  }
  void awake() override {
    // Scenes count from 1, as the tabs do, so Show() can pass a scene as the tab number.
    for (int64_t scene = 1; scene <= scenes; ++scene)
      tabs_.addTab(
          {.name = sceneName(scene),
           .turned =
               [=, this](bool on) {
                 if (!on) return;
                 scene_ = scene;
                 redraw();
               },
           .decorate = Prefabs::colourTab});
  }

  // A scene not yet played gives level 0, which marks no row.
  int64_t level() const { return playedOn(scene_).orEmpty().m_level; }
  void draw(Node row, const msg::DartsRings& rings) {
    row.child("Level").setText(rings.m_level);
    row.child("Rings").setText(str(rings.m_min_ring, "~", rings.m_max_ring));
    // A level ends just before the next one's goal: goals 100 and 300 give "100~299". The last
    // level has no upper end.
    const auto goal = goalAt(scene_, rings.m_level), next = goalAt(scene_, rings.m_level + 1);
    row.child("Goal").setText(
        !goal  ? ""
        : next ? str(goal->m_param, "~", next->m_param - 1)
               : phrase("{0}~以上", goal->m_param));
    row.child("Chosen").setActive(rings.m_level == level());
  }
  std::string nextLevelText() const {
    if (level() < 1) return {};
    // Without a goal for the next level, the player is at the top.
    return goalAt(scene_, level() + 1) ? whatItNeeds(scene_, level() + 1) : phrase("FeiBiao_text51");
  }

  TabStrip tabs_{*this, "Scenes"};
  int64_t scene_ = 1;

 public:
  void Show(int64_t scene) { tabs_.switchTo(scene); }
};

}  // namespace

SCREEN(DartManager::DartLevelsPanel, Panel)

}  // namespace layer
