/*
 * Tells the player whether a dungeon was won or lost and, if any stars were earned, how many out
 * of 3, reading both from the copy of the outcome that Show stores.
 */
#include "core/str.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonEnd.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

class OutcomePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([this] { return phrase(end_.won ? "SettlePanel_Won" : "SettlePanel_Lost"); })},
        {"Stars", showsWhile([this] { return end_.stars > 0; }),
         says([this] { return str(end_.stars, "/3"); })}};
  }

  DungeonEnd::DungeonOutcome end_;

 public:
  void Show(const DungeonEnd::DungeonOutcome& end) { end_ = end; }
};

}  // namespace

SCREEN(DungeonEnd::DungeonOutcomePanel, OutcomePanel)

}  // namespace layer
