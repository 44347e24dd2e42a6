/*
 * Keeps a foldable list of bosses whose rows come from the function given to the constructor. The
 * button and a tap on a row both change isUnfolded_ through unfold, which redraws.
 */
#include "shared/dungeons/BossList.h"

#include "core/timeText.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/MonsterInfo.h"

namespace layer {

BossList::BossList(Page& owner, std::string_view path, Function<List<Boss>()> bosses)
    : Page(owner, path), currentBosses_(std::move(bosses)) {
  turnOn(true);
}

Controls BossList::controls() {
  return {
      {"BossStatusBtn", press([this] { unfold(!isUnfolded_); })},
      {"Panel", showsWhile([this] { return isUnfolded_; })},
      {"Panel/ScrollView/Grid", live(copies("Panel/ScrollView/Grid/Item", currentBosses_, &BossList::draw))},
  };
}

std::string BossList::respawnText(double seconds) {
  return seconds > 0
             ? Markup::inDarkRed(ScriptCallHost::phrase("Boss_BackIn", timer::hoursMinutesSeconds(seconds)))
             : Markup::inDarkGreen(ScriptCallHost::phrase("AutoExport1390"));
}

void BossList::unfold(bool shows) {
  isUnfolded_ = shows;
  redraw();
}

// A level of 0 picks the phrase without a level, and an unknown name leaves the text empty. The
// tap keeps its own copy of the place, since `boss` is only a reference for this call.
void BossList::draw(Node row, const Boss& boss) {
  const std::string name = MonsterInfo::nameOf(boss.id);
  row.child("Name").setText(
      name.empty() ? "" : ScriptCallHost::phrase(boss.level ? "【{0}Lv.{1}】" : "【{0}】", name, boss.level));
  row.child("Time").setText(boss.state);
  row.onPress(whileHere([this, place = boss.place] {
    LocalPlayer::MoveTo(place);
    unfold(false);
  }));
}

}  // namespace layer
