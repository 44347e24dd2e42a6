#pragma once
#include <cstdint>

// Nobody holds up a player who has asked for something quietly, or whose server is silent. Once they have gone
// elsewhere, to another screen or on another map, the answer opens nothing over what they do now.
namespace message {

bool isElsewhere();          // in a handler: the player is, since they asked for what the record answers
void stands(int64_t place);  // what the screens tell, by numbers: where the player is now
bool isAsking();             // some request waits for its answer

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

}  // namespace message
