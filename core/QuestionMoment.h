#pragma once
#include <cstdint>

// A question remembers when it was asked. If the last purchase of the same thing (a request of that kind, however many
// it buys) has come only since then, agreeing buys no other, and the player reads why: the question told the price and
// the need of before. What a question is handed holds a QuestionMoment; the screen that asks it runs the answer within
// Agreeing. What else may have changed meanwhile, unlessChanged looks at (shared/notices/unlessChanged.h).
namespace layer::message {

class QuestionMoment {
 public:
  QuestionMoment();                  // now. What the server asks by itself belongs to no purchase
  static QuestionMoment ofAnswer();  // of the question that is being agreed to: this one still belongs to it

 private:
  friend class Agreeing;
  int64_t record_;  // the one that came last
};

class Agreeing {
 public:
  explicit Agreeing(QuestionMoment asked);
  Agreeing(const Agreeing&) = delete;
  ~Agreeing();

 private:
  int64_t before_;
};

}  // namespace layer::message
