#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/str.h"
#include "host/Callback.h"

namespace layer {

struct Vector3 {
  double x = 0, y = 0, z = 0;
  bool operator==(const Vector3&) const = default;
};

struct Size {
  double width = 0, height = 0;
  bool operator==(const Size&) const = default;
};

struct Color {
  double r = 1, g = 1, b = 1, a = 1;
  static constexpr Color rgb(double r, double g, double b) { return {r / 255, g / 255, b / 255, 1}; }
  bool operator==(const Color&) const = default;
};

// A node of a screen's tree, and the widget that stands on it: a text, an image, a button, a list... It is a
// small handle to copy around.
//
// An empty Node stands for what a prefab lacks: it counts as hidden, takes every call and answers nothing, so
// that the rest goes on. Using a node that was destroyed throws.
//
// Listeners of toggles, sliders and choices hear each change, whether the player makes it or the layer.
//
// The layer draws what shows anew several times a second. So a setter that is handed what the node has
// already returns at once, and lays nothing out.
//
// Places and sizes are in units of the canvas. Places count from the parent, and y points upwards.
class Node {
 public:
  Node() = default;
  explicit Node(uint64_t key) : key_(key) {}  // for the host: only it knows what the key means
  uint64_t key() const { return key_; }
  explicit operator bool() const;  // false: it is empty, or the node was destroyed
  bool operator==(const Node&) const = default;

  // The tree. A path names a child, "/" between levels; "" is the node itself.
  Node child(std::string_view path) const;  // empty where the prefab lacks it
  bool hasChild(std::string_view path) const;
  std::vector<Node> children() const;
  Node parent() const;
  std::string name() const;
  void setName(std::string_view name) const;
  void setParent(Node parent) const;          // it keeps its place and size, now counted from the new parent
  void setSiblingIndex(int64_t index) const;  // 0 is the first place; an index past the end means the last
  // A visible copy of a template, without its handlers and listeners. Templates themselves are hidden in the
  // prefab.
  Node clone(Node parent, std::string_view name = {}) const;
  void destroy() const;  // from now on its parent doesn't have it, also if the engine deletes it only later

  void setActive(bool active) const;
  bool isActiveSelf() const;  // false: it is hidden itself
  bool isActive() const;      // whether the player sees it: neither it nor anything above it is hidden

  // Texts may hold colour tags. Those of setInLineText also hold images, items and links.
  void setText(const Piece& text) const;
  void setInLineText(std::string_view text) const;
  void typewrite(std::string_view text, double seconds) const;  // letter by letter
  bool isTypewriting() const;
  std::string text() const { return std::string(trimmed(textAsTyped())); }
  std::string textAsTyped() const;        // with the blanks around it; phones add one behind a suggested word
  void setAlignment(int64_t code) const;  // 0 upper left, 1 upper middle... 3 middle left... 8 lower right
  // Shows a countdown: it keeps writing the time left into the places of the format, {0} for seconds, {0}:{1}
  // with minutes, {0}:{1}:{2} with hours. Seconds are rounded up, and where there are minutes, each number has
  // two digits: 01:05. `end` runs when it is over, but not if it is stopped or another one takes its place.
  enum class Timer { seconds, minutes, hours };
  void countDown(std::string_view format, double seconds, Timer timer, Callback<> end = {}) const;
  void stopCountDown() const;

  void setSprite(std::string_view path) const;  // "": it shows no picture
  void setTexture(std::string_view path) const;
  void setItemIcon(int64_t itemId) const;
  void setFill(double part) const;  // how much of an image shows, 0 to 1
  // Of the node and all below it. What is grey itself stays so when the node above is no longer grey.
  void setGrey(bool grey) const;
  void setColor(Color color) const;
  void setOutline(Color color) const;
  void setAlpha(double alpha) const;  // of the node and all below it
  void setRedPoint(bool shows) const;

  // The handler of taps. A new one replaces the old one, an empty one takes it away.
  void onPress(Callback<> handler) const;   // without a handler, a tap goes to the parent
  void setPressable(bool pressable) const;  // its looks stay
  void setEnabled(bool enabled) const {     // a button: it is grey otherwise
    setGrey(!enabled);
    setPressable(enabled);
  }

  // Toggles. Turning one of a group on turns the others off, and a tap never turns the last one off.
  void setOn(bool on) const;
  bool isOn() const;
  void setToggleGroup(Node group) const;
  void onToggle(Callback<bool> listener) const;  // listeners add up
  void clearToggleListeners() const;

  void setRange(double least, double most) const;
  void setValue(double value) const;
  void onSlide(Callback<double> listener) const;

  void setOptions(const std::vector<std::string>& options) const;
  void setChoice(int64_t index) const;
  int64_t choice() const;
  void onChoose(Callback<int64_t> listener) const;

  // An input field. `handler` hears each change. mostLetters 0: any number.
  void onType(Callback<const std::string&> handler, int64_t mostLetters = 0) const;

  // A list makes rows only for what the player sees, and has `fill` fill each: now, or when it scrolls into
  // view. Later it may use the same row for another index. Item cells on a row go back to their pool before
  // it is destroyed. Each row is as high as its texts need once it is filled. The list stays where it is
  // scrolled, as it is handed its rows anew with each drawing: only scrollTo() and the player move it.
  void setRows(int64_t count, Callback<Node, int64_t> fill) const;
  // These are also for a node that scrolls copies of a template in place of such rows.
  void scrollTo(double part) const;  // 0 the start, 1 the end
  // Each arrow shows while there is more that way, and none while the list is hidden.
  void setScrollArrows(Node up, Node down) const;

  void setPosition(Vector3 position) const;
  Vector3 position() const;
  // Moves it just beneath the place where the anchor is now, with their left edges in line, whatever their
  // parents are.
  void hangBelow(Node anchor) const;
  void setScale(Vector3 scale) const;
  void setScale(double scale) const { setScale({scale, scale, scale}); }
  Vector3 scale() const;
  void setRotation(Vector3 degrees) const;
  void setSize(Size size) const;
  void setNativeSize() const;  // that of its sprite
  Size size() const;
  // Puts it over the anchor (code 0) or beside it (13), on any screen. `offset` is the gap between them, in
  // the units of Placing.h.
  void alignTo(Node anchor, int64_t code, double offset) const;
  bool leavesCanvas() const;  // a part of it lies outside the view
  struct Grid {
    Size cell, spacing;
  };
  std::optional<Grid> grid() const;  // how its children are laid out, if they are
  void layOut() const;               // now, not at the end of the frame

  // Plays the animation of that name, or the tweens that stand on the node. `end` comes in a later frame:
  // once it is over, or in the next one if there is no animation. It never comes if the node is hidden,
  // destroyed or plays another one first. So only looks may depend on it.
  void play(std::string_view animation, Callback<> end = {}, bool backward = false) const;

 private:
  uint64_t key_ = 0;
};

}  // namespace layer
