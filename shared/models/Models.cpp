/*
 * Drives the two shared model panels through their views, and shows models directly on a screen. A
 * screen opens a panel first, then a ModelShower hands it models, and closing tells listeners that
 * the panel is free. Films for items are started from here too.
 */
#include "shared/models/Models.h"

#include "core/eventHub.h"
#include "core/print.h"
#include "host/GameSceneManager.h"
#include "host/Items.h"
#include "host/LayerUtils.h"
#include "host/PlayerPrefs.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/player/Me.h"

namespace layer::CommonUI {

bool openModelPanel(int64_t layer, int64_t showType) {
  if (layer != 0 && layer != 1) {
    printError("CreateCommon3DModelPanel chain error!");
    return false;
  }
  const auto& panel = modelPanels[layer];
  // Clears a panel that is still open from an earlier screen; the background has to wait until
  // Open has provided a view.
  panel.tell(&ModelPanelView::clearModels);
  Common3DModelPanel[layer].Open();
  bool opened = panel.tell(&ModelPanelView::showBackground, showType);
  if (!opened) printError("Common3DModelPanel ins is nil.");
  return opened;
}

void closeModelPanel(int64_t layer) {
  if (layer != 0 && layer != 1) return;
  Common3DModelPanel[layer].Hide();
  eventHub::emit(modelPanelFree, layer);
}

bool ModelShower::operator()(int64_t layer, ModelToShow show) const {
  if (kind != Pattern::model) show.what.kind = kind;  // showPatternModel takes patterns of any kind
  // 0 takes the shower's own type: ShowMountModel turns it into 2, while showPatternModel has none
  // and leaves 0.
  if (!show.showType) show.showType = showType;
  bool shows = false;
  if ((layer != 0 && layer != 1) || !modelPanels[layer].tell(&ModelPanelView::Show, show, shows))
    printError(str(name, " ins is nil."));
  return shows;
}

Node showModelOn(UIScene screen, const ModelToShow& show) {
  Node model = screen.createPattern(show.what, show.origin);
  if (!model) return model;
  Node platform = show.showType ? screen.createFootPlatform(show.showType, show.origin) : Node();
  for (Node part : {model, platform})
    if (part) LayerUtils::Set(part, LayerUtils::Named("UI3D"));
  show.shown(model, UIScene::canTurnFootPlatform(show.showType) ? platform : Node());
  return model;
}

void playItemFilm(int64_t itemId, int64_t screenKind, Callback<> end) {
  std::string film = ScriptCallHost::CheckItemCinematic(itemId, screenKind);
  std::string seen = str(itemId, PlayerInfo::me().id);
  // Owning more than one means this isn't the first. The mark is set before the film starts, so a
  // film broken off isn't played again.
  if (film.empty() || ItemBags::countOf(itemId) > 1 || PlayerPrefs::GetInt(seen)) return end();
  PlayerPrefs::SetInt(seen, 1);
  ScriptCallHost::PlayCinematic(film, end);
}

}  // namespace layer::CommonUI
