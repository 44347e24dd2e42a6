#include "shared/models/FightersPage.h"

#include "features/player/PlayerInfo.h"
#include "shared/cells/Safe.h"

namespace {

bool isPlayer(const Pattern& look) {
  return look.kind == Pattern::player || look.kind == Pattern::localPlayer;
}

// One career needs more room when it is beaten.
bool falls(const Pattern& look) {
  constexpr int64_t career = 1004;
  return career == (look.kind == Pattern::localPlayer ? PlayerInfo::me().career : look.configId);
}

Pattern posing(Pattern look, bool lost) {
  constexpr double playerScale = 0.4, monsterScale = 0.32;
  look.scale = isPlayer(look) ? playerScale : monsterScale;
  if (!isPlayer(look)) look.clips = {lost ? "yunxuan" : "idle"};
  else if (lost) look.clips = {"show_Defeat", "show_DefeatLoopIdle"};
  else look.clips = {"show_Victory", "show_VictoryLoopIdle"};
  return look;
}

}  // namespace

FightersPage::FightersPage(PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides)
    : Page(owner, path), screen_(owner), sides_(std::move(sides)) {}

Controls FightersPage::controls() {
  auto side = [this](size_t i) {
    return Trait{.draw = [this, i](Node node) { draw(node, sides_()[i], figures_[i]); }};
  };
  return {{"Own", side(0)}, {"Rival", side(1)}};
}
void FightersPage::disable() {
  for (Figure& figure : figures_) release(figure);
}

void FightersPage::draw(Node node, const Side& side, Figure& figure) {
  node.child("Name").setText(CW::safe(side.name));
  auto look = side.look;
  if (look) look = posing(*look, side.lost);
  if (look == figure.look) return;  // it goes on
  release(figure);
  figure.look = look;
  if (!look) return;
  const UIScene screen(screen_.root().key());
  const Node place = node.child(side.lost && isPlayer(*look) && falls(*look) ? "ModelFallen" : "Model");
  const Node model = screen.createPattern(*look, place);
  if (!model) return;
  if (isPlayer(*look)) model.setRotation({0, 180, 0});
  constexpr int64_t ofFighters = 404;
  figure.nodes = {model, screen.createFootPlatform(ofFighters, place)};
}
void FightersPage::release(Figure& figure) {
  const UIScene screen(screen_.root().key());
  for (Node node : std::exchange(figure, {}).nodes)
    if (node) screen.releasePattern(node);
}
