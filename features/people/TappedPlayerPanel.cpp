#include "features/people/TappedPlayerManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Safe.h"
#include "shared/screens/CommonUI/Heads.h"

namespace layer {

using TappedPlayerManager::TappedPlayer;

namespace {

// The head of a player who was tapped on the map; a tap on it shows more of them.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Head",
         Trait{
             .draw =
                 [this](Node head) {
                   CommonUI::createPlayerHead(
                       head, {.career = player_.career, .playerId = player_.id}, whileHere(&Panel::Close));
                 }}},
        {"Name", says([this] { return Prefabs::inNameColour(Markup::safe(player_.name)); })},
    };
  }

  TappedPlayer player_;

 public:
  void Show(const TappedPlayer& player) { player_ = player; }
};

}  // namespace

SCREEN(TappedPlayerManager::TappedPlayerPanel, Panel)

}  // namespace layer
