/*
 * Tests how a StepSequence runs its steps one after another, each handed the callback that starts
 * the next. The fixture's steps write a letter and keep that callback, so a test decides when, and
 * how often, a step reports its end.
 */
#include "features/assistant/StepSequence.h"

#include "tests/Game.h"

namespace {

struct StepSequences : Game {
  StepSequence::Step writes(char letter) {
    return [this, letter](Callback<> next) {
      log += letter;
      this->next = next;
    };
  }
  std::string log;
  Callback<> next;
};

TEST_F(StepSequences, EachStepCountsOnce) {
  StepSequence sequence;
  sequence.run({writes('a'), writes('b'), writes('c')});
  const Callback<> first = next;
  first();
  first();
  EXPECT_EQ(log, "ab");
  sequence.ahead({writes('x'), writes('y')});
  next(), next(), next();
  EXPECT_EQ(log, "abxyc");
  EXPECT_TRUE(sequence.runs());
  next();
  EXPECT_FALSE(sequence.runs());
}

TEST_F(StepSequences, NothingHappensAfterItsEnd) {
  {
    StepSequence sequence;
    sequence.run({writes('a'), writes('b')});
    const Callback<> old = next;
    sequence.stop();
    old();
    sequence.run({writes('c'), writes('d')});
    old();
    EXPECT_EQ(log, "ac");
  }
  next();
  tick(31);
  EXPECT_EQ(log, "ac");
}

TEST_F(StepSequences, AStepThatFailsOrNeverEndsIsPassedOver) {
  StepSequence sequence;
  sequence.run({[](Callback<>) { throw std::runtime_error("broken step"); }, writes('a'), writes('b')});
  EXPECT_TRUE(logged("broken step"));
  EXPECT_EQ(log, "a");
  // Step 'a' never calls back: after 29 seconds it still has its time, after 31 'b' has been
  // started without it.
  tick(29);
  EXPECT_EQ(log, "a");
  tick(2);
  EXPECT_EQ(log, "ab");
}

}  // namespace
