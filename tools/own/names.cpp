// Types, a function and a header of an engine's own that have the same names as the layer's. tools/engine
// links this with the example engine, which shows that they don't clash.
#include <string>
#include <vector>

#include "core/str.h"

struct Color {
  unsigned char red, green, blue;
};
struct ItemRow {
  std::string name;
  Color color;
};
struct Node {
  std::vector<ItemRow> items;
  std::vector<Node> children;
};

std::string_view trimmed(std::string_view text) { return text.substr(0, text.find(' ')); }

std::vector<Node> world(3, {{{std::string(trimmed("sword of the harbour")), {255, 255, 255}}}, {}});
