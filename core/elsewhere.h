#pragma once
#include <cstdint>

#include "host/Callback.h"

namespace layer {

struct After;

// Nobody holds up a player who has asked for something quietly, or whose server is silent. Once they have gone
// elsewhere, to another screen or on another map, the answer opens nothing over what they do now.
namespace message {

bool isElsewhere();            // in a handler: the player is, since they asked for what the record answers
void setPlace(int64_t place);  // what the screens tell, by numbers: where the player is now
bool isAsking();               // some request waits for its answer

// What a press asks for, whoever sends it; with a reply, only what awaits that. If it was turned away, `otherwise` runs
// at once. False: it has asked for nothing.
bool followPress(const Callback<>& press, After after, uint16_t reply = 0);

// In a handler, of the first record over a new connection: it tells that the player is where they asked to go over the
// lost one.
void takeLostAsAnswered(uint16_t reply);

// For what concerns them wherever they are, such as what they got, or belongs to what shows: while this lives, nobody
// is elsewhere.
class Anywhere {
 public:
  Anywhere();
  Anywhere(const Anywhere&) = delete;
  ~Anywhere();

 private:
  bool before_;
};

// For what nobody has pressed for: while this lives, what is asked holds no player up.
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
