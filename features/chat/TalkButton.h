#pragma once
#include "screens/Page.h"

namespace layer {

// While the player holds this button, their speech is recorded. The host sends it to the channel by itself.
class TalkButton final : public Page {
 public:
  TalkButton(Page& owner, std::string_view path, Function<int64_t()> channel)
      : Page(owner, path), channel_(std::move(channel)) {
    turnOn(true);
  }

 private:
  void awake() override;
  void disable() override { end(); }
  void begin();
  void end();

  Function<int64_t()> channel_;
  int64_t speaksIn_ = 0, since_ = 0;
};

}  // namespace layer
