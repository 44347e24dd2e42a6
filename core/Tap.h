#pragma once
#include "core/Trail.h"
#include "host/Node.h"

namespace layer {

// A player's tap on a button or a toggle. The host makes one for as long as it runs what the layer has given
// it for that widget:
//
//   const Tap tap(widget.node, "ShopPanel/Btn_Buy");
//   widget.press();
class Tap {
 public:
  Tap(Node node, std::string path)  // `path` is for the log
      : path_(std::move(path)), trail_("button", path_), outer_(std::exchange(now_, node)) {}
  ~Tap() { now_ = outer_; }
  Tap(const Tap&) = delete;
  Tap& operator=(const Tap&) = delete;

  static Node node() { return now_; }  // the widget whose tap is being handled; empty: none

 private:
  const std::string path_;
  const Trail trail_;
  const Node outer_;
  inline static Node now_;
};

}  // namespace layer
