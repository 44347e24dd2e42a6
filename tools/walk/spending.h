#pragma once
#include <set>
#include <span>
#include <string>
#include <string_view>

#include "core/message.h"
#include "headless/Networker.h"

// What may come in between when the player spends something.
namespace layer::walk {

struct Situation {
  std::string_view name;
  void (*beforePress)(const RecordType& request);  // of the press
  void (*afterPress)();
};
std::span<const Situation> situations();
void refuseSomething();  // nobody knows what
// Presses in that situation, and tells what follows though nobody does anything more: screens that open, and requests
// that spend something.
void goThrough(
    const Situation& situation, const RecordType& request, const Function<void()>& press,
    const Function<void(const std::string&)>& tells);

// Whether it takes something. In the chat only the loudspeaker and lines across servers do.
bool costs(const headless::Record& request);
// The names of what went out since the last look and costs something.
std::set<std::string> spent();
bool isQuestion(std::string_view request);  // by its name

constexpr double aFrame = 0.25;
void passUntil(double moment);
void pass(double seconds);
std::string joined(const std::set<std::string>& names);

}  // namespace layer::walk
