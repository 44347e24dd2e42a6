#pragma once
#include <cstdint>
#include <utility>

namespace layer {

// Points to something that all copies of this handle share, or to nothing. It is destroyed with its last
// handle.
class SharedHandle {
 public:
  SharedHandle() = default;
  SharedHandle(const SharedHandle& other) : held_(other.held_) {
    if (held_) ++held_->owners;
  }
  SharedHandle(SharedHandle&& other) noexcept : held_(std::exchange(other.held_, nullptr)) {}
  SharedHandle& operator=(SharedHandle other) noexcept {
    std::swap(held_, other.held_);
    return *this;
  }
  ~SharedHandle() {
    if (held_) release();
  }
  explicit operator bool() const { return held_; }
  bool operator==(const SharedHandle&) const = default;  // whether both point to the same thing

 protected:
  struct Held {
    void (*end)(Held*);
    int64_t owners = 1;
  };
  Held* held_ = nullptr;

 private:
  void release();
};

}  // namespace layer
