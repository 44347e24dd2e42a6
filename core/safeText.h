#pragma once
#include <string>
#include <string_view>

namespace layer {

struct Shape;

// What another player wrote, a name or a line, for rich texts and terminals: of its tags only colours stay,
// and no control byte does.
std::string safeText(std::string_view text);

// Players choose their names and those of their guilds. All that arrive (name, m_guildName, m_player_name)
// are made safe there, so that no screen has to remember it.
void makeNamesSafe(const Shape& shape, void* record);

}  // namespace layer
