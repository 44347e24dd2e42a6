#pragma once
#include <cstdint>

#include "host/Callback.h"

namespace layer {

struct After;

// While the server prepares its answer, the player may go on to another screen or map: after a quiet request
// at once, otherwise once the server has been silent for too long. Then the answer must open no screen over
// what they do now.
namespace message {

// In a handler: the player has gone to another screen or map since they sent the request that is being
// answered.
bool isElsewhere();
// screens/ calls it with the number of the screen on which the player is now; 0: none.
void setPlace(int64_t place);
bool isAsking();  // some request waits for its answer

// Runs `press`, and `after` once the request that it has sent is over, whichever feature sent that. With a
// `reply`, only a request that awaits this record counts. If the request was turned away, `after.otherwise`
// runs at once. False: it has asked for nothing.
bool followPress(const Callback<>& press, After after, uint16_t reply = 0);

// Over a new connection the server tells everything again. If the last of these records shows that the player
// is where they had asked to go over the lost one, its handler calls this: the requests that await `reply`
// then count as answered.
void takeLostAsAnswered(uint16_t reply);

// While this object lives, isElsewhere() is false. It is for screens that concern the player wherever they
// are, such as one that shows what they got.
class Anywhere {
 public:
  Anywhere();
  Anywhere(const Anywhere&) = delete;
  ~Anywhere();

 private:
  bool before_;
};

// While this object lives, no request holds the player up. It is for requests that nobody has pressed for.
class Unasked {
 public:
  Unasked();
  Unasked(const Unasked&) = delete;
  ~Unasked();

 private:
  bool before_;
};

}  // namespace message
}  // namespace layer
