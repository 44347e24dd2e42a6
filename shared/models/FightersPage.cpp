/*
 * Draws the two sides of a finished fight with their names, poses and lights. draw() asks sides_
 * for the current data, dresses the look with posing() and puts the figure at one of two nodes.
 * light() follows the first side only and remembers in lit_ what is shown, so that repeated
 * redraws don't start the effects again. disable() drops the figures and effects along with that
 * memory.
 */
#include "shared/models/FightersPage.h"

#include "shared/cells/Safe.h"
#include "shared/player/Me.h"

namespace layer {
namespace {

bool isPlayer(const Pattern& look) {
  return look.kind == Pattern::player || look.kind == Pattern::localPlayer;
}

// Players of the career 1004 fall to the ground when they lose, and stand at a node with more room.
bool falls(const Pattern& look) {
  constexpr int64_t career = 1004;
  // The local player's career comes from their own record, while for other looks configId is
  // compared. A monster could have the same number, so draw() asks isPlayer() first.
  return career == (look.kind == Pattern::localPlayer ? PlayerInfo::me().career : look.configId);
}

Pattern posing(Pattern look, bool lost) {
  constexpr double playerScale = 0.4, monsterScale = 0.32;
  look.scale = isPlayer(look) ? playerScale : monsterScale;
  // Monsters have one clip for each outcome; players get two, the second being an idle loop.
  if (!isPlayer(look)) look.clips = {lost ? "yunxuan" : "idle"};
  else if (lost) look.clips = {"show_Defeat", "show_DefeatLoopIdle"};
  else look.clips = {"show_Victory", "show_VictoryLoopIdle"};
  return look;
}

}  // namespace

FightersPage::FightersPage(
    PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides, Lights lights)
    : Page(owner, path), sides_(std::move(sides)), lights_(lights), screen_(owner), figures_(owner) {
  turnOn(true);
}

Controls FightersPage::controls() {
  auto side = [this](size_t i) { return Trait{.draw = [this, i](Node node) { draw(node, sides_()[i]); }}; };
  return {
      {"myPlayer", side(0)}, {"enemyPlayer", side(1)}, {"Outcome", Trait{.draw = [this](Node) { light(); }}}};
}
void FightersPage::disable() {
  figures_.releaseAll();
  effects_.end();
  // Without this the next opening would take the lights for lit and show none.
  lit_.reset();
}

std::string_view FightersPage::outcomeEffect(bool lost) {
  return lost ? "Prefabs/VFX/UI/Fx_ui_jjc_lose" : "Prefabs/VFX/UI/Fx_ui_jjc_win";
}
void FightersPage::light() {
  const bool lost = sides_()[0].lost;
  // An empty lit_ equals neither true nor false, so the first call always goes on, whatever the
  // outcome.
  if (std::exchange(lit_, lost) == lost) return;  // the light is on already
  if (lights_.hasOutcome) effects_.show(child("Outcome"), outcomeEffect(lost), screen_.scene().chain() + 1);
  effects_.show(
      child(lost ? lights_.ofDefeat : "myPlayer/Light"),
      lost ? "Prefabs/VFX/UI/Fx_ui_jjc_dengguang_lose" : "Prefabs/VFX/UI/Fx_ui_jjc_dengguang_win");
}

void FightersPage::draw(Node node, const Side& side) {
  node.child("Name").setText(Markup::safe(side.name));
  const bool isOfPlayer = side.look && isPlayer(*side.look);
  const bool isDown = side.lost && isOfPlayer && falls(*side.look);
  const Node place = node.child(isDown ? "modeldef" : "model");
  constexpr int64_t ofFighters = 404;
  // The side may have been drawn at the other node before, with another outcome or look, so that
  // node is emptied.
  figures_.show(node.child(isDown ? "model" : "modeldef"), {});
  const Node figure = figures_.show(
      place, side.look ? std::optional(posing(*side.look, side.lost)) : std::nullopt, ofFighters);
  if (figure && isOfPlayer) figure.setRotation({0, side.turned, 0});
}

}  // namespace layer
