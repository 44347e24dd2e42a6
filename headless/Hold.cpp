#include "host/Hold.h"

// Here one press puts the finger down and the next one lifts it.
void onHold(Node node, Callback<bool> handler) {
  node.onPress([handler, isDown = std::make_shared<bool>()] { handler(*isDown = !*isDown); });
}
