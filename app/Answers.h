#pragma once
#include "app/AnswerContext.h"

namespace layer {

// Carries out an answer as app/servers/README.md describes them: records that are sent to the player, and
// rules that change what the character has. Each takes effect before the next one is read.
// False when the player can't pay: they read so, and nothing of the answer has happened.
bool answer(std::string_view answer, AnswerContext context);

// Throws when the answer names a rule, a record or a field that doesn't exist.
void checkAnswer(std::string_view answer);

// All rules and values that answers may use, as they begin: "pay(", "{level".
std::vector<std::string> vocabulary();

}  // namespace layer
