#pragma once
#include "CommonClass/PanelScript.h"
#include "ui/Common/CommonNotice.h"

// A question with what it is about, a toggle and its buttons.
class ConfirmDialog : public PanelScript {
 public:
  void Show(const ConfirmShowInfo& question);

 protected:
  virtual void End() { Close(); }

 private:
  Controls controls() override;
  void disable() override;
  void secondUpdate() override;
  void drawButton(Node button, int64_t index);
  void Answer(int64_t button);

  ConfirmShowInfo question_;
  std::optional<int64_t> secondsLeft_;
  bool tipShows_ = false;
};
