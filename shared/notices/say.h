#pragma once
#include "host/Texts.h"

namespace layer {

// What the player reads over the game view. Texts that are ready to be shown go to CommonNotice::floatText.

// The text of that key, or these words.
void say(std::string_view key, std::initializer_list<Piece> arguments);
template <class... A>
void say(std::string_view key, const A&... arguments) {
  say(key, {Piece(arguments)...});
}

// Whether the server refused; then the player is told why. 0 is no refusal.
bool refused(int64_t code);

// The opposite, with what there is to say and to be heard then.
bool succeeded(int64_t code, std::string_view key = {}, std::string_view sound = {});

// Hears a reply that needs no more than to say why not.
template <class Reply>
void refusal(const Reply& reply) {
  refused(reply.m_errorCode);
}

}  // namespace layer
