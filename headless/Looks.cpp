/*
 * Reports pictures and effects that a player wouldn't see properly. judgedPicture() takes note of
 * images given an empty path; findFaults() later judges those still blank, and the effects on open
 * screens.
 */
#include "headless/Looks.h"

#include <set>

#include "core/ModuleState.h"
#include "core/print.h"
#include "headless/Asked.h"
#include "headless/Screens.h"
#include "host/LayerUtils.h"

namespace headless {
namespace {

std::string placeOf(const Widget& widget) {
  return (widget.parent ? placeOf(*widget.parent) + '/' : "") + widget.name;
}

// Which camera draws a render layer. The higher ones cover the others, as they do with screens.
int64_t cameraOf(int64_t renderLayer) {
  // Both lists run in the same order, so "UI_3" and "UI3D_3" both give 2.
  constexpr std::string_view layers[]{"UI", "UI_2", "UI_3", "UI_4"},
      models[]{"UI3D", "UI3D_2", "UI3D_3", "UI3D_4"};
  for (size_t i = 0; i < std::size(layers); ++i)
    if (renderLayer == LayerUtils::Named(layers[i]) || renderLayer == LayerUtils::Named(models[i]))
      return int64_t(i);
  return -1;  // the scene's
}

struct State {
  std::set<uint64_t> blank;  // images that were given no picture
};
ModuleState<State> state;

void findBlank() {
  // True takes the image off the list: one that is gone, or one just reported, which is thus told
  // once. A hidden image stays, to be judged when it shows.
  std::erase_if(state->blank, [](uint64_t key) {
    if (!Node(key)) return true;
    const Widget& image = widget(Node(key));
    if (!image.visible()) return false;
    print_e("no picture for " + placeOf(image));
    return true;
  });
}

void findCovered() {
  const auto screens = openScreens();
  for (Node node : effects()) {
    Widget& effect = widget(node);
    if (!effect.renderLayer || effect.isCovered || !effect.visible()) continue;
    const auto screen = std::ranges::find(screens, screenOf(effect).node, &OpenScreen::scene);
    // Effects outside the open screens are left alone, as are those drawn by their screen's camera
    // or a higher one. On a screen of layer 2, an effect on "UI3D" gives 0 and is reported.
    if (screen == screens.end() || cameraOf(effect.renderLayer) >= screen->layer) continue;
    effect.isCovered = true;
    print_e("its own screen covers the effect " + placeOf(effect));
  }
}

}  // namespace

std::string judgedPicture(const Widget& image, std::string_view path) {
  if (path.starts_with("Prefabs/")) print_e(str(placeOf(image), " gets a prefab for a picture: ", path));
  // A later path that isn't empty takes the image off the list before it is reported.
  if (path.empty()) state->blank.insert(image.node.key());
  else state->blank.erase(image.node.key());
  if (path.ends_with(unknownPicture)) path.remove_suffix(unknownPicture.size());
  return std::string(path);
}

void findFaults() {
  findBlank();
  findCovered();
}

}  // namespace headless
