#pragma once
#include <array>
#include <span>

#include "core/Call.h"
#include "core/Function.h"

// What a jump can lead to: rows of calls into the features.
namespace UIJumpManager {

// What a row is given. A jump's row in the tables has four parameters, and whoever jumps may add two.
inline constexpr Place P1{0}, P2{1}, P3{2}, P4{3}, E1{4}, E2{5}, back{6};

struct Given {
  std::array<Value, 7> values;
  const Value& operator[](Place place) const { return values[place.index]; }
};

// The first row of an id whose conditions hold is taken. A chain tells what one call can't say:
//
//   {{116}, {"WorldLevelManager.OpenWorldLevelPanel", {back}}},
//   Action({125}, {"TheOmenManager.OpenTheOmenMainPanelWithType", {3, back}}).when(P1, 3),
class Action {
 public:
  using Test = Function<bool(const Given&)>;
  using Steps = Function<void(const Given&)>;

  Action(List<int64_t> ids, Call opens = {}) : ids_(std::move(ids)), opens_(std::move(opens)) {}

  Action when(Test test) &&;
  Action when(Place place, int64_t value) &&;
  Action then(Call call) &&;                // after the first
  Action does(Steps steps) &&;              // in place of the first, which is only named
  Action exists(Function<bool()> test) &&;  // besides its feature
  // Else the player stays, and reads why. Without a reason the test says it.
  Action needs(Test test, std::string_view reason = {}) &&;

  std::array<Call, 2> calls() const { return {opens_, then_}; }

  // Opens what an id stands for. False when that is nothing, or its feature isn't there; nobody has left
  // then.
  static bool open(std::span<const Action> actions, int64_t id, const Given& given, const Callback<>& leave);

 private:
  bool there() const;
  void run(const Given& given) const;

  List<int64_t> ids_;
  Call opens_, then_;
  Test when_, needs_;
  Function<bool()> exists_;
  Steps steps_;
  std::string_view reason_;
};

// A way to what isn't there yet: the caller's screen stays, and the player learns why.
void leadsNowhere(std::string_view reason);  // for the log

// A single call of the same kind.
bool leadTo(std::string_view function, std::initializer_list<Value> arguments, const Callback<>& leave);

std::span<const Action> byFunction();
std::span<const Action> byJump();

}  // namespace UIJumpManager
