/*
 * Scrolls the texts of marqueeTexts across the screen one at a time, with item links reduced to
 * their names. update() drives it through its phases: idle takes a text, the next frame measures
 * it, then it moves for 15 seconds, and a pause follows. When the pause finds the queue empty the
 * screen hides, so whoever pushes a later text has to open it again.
 */
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {
namespace CommonNotice {

// In "<item=1001>Sword</item>" the opening is found at 1, the name starts at 11 and the closing at
// 17, so 5 characters from 11 on are kept and copying goes on at 23.
std::string withoutItemLinks(std::string_view text) {
  auto isMark = [&](size_t at) {
    return at < text.size() && std::ispunct(static_cast<unsigned char>(text[at]));
  };
  constexpr std::string_view opening = "item=", closing = "/item";
  std::string plain;
  size_t done = 0;
  for (size_t open = text.find(opening); open != text.npos;
       open = text.find(opening, std::max(open + 1, done))) {
    size_t name = text.find_first_not_of("0123456789", open + opening.size());
    // The first check also covers a match at 0, where open - 1 would wrap around, and a mark that
    // the previous link has used up. After the last check, name stands on the first character of
    // the link's name.
    if (open <= done || !isMark(open - 1) || !isMark(name++)) continue;
    size_t close = text.find(closing, name + 1);
    while (close != text.npos && !(isMark(close - 1) && isMark(close + closing.size())))
      close = text.find(closing, close + 1);
    // A link that never closes stays in the text as it was written.
    if (close == text.npos) break;
    plain += text.substr(done, open - 1 - done);
    plain += text.substr(name, close - 1 - name);
    done = close + closing.size() + 1;
  }
  plain += text.substr(done);
  return plain;
}

}  // namespace CommonNotice

namespace {

constexpr double startX = 600, scrollTime = 15, pauseTime = 0.5;

// Texts that wander from right to left, one after the other.
class Panel final : public PanelScript {
  void awake() override { Visits::keepOnAllMaps(scene()); }
  void enable() override { placeAt(startX); }

  void update(double dt) override {
    elapsed_ += dt;
    switch (phase_) {
      case idle:
        if (auto text = marqueeTexts.take()) {
          child("Text").setText(CommonNotice::withoutItemLinks(*text));
          child("Text").setActive(true);
          placeAt(startX);
          enter(measuring);
        }
        break;
      case measuring:  // a text knows its width one frame after it was set
        end_ = -child("Text").size().width;
        // Set without enter(), so elapsed_ runs on and the 15 seconds count from the frame that
        // set the text.
        phase_ = scrolling;
        break;
      case scrolling:
        // A text 400 wide ends at -400; after 7.5 seconds it stands at 600 - 1000 * 0.5 = 100. The
        // cap at 1.0 keeps a late frame from moving it past the end.
        placeAt(startX + (end_ - startX) * std::min(elapsed_ / scrollTime, 1.0));
        if (elapsed_ < scrollTime) break;
        child("Text").setActive(false);
        enter(pausing);
        break;
      case pausing:
        if (marqueeTexts.empty()) {
          enter(idle);
          Hide();
        } else if (elapsed_ > pauseTime) {
          enter(idle);
        }
    }
  }

  enum Phase { idle, measuring, scrolling, pausing };
  void enter(Phase phase) {
    phase_ = phase;
    elapsed_ = 0;
  }
  void placeAt(double x) { child("Text").setPosition({x, 0, 0}); }

  Phase phase_ = idle;
  double elapsed_ = 0, end_ = 0;
};

}  // namespace

SCREEN(CommonNotice::MarqueePanel, Panel)

}  // namespace layer
