/*
 * A panel with a title and a list of text lines. Show stores the record in two fields, replacing
 * the title but adding to the lines, and the controls read those fields through callbacks, so they
 * hold no copy of the text themselves.
 */
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([this] { return title_; })},
        {"Lines", rows(
                      [this] { return lines_.size(); },
                      [this](Node row, int64_t index) { row.child("Text").setInLineText(lines_[index]); })},
    };
  }

  std::string title_;
  List<std::string> lines_;

 public:
  void Show(const CommonUI::RecordsShown& record) {
    title_ = record.title;
    for (const auto& line : record.lines) lines_.push_back(line);  // below those that it shows already
  }
};

}  // namespace

SCREEN(CommonUI::CommonRecordPanel, Panel)

}  // namespace layer
