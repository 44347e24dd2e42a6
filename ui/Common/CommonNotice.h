#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "core/List.h"
#include "manager/GetIconSprite.h"

// What a button of a dialog does. It may take the state of the dialog's toggle, or nothing.
class Answer {
 public:
  Answer() = default;
  Answer(std::nullptr_t) {}
  template <std::invocable F>
  Answer(F answer) {
    if (std::function<void()> run = std::move(answer)) run_ = [run](bool) { run(); };
  }
  template <std::invocable<bool> F>
  Answer(F answer) : run_(std::move(answer)) {}

  explicit operator bool() const { return bool(run_); }
  void operator()(bool isOn = false) const {
    if (run_) run_(isOn);
  }

 private:
  std::function<void(bool)> run_;
};

// A question to the player. Everything may be left out.
struct ConfirmShowInfo {
  struct Button {
    std::string m_text;
    Answer m_func = {};
    std::string m_image = {};
  };

  std::string m_title = {};
  std::string m_content = {};  // with inline items and images
  int64_t m_alignment = 1;
  std::variant<std::monostate, int64_t, ItemCellData, List<ItemCellData>> m_itemId =
      {};  // one cell, or a row of them
  std::string m_itemCount = {};
  bool m_toggleShow = false;
  std::string m_tips = {};  // beside the toggle
  bool m_toggleIsOn = false;
  std::function<void(bool)> m_toggleFun = {};
  std::optional<int64_t> m_countDown = {};  // seconds until the first button presses itself
  bool m_showCountDownOnBtn = false;        // its text then has a "{0}" for them
  bool m_showClose = false;
  bool m_canHide = true;
  std::string m_gth_tips = {};  // a hint below the content
  List<Button> m_btns = {};
};

// How any feature tells or asks the player something.
namespace CommonNotice {

void UpFloatText(std::string_view text);
// The text of an error code, "red", "green" or plain; 0 is no error and shows nothing.
void UpFloatTextE(int64_t code, std::string_view colour = {});

void Confirm(ConfirmShowInfo question);
void SimpleConfirm(std::string content, Answer sure, Answer cancel = {});

}  // namespace CommonNotice
