#pragma once
#include "core/Trail.h"
#include "host/Node.h"

namespace layer {

// What the player taps, be it a button or a toggle. The host makes one around all that the layer has given it for that:
//
//   const Tap tap(widget.node, "ShopPanel/Btn_Buy");
//   widget.press();
class Tap {
 public:
  Tap(Node node, std::string path)  // which the log tells
      : path_(std::move(path)), trail_("button", path_), outer_(std::exchange(now_, node)) {}
  ~Tap() { now_ = outer_; }
  Tap(const Tap&) = delete;
  Tap& operator=(const Tap&) = delete;

  static Node node() { return now_; }  // whose tap runs by now; empty: none does

 private:
  const std::string path_;
  const Trail trail_;
  const Node outer_;
  inline static Node now_;
};

}  // namespace layer
