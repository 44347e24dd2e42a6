#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "core/HandlerList.h"
#include "core/Value.h"

// A subscription ends when this object goes.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end) : end_(std::move(end)) {}
  Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    end();
    end_ = std::exchange(other.end_, nullptr);
    return *this;
  }
  ~Subscription() { end(); }
  void end() {
    if (auto last = std::exchange(end_, nullptr)) last();
  }
  explicit operator bool() const { return bool(end_); }

 private:
  std::function<void()> end_;
};

// The named-event hub: a manager announces a change under a name, and every handler of the name runs.
namespace iochandler {

using Handler = HandlerList<const Value&>::Handler;

void reg(std::string_view name, Handler handler);
void unreg(std::string_view name, Handler handler);
void unreg(std::string_view name);  // all of them
void onmsg(std::string_view name, const Value& argument = {});
int64_t handlers();  // of all names together
void onmsgError(std::string_view error);

[[nodiscard]] Subscription subscribe(std::string_view name, std::function<void(const Value&)> handler);
[[nodiscard]] Subscription subscribe(std::string_view name, std::function<void()> handler);

void SetData(std::string_view tag);
void ClearData(std::string_view tag);
bool Tag(std::string_view tag);
void ClearAllData();

void set(std::string_view key, Value value);  // nothing and false change nothing
Value get(std::string_view key);              // a value is read once
void clear(std::string_view key);

}  // namespace iochandler

// One-shot callbacks by name: run once when something ends, a screen that closes for example.
namespace uicallback {

void reg(std::string_view name, std::function<void(const Value&)> callback);
void unreg(std::string_view name);
void onmsg(std::string_view name, const Value& argument = {});

}  // namespace uicallback
