#pragma once
#include <set>
#include <span>
#include <string>
#include <string_view>

#include "core/message.h"
#include "headless/Networker.h"

// Tests what may happen while the player spends something.
namespace layer::walk {

struct Situation {
  std::string_view name;
  void (*beforePress)(const RecordType& request);  // called with the request that the press will send
  // Called right after the press.
  void (*afterPress)();
};
std::span<const Situation> situations();
void refuseSomething();  // the server says no, but not to what
// Presses a button in a situation, and reports what happens afterwards by itself: screens that open, and
// requests that cost something.
void goThrough(
    const Situation& situation, const RecordType& request, const Function<void()>& press,
    const Function<void(const std::string&)>& tells);

// Whether the request costs something. In the chat only the loudspeaker and lines to other servers do.
bool costs(const headless::Record& request);
// The names of the requests that have gone out since the last call and cost something.
std::set<std::string> takeSpending();
bool isQuestion(std::string_view request);  // by its name: it only asks for something

constexpr double aFrame = 0.25;
void passUntil(double moment);
void pass(double seconds);
std::string joined(const std::set<std::string>& names);

}  // namespace layer::walk
