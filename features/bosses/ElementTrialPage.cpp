/*
 * Shows the element trial in two places: as a page of the hub and as a panel beside the fight.
 * Both draw the rows of ElementTrialData with drawArea, combined with the trial's state, which
 * lives outside this code. The hub page takes its areas from the map chosen in map_, the fight
 * panel from the map the player is on. Both ask for the trial when they are enabled, and on each
 * change they redraw and call tellTrialScore.
 */
#include "config/nameOfMap.h"
#include "core/timer.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/HubPage.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/player/forMe.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;
using namespace BossHuntManager;

namespace {

std::string rageText() { return phrase("ElementTrialPage_Rage", rage().used, rage().all); }

// Gives pointers to the table's rows, in the table's order. A map without areas gives an empty
// list.
List<const ElementTrialRow*> areasOf(int64_t map) {
  List<const ElementTrialRow*> all;
  for (const ElementTrialRow& area : ElementTrialData.rows())
    if (area.MapID == map) all.push_back(&area);
  return all;
}
void drawArea(Node row, const ElementTrialRow* area) {
  // There may be no trial state for this area. The row then shows the base points and no totem.
  // With a RankBase of 100 and a totem worth 20, it shows 120 while the totem is there and 100
  // otherwise.
  const auto trial = trialArea(area->MapID, area->Order);
  const bool isHigher = trial && hasTotem(*trial);
  // The boss's id is the second number of the first entry, so both sizes are checked before it is
  // read.
  const bool isBorn = !area->BossBorn.empty() && area->BossBorn[0].size() > 1;
  row.child("Name").setText(phrase(area->MapName));
  row.child("Boss").setText(isBorn ? MonsterInfo::nameOf(area->BossBorn[0][1]) : "");
  row.child("Points").setText(phrase(
      "ElementTrialPage_Points", area->RankBase + (isHigher ? totemPoints(*area, trial->m_character) : 0)));
  row.child("Totem").setText(isHigher ? totemText(trial->m_character) : "");
}
// Seconds until the next totems. It is zero or negative once that time has come, which hides the
// countdown in both views.
double untilTotems() { return nextTotemsAt() - timer::time(); }

// The hub's page of the element trial: its maps, and the areas of the chosen one with the points that each
// boss gives and what a totem adds to them.
class TrialPage final : public HubPage {
 public:
  using HubPage::HubPage;

  void focus(BossAt at) override {
    // Map 0 chooses the first map of the table. If the table is empty, map_ stays 0, which hides
    // the enter button. The boss in `at` isn't used, as this page chooses maps only.
    map_ = at.mapId || maps().empty() ? at.mapId : maps()[0];
    redraw();
  }
  BossAt chosen() const override { return {map_}; }

 private:
  Controls controls() override {
    return {
        {"Maps", copies("Map", maps, &TrialPage::drawMap)},
        {"Areas", copies(
                      "Area", [this] { return areasOf(map_); }, drawWithPrizes)},
        {"Rage", says(rageText)},
        {"Totems", showsWhile([] { return untilTotems() > 0; }),
         countsDown("ElementTrialPage_Totems", untilTotems, Node::Timer::minutes, [] { askTrial(quietly); })},
        {"Btn_Buy", label("ElementTrialPage_Buy"), press([this] { buyRage(wayBack()); }),
         showsWhile(sellsRage)},
        {"Btn_Enter", label("TheOmenMainPanel_Enter"), press([this] { enterTrial(map_); }),
         showsWhile([this] { return map_ != 0; })},
    };
  }
  void enable() override {
    on(changed, [this] {
      redraw();
      tellTrialScore();
    });
    askTrial();
    tellTrialScore();  // a trial that ended while the player left its map hasn't told its points yet
  }

  // Each map once, in the order of its first area: areas on the maps 7, 7, 9, 7 give 7 and 9.
  static List<int64_t> maps() {
    List<int64_t> all;
    for (const ElementTrialRow& area : ElementTrialData.rows())
      if (!contains(all, area.MapID)) all.push_back(area.MapID);
    return all;
  }

  void drawMap(Node row, int64_t map) {
    row.child("Name").setText(nameOfMap(map));
    row.child("Chosen").setActive(map == map_);
    row.onPress(whileHere([this, map] { focus({map}); }));
  }
  // The hub page adds the prizes to the row. The fight panel passes drawArea itself and so shows
  // none.
  static void drawWithPrizes(Node row, const ElementTrialRow* area) {
    drawArea(row, area);
    showItemCells(row.child("Prizes"), itemsForMe(area->ShowPrizes1));
  }

  int64_t map_ = 0;
};

// Stands beside the fight in the element trial.
class FightPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Rage", says(rageText)},
        {"Area", showsWhile([] { return bool(trialAreaOfNow()); })},
        {"Area/Name", says([] {
           const auto& area = *trialAreaOfNow();
           return phrase(ElementTrialData.Get(key(area.m_map_data_id, area.m_area_id)).orEmpty().MapName);
         })},
        {"Area/Totem", says([] {
           const auto& area = *trialAreaOfNow();
           return hasTotem(area) ? totemText(area.m_character) : "";
         })},
        {"Areas", copies(
                      "Areas/Area", [] { return areasOf(DungeonManager::map().id); }, drawArea)},
        {"Totems", showsWhile([] { return untilTotems() > 0; }),
         countsDown("ElementTrialPage_Totems", untilTotems, Node::Timer::minutes, [] { askTrial(quietly); })},
    };
  }
  void enable() override {
    on(changed, [this] {
      redraw();
      tellTrialScore();
    });
    askTrial(quietly);
    tellTrialScore();
  }
};

}  // namespace

std::unique_ptr<HubPage> BossHuntManager::elementTrialPage(Page& hub) {
  return std::make_unique<TrialPage>(hub, "Trial");
}
SCREEN(ElementTrialFightPanel, FightPanel)

}  // namespace layer
