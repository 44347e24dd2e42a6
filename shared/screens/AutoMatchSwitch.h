#pragma once
#include "screens/Page.h"

namespace layer {

// A button with a tick, for screens with matches: whether the next rival is looked for as soon as a fight is
// over. The device remembers it for each player, under `key`.
//
//   AutoMatchSwitch auto_{*this, "Btn_Auto", "1V1IsAutoMatch"};
class AutoMatchSwitch final : public Page {
 public:
  AutoMatchSwitch(Page& owner, std::string_view path, std::string_view key) : Page(owner, path), key_(key) {
    Page::turnOn(true);
  }
  bool isOn() const { return isOn(key_); }
  void set(bool on);

  static bool isOn(std::string_view key);  // for whoever has no such button
  static void set(std::string_view key, bool on);

 private:
  Controls controls() override;
  void turnOnOrOff();  // asks before it turns on

  const std::string_view key_;
};

}  // namespace layer
