#pragma once
#include <optional>

#include "host/Node.h"

// The widgets of the open screens. There are no prefabs here: a node is made when a screen first looks it up,
// and becomes a text, an image or a button by how the screen uses it.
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
  int64_t first = 0;  // the first row that is made
};

struct Widget {
  Node node;
  std::string name;
  std::string prefab;  // the prefab whose root it is, or the place in one from which it was copied
  Widget* parent = nullptr;
  std::vector<Widget*> children;

  bool active = true;
  bool placed = false;  // a screen has shown or hidden it on purpose
  std::string text;
  bool isText = false;  // it was given a text, perhaps an empty one
  bool inLine = false;  // the text may hold images, items and links
  std::string image;    // the path of its sprite or texture
  bool isImage = false;
  int64_t itemIcon = 0;
  bool holdsItems = false;  // item cells stand on it
  // It holds copies of a template, one for each thing that is listed.
  bool holdsCopies = false;
  std::string material;
  int64_t titleEffect = 0;
  std::string model;                     // a model that it shows, "mount 5"
  bool grey = false, turnsGrey = false;  // `turnsGrey`: a screen has set whether it is grey
  bool redPoint = false;
  std::optional<double> fill;  // how much of a bar shows, 0 to 1
  double alpha = 1;
  Color color, outline;
  int64_t alignment = 0;
  int64_t renderLayer = 0;  // 0: that of its parent
  // How far in front it lies among the chains of screens; empty: as its parent.
  std::optional<int64_t> depth;
  Node beside;     // the node beside which it was placed
  Node movedFrom;  // the screen on which it stood before it was moved onto another
  Vector3 position, scale{1, 1, 1}, rotation;
  Size size;
  std::optional<Node::Grid> grid;  // only a test sets it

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

Widget& widget(Node node);  // throws if the node is gone; an empty one gives a hidden widget
const Widget& screenOf(const Widget& part);
Node make(std::string_view name, Node parent = {});  // without a parent it stands alone, like a screen's root
Node find(Node under, std::string_view path);  // unlike Node::child it makes nothing; empty: there is none

// What the player does. The caller sees to it that the widget is of that kind, and can be reached.
void tap(Widget& control, std::string path);  // `path` is for the log
void hold(Widget& button, bool held);
bool type(Widget& input, std::string_view text);  // false: not all of the text fits there

void updateWidgets(double dt);  // countdowns and animations go on
int64_t widgetCount();          // how many widgets there are
// How often an engine would have had to draw something anew. Setting what a node has already doesn't count.
int64_t changeCount();
bool isSpeaking();  // some text appears letter by letter

}  // namespace layer::headless
