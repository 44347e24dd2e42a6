/*
 * Shows a start text and, for a fight with stars, their number out of three, and closes when
 * DungeonManager::fightEnded is emitted.
 */
#include "core/str.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Shows the name of the dungeon, or another text, until the fight is over.
class StartPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", says([this] {
           // The fight's own text wins over the dungeon's name. A dungeon without a row gives an
           // empty text, as there is no name to read.
           if (!fight_.startText.empty()) return fight_.startText;
           auto row = DungeonBaseNewData.Get(fight_.dungeonId);
           return row ? row->DungeonName : std::string();
         })},
        {"Stars", showsWhile([this] { return fight_.stars > 0; }),
         says([this] { return str(fight_.stars, "/3"); })}};
  }
  void awake() override { on(DungeonManager::fightEnded, &StartPanel::Close); }

  CommonNotice::BattleStart fight_;

 public:
  void Show(const CommonNotice::BattleStart& fight) { fight_ = fight; }
};

}  // namespace

SCREEN(CommonNotice::BattleStartPanel, StartPanel)

}  // namespace layer
