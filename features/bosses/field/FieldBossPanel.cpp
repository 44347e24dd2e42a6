/*
 * Draws the screen of the field boss activity: the time left, the countdown to the next birth, the
 * boss with its map and hours, and the rows of awards. Name, map and model go through
 * currentBoss(), so they speak of the same boss. enable() subscribes to `changed` and shows the
 * model, secondUpdate() repeats that step, and disable() releases the figures.
 */
#include "config/nameOfMap.h"
#include "core/timeText.h"
#include "features/bosses/field/AutoFightFieldManager.h"
#include "features/bosses/field/FieldBossManager.h"
#include "host/Texts.h"
#include "schema/MonsterInfo.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/gains/Gains.h"
#include "shared/models/Models.h"
#include "shared/models/ShownFigures.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace FieldBossManager;
using ScriptCallHost::phrase;

namespace {

// When and where the boss of the fields comes, and the rewards that players who fought it may claim.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("WildBossActivityTopPanel_Title")},
        {"Ends", live(says([] {
           constexpr double minute = 60;
           return isRunning() ? phrase("WildBossActivityTopPanel_Ends", inUnits(endsIn(), endsIn() >= minute))
                              : phrase("该活动已结束!");
         }))},
        {"Birth", live(showsWhile([] { return isRunning() && untilBirth(); })), live(says([] {
           return phrase("WildBossActivityTopPanel_Birth", timer::hoursMinutesSeconds(double(*untilBirth())));
         }))},
        {"Boss", live(says([] { return MonsterInfo::nameOf(currentBoss().bossId); }))},
        {"Map", live(says([] { return nameOfMap(currentBoss().mapId); }))},
        {"Hours", live(showsWhile([] { return isRunning() && hours(); })), live(says(hoursText))},
        {"Btn_Fields", label("WildBossActivityTopPanel_Fields"), press(AutoFightFieldManager::openScreen)},
        {"Awards", copies("Award", rewards, &Panel::draw)},
    };
  }
  void enable() override {
    redrawsOn(changed);
    showBoss();
  }
  void disable() override { figures_.releaseAll(); }
  void secondUpdate() override { showBoss(); }  // other hours may have another boss

  void showBoss() {
    // Id 0 stands for an unknown boss, and show() isn't called for it. The lookup still runs then,
    // which is harmless as its result goes unused.
    const int64_t boss = currentBoss().bossId;
    const auto monster = MonsterBaseData.Get(boss);  // missing: the number is that of a model
    const Pattern look{.configId = monster ? monster->Model : boss};
    if (boss) figures_.show(child("Model"), look, ModelPurpose::Monster_Main);
  }
  // Without hours to go by it takes number 1, the lowest that bornIn() knows, so the name, the map
  // and the model still have a boss to ask for.
  static BossBirth currentBoss() {
    const auto turn = hours();
    return bornIn(turn ? turn->number : 1);
  }
  // Needs hours() to hold a value, which the condition of its control asks for too. An open turn
  // counts down to its end, a coming one to its start.
  static std::string hoursText() {
    const auto turn = hours();
    return turn->open()
               ? phrase("WildBossActivityTopPanel_Here", timer::hoursMinutesSeconds(double(turn->toEnd)))
               : phrase("WildBossActivityTopPanel_Comes", timer::hoursMinutesSeconds(double(turn->toStart)));
  }

  // Of the three states, notReached hides both the mark and the button, claimable shows the button
  // with its red dot, and claimed shows the mark alone.
  void draw(Node row, const msg::FieldBossAward& reward) {
    showItemCells(row.child("Items"), gains(reward));
    row.child("Claimed").setActive(reward.m_state == claimed);
    row.child("Claimed").setText(phrase("WildBossActivityTopPanel_Claimed"));
    const Node button = row.child("Btn_Claim");
    button.setActive(reward.m_state == claimable);
    button.setRedPoint(reward.m_state == claimable);
    button.setText(phrase("WildBossActivityTopPanel_Claim"));
    // The press comes after draw() has returned, so the handler keeps a copy of the index and not
    // the reference to the reward.
    button.onPress([index = reward.m_index] { claim(index); });
  }

  ShownFigures figures_{*this};  // on the screen itself, as the panel for models would lie in front of it
};

}  // namespace

SCREEN(FieldBossPanel, Panel)

}  // namespace layer
