/*
 * Records in one shared map how widgets were used and prints it grouped by prefab. learn() files
 * each widget under the path that placeOf() gives, so all instances of a prefab add to one entry,
 * and listing() relies on the map's sorted order to write each prefab's nodes together.
 */
#include "headless/Prefabs.h"

#include "headless/Captions.h"

namespace layer::headless::prefabs {
namespace {

std::map<std::string, std::set<std::string_view>> kindsByPlace;  // what the layer uses each node as

}  // namespace

std::string placeOf(const Widget& node) {
  // A node with a prefab of its own begins a new path, so a nested prefab isn't listed under the
  // one around it.
  if (!node.prefab.empty() || !node.parent) return node.prefab;
  const bool isRow = node.parent->rows && isNumber(node.name);
  return str(placeOf(*node.parent), "/", isRow ? "*" : node.name);
}

void learn(const Widget& node) {
  auto& is = kindsByPlace[placeOf(node)];
  if (node.rows) is.insert("list");
  if (node.toggle) is.insert("toggle");
  if (node.slider) is.insert("slider");
  if (node.dropdown) is.insert("choice");
  if (node.press || node.hold) is.insert("button");
  if (node.input) is.insert("field");
  else if (!node.text.empty()) is.insert("text");
  if (node.isImage || node.itemIcon) is.insert("image");
}

std::string listing() {
  std::string text, prefab;
  for (auto place = kindsByPlace.begin(); place != kindsByPlace.end(); ++place) {
    const auto& [path, is] = *place;
    const auto next = std::next(place);
    if (is.empty() && next != kindsByPlace.end() && next->first.starts_with(path + "/"))
      continue;  // it is only a part of other nodes' paths
    const auto slash = path.find('/');
    // A path without a slash is a root, which gets no line.
    if (slash == path.npos) continue;
    if (path.substr(0, slash) != prefab) text += str(prefab = path.substr(0, slash), "\n");
    text += str("  ", path.substr(slash + 1));
    for (auto kind : is) text += str(kind == *is.begin() ? ": " : ", ", kind);
    text += '\n';
  }
  return text;
}

}  // namespace layer::headless::prefabs
