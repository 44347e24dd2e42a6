#pragma once
#include <cstdint>

// Keeps a question that is out of date from buying. A QuestionMoment remembers when the question was asked.
// If the player's last purchase of the same thing, however much of it, was answered since then, the price and
// the need that the question told may be wrong: a yes then buys nothing, and the player reads why.
//
// A question on a screen of its own keeps a QuestionMoment in what the screen is opened with, and runs the
// player's answer while an Agreeing lives. For whatever else may have changed meanwhile, see unlessChanged
// (shared/notices/unlessChanged.h).
namespace layer::message {

class QuestionMoment {
 public:
  // The question is asked now. One that the server's news asks is never out of date.
  QuestionMoment();
  // For a question that follows a yes to another one: it is as old as that one.
  static QuestionMoment ofAnswer();

 private:
  friend class Agreeing;
  int64_t record_;  // how many records had arrived by then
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
