#include "headless/DrawingFaults.h"

#include <algorithm>
#include <array>
#include <set>

#include "core/ModuleState.h"
#include "core/print.h"
#include "headless/Captions.h"
#include "headless/Screens.h"
#include "host/LayerUtils.h"

namespace layer::headless {
namespace {

std::string placeOf(const Widget& widget) {
  return (widget.parent ? placeOf(*widget.parent) + '/' : "") + widget.name;
}

// The number of the camera that draws a render layer; those with higher numbers draw over the others.
int64_t cameraOf(int64_t renderLayer) {
  constexpr std::string_view layers[]{"UI", "UI_2", "UI_3", "UI_4"},
      models[]{"UI3D", "UI3D_2", "UI3D_3", "UI3D_4"};
  for (size_t i = 0; i < std::size(layers); ++i)
    if (renderLayer == LayerUtils::Named(layers[i]) || renderLayer == LayerUtils::Named(models[i]))
      return int64_t(i);
  return -1;  // the scene's
}

struct State {
  std::set<uint64_t> blank;   // images without a picture that haven't shown yet
  std::set<uint64_t> placed;  // nodes on a layer of their own that haven't shown yet
  std::set<uint64_t> dead;    // buttons that can't be pressed, and haven't shown since
};
ModuleState<State> state;

// Looks at each node once, as soon as it shows.
void checkShown(std::set<uint64_t>& keys, void (*look)(const Widget&)) {
  std::erase_if(keys, [&](uint64_t key) {
    if (!Node(key)) return true;
    const Widget& shown = widget(Node(key));
    if (!shown.visible()) return false;
    look(shown);
    return true;
  });
}

// Whether the picture behind the screen's figures stands on an empty screen (CommonUI::onOwnLayer).
bool hasPictureBehind(const Widget& screen) {
  return std::ranges::any_of(std::array{"NullPanel", "NullPanel1"}, [&](std::string_view holder) {
    const UIScene behind = findScreen(holder);
    return behind && std::ranges::any_of(widget(behind).children, [&](const Widget* picture) {
             return picture->movedFrom == screen.node;
           });
  });
}

void findCovered(const Widget& node) {
  // The player sees what stands between such a picture and its screen.
  if (!node.model.empty() && hasPictureBehind(screenOf(node))) return;
  const auto screens = openScreens();
  const auto screen = std::ranges::find(screens, screenOf(node).node, &OpenScreen::scene);
  if (screen != screens.end() && cameraOf(node.renderLayer) < screen->layer)
    printError("its own screen covers " + placeOf(node));
}

bool isGrey(const Widget& widget) { return widget.grey || (widget.parent && isGrey(*widget.parent)); }
// Engines may draw a button that can't be pressed like all others.
void findNotGrey(const Widget& button) {
  const bool isButton = button.press && (button.name.starts_with("Btn") || button.name.starts_with("Button"));
  if (isButton && !button.pressable && !isGrey(button) && !writtenText(button, false).empty())
    printError(placeOf(button) + " can't be pressed, but isn't grey");
}

}  // namespace

std::string judgedPicture(const Widget& image, std::string_view path) {
  if (path.starts_with("Prefabs/")) printError(str(placeOf(image), " gets a prefab for a picture: ", path));
  if (path.empty()) state->blank.insert(image.node.key());
  else state->blank.erase(image.node.key());
  if (path.ends_with(unknownPicture)) path.remove_suffix(unknownPicture.size());
  return std::string(path);
}

// Sprites lie in atlases, such as "bg06/bg06", "Atlas36/..." and "UniversalTextures/...".
void judgeTexture(const Widget& image, std::string_view texture) {
  const size_t slash = texture.find('/');
  if (slash == texture.npos) return;
  const std::string_view folder = texture.substr(0, slash);
  if (folder == texture.substr(slash + 1) || folder.starts_with("Atlas") ||
      (folder.ends_with("Textures") && folder != "Textures"))
    printError(str(placeOf(image), " gets a sprite of an atlas for a texture: ", texture));
}

void judgeButton(const Widget& button) { state->dead.insert(button.node.key()); }

void judgeAnimation(const Widget& node) {
  const bool isScreen = !node.parent;  // it may show only now
  if (!isScreen && !node.active) printError(placeOf(node) + " is hidden, and plays no animation");
}

void putOnLayer(Widget& node, int64_t renderLayer) {
  state->placed.insert(node.node.key());
  auto put = [=](auto& self, Widget& part) -> void {
    part.renderLayer = renderLayer;
    for (Widget* child : part.children) self(self, *child);
  };
  put(put, node);
}

void findFaults() {
  checkShown(state->blank, [](const Widget& image) { printError("no picture for " + placeOf(image)); });
  checkShown(state->placed, findCovered);
  checkShown(state->dead, findNotGrey);
}

}  // namespace layer::headless
