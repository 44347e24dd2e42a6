/*
 * Splits the typed text at its line breaks and sends each line that isn't empty as a command, in
 * order, then empties the field.
 */
#include "features/testers/TesterLinesPanel.h"

#include "features/testers/TesterLine.h"
#include "screens/PanelScript.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {
namespace {

// A large field for several commands, one on each line. They are sent together.
class LinesPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"QuitBtn", press(&LinesPanel::Close)},
        {"InputField", typed()},
        {"Search", press(&LinesPanel::send)}};
  }
  void send() {
    const Node field = child("InputField");
    const std::string text = field.textAsTyped();
    for (std::string_view left = text; !left.empty();) {
      const auto line = left.substr(0, left.find('\n'));
      if (!line.empty()) TesterLine::send(line);
      // Removes the line and its break. The last line may have no break: with "ab" left, min gives
      // 2 instead of 3.
      left.remove_prefix(std::min(line.size() + 1, left.size()));
    }
    field.setText("");
    say("已发送");
  }
};

}  // namespace

SCREEN(testers::TesterLinesPanel, LinesPanel)

}  // namespace layer
