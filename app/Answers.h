#pragma once
#include "app/AnswerContext.h"

namespace layer {

// What servers answer, as app/servers writes it: records that are sent, and rules that change what the character has. One
// comes after the other, with values as they are by then. app/servers/README.md tells what several files use.
// False when the player can't pay: then they read so, and nothing of it has happened.
bool answer(std::string_view answer, AnswerContext context);

// Throws when that could never be carried out.
void checkAnswer(std::string_view answer);

// Everything that may be written: "pay(", "{level".
std::vector<std::string> vocabulary();

}  // namespace layer
