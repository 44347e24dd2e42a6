#include "CommonClass/PanelScript.h"
#include "manager/CommonUI/Heads.h"
#include "manager/Prefabs/Colours.h"
#include "manager/TipManager.h"
#include "ui/ColorWrap/Safe.h"

using TipManager::RemotePlayer;

namespace {

// The head of a player who was tapped on the map; a tap on it shows more of them.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Head", Trait{.draw =
                           [this](Node head) {
                             CommonUI::LoadPlayerHead(head,
                                                      {.career = player_.career, .playerId = player_.id},
                                                      whileHere(&Panel::Close));
                           }}},
        {"Name", says([this] { return Prefabs::addColorByFateLevel(CW::safe(player_.name)); })},
    };
  }

  RemotePlayer player_;

 public:
  void Show(const RemotePlayer& player) { player_ = player; }
};

}  // namespace

SCREEN(TipManager::RemotePlayerPanel, Panel)
