#pragma once
#include <optional>

#include "host/Node.h"

// The widgets of the open screens, in memory. There are no prefabs: a node comes into being when a screen
// first looks it up, and it is text, image or button as the screen uses it.
namespace layer::headless {

struct Toggle {
  bool on = false;
  Node group = {};
  std::vector<Callback<bool>> listeners = {};
};
struct Slider {
  double least = 0, most = 1, value = 0;
  std::vector<Callback<double>> listeners = {};
};
struct Dropdown {
  std::vector<std::string> options = {};
  int64_t choice = 0;
  std::vector<Callback<int64_t>> listeners = {};
};
struct Input {
  int64_t mostLetters = 0;
  Callback<const std::string&> typed = {};
};
struct Rows {
  int64_t count = 0;
  Callback<Node, int64_t> fill = {};
  int64_t first = 0;  // that is made
};

struct Widget {
  Node node;
  std::string name;
  std::string prefab;  // whose root it is, or which part of one it was copied from
  Widget* parent = nullptr;
  std::vector<Widget*> children;

  bool active = true;
  bool placed = false;  // a screen said whether it is active
  std::string text;
  bool isText = false;  // also while it is empty
  bool inLine = false;  // its tags for images, items and links count
  std::string image;    // path of its sprite or texture
  bool isImage = false;
  int64_t itemIcon = 0;
  bool holdsItems = false;   // their cells stand on it
  bool holdsCopies = false;  // of a template, one for each thing that is listed
  std::string material;
  int64_t titleEffect = 0;
  std::string model;                     // "mount 5"
  bool grey = false, turnsGrey = false;  // a screen said whether it is
  bool redPoint = false;
  std::optional<double> fill;  // of a bar
  double alpha = 1;
  Color color, outline;
  int64_t alignment = 0;
  int64_t renderLayer = 0;       // 0 is that of its parent
  std::optional<int64_t> depth;  // among the chains of screens; else that of its parent
  Node beside;                   // which it was placed
  Vector3 position, scale{1, 1, 1}, rotation;
  Size size;
  std::optional<Node::Grid> grid;  // only screens with a prefab have one

  Callback<> press;
  Callback<bool> hold;
  Callback<double> scrolled;
  Callback<int64_t> swiped;
  bool pressable = true;
  std::optional<Toggle> toggle;
  std::optional<Slider> slider;
  std::optional<Dropdown> dropdown;
  std::optional<Input> input;
  std::optional<Rows> rows;

  bool visible() const {
    for (auto widget = this; widget; widget = widget->parent)
      if (!widget->active) return false;
    return true;
  }
};

Widget& widget(Node node);  // throws when it is empty or gone
const Widget& screenOf(const Widget& part);
Node make(std::string_view name, Node parent = {});  // without a parent: the root of a screen
Node find(Node under, std::string_view path);        // makes nothing; empty when there is none

// What the player does. The widget must be one; whether it can be reached is for the caller to see.
void tap(Widget& control, std::string path);  // a button, a toggle, or both
void hold(Widget& button, bool held);
bool type(Widget& input, std::string_view text);  // false when not all of it fits

void updateWidgets(double dt);  // countdowns, animations
int64_t widgetCount();          // how many there are
int64_t changeCount();          // what an engine would have had to draw anew: setting what a node has is none
bool isSpeaking();              // a text appears letter by letter

}  // namespace layer::headless
