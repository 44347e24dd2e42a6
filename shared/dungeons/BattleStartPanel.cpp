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
           if (!told_.startText.empty()) return told_.startText;
           auto row = DungeonBaseNewData.Get(told_.dungeonId);
           return row ? row->DungeonName : std::string();
         })},
        {"Stars", showsWhile([this] { return told_.stars > 0; }),
         says([this] { return str(told_.stars, "/3"); })}};
  }
  void awake() override { on(DungeonManager::starsEnded, &StartPanel::Close); }

  CommonNotice::BattleStart told_;

 public:
  void Show(const CommonNotice::BattleStart& told) { told_ = told; }
};

}  // namespace

SCREEN(CommonNotice::BattleStartPanel, StartPanel)

}  // namespace layer
