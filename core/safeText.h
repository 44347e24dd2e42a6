#pragma once
#include <string>
#include <string_view>

namespace layer {

struct Shape;

// Makes a text that another player wrote safe to show, in rich texts and terminals: only its colour tags
// remain, and no control characters.
std::string safeText(std::string_view text);

// Does so in all fields of a record that hold names (m_name, m_guildName, m_player_name): players choose
// theirs and that of their guild. Every record that arrives passes through here, so no screen has to care.
void makeNamesSafe(const Shape& shape, void* record);

}  // namespace layer
