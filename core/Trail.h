#pragma once
#include <string>
#include <string_view>

namespace layer {

// Names something that the layer is doing, for as long as this object lives. Log lines end with all of them,
// innermost first, as other programs print a call stack.
class Trail {
 public:
  Trail(const char* doing, std::string_view what) : doing_(doing), what_(what), outer_(innermost_) {
    innermost_ = this;
  }
  ~Trail() { innermost_ = outer_; }
  Trail(const Trail&) = delete;
  Trail& operator=(const Trail&) = delete;

  static bool empty() { return !innermost_; }
  static std::string text();  // "in event Player_OnLevelChange\nin message PlayerBaseInfo\n"

 private:
  const char* doing_;
  std::string_view what_;
  Trail* outer_;
  inline static Trail* innermost_ = nullptr;
};

}  // namespace layer
