#pragma once
#include "host/Texts.h"

namespace layer {

// Short texts that float over the game view. Those that no key names go to CommonNotice::floatText.

// `key`: of the text, or its words.
void say(std::string_view key, std::initializer_list<Piece> arguments);
template <class... A>
void say(std::string_view key, const A&... arguments) {
  say(key, {Piece(arguments)...});
}

// Whether a reply's error code is a refusal, as all but 0 are. The player then reads why.
bool refused(int64_t code);

// The opposite. After a success the player reads the text of the key and hears the sound, where one is given.
bool succeeded(int64_t code, std::string_view key = {}, std::string_view sound = {});

// The handler of a reply that matters only when it refuses.
template <class Reply>
void refusal(const Reply& reply) {
  refused(reply.m_errorCode);
}

}  // namespace layer
