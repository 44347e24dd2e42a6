#pragma once
#include "features/chat/ChatManager/ChatManager.h"
#include "host/Node.h"

// How lines of the chat look wherever they stand: who says it, in which channel, and where its link leads.
namespace layer::ChatLines {

// A tag of the line's channel, or of the sender's post where all lines are of one channel.
std::string tag(const ChatManager::ChatRecord& line, bool showsPost);
std::string nameOf(const ChatManager::ChatRecord& line);       // with the server, where others' players speak
std::string speakerText(const ChatManager::ChatRecord& line);  // the name before what is said: "Mira:"
std::string textOf(const ChatManager::ChatRecord& line);       // as the player reads it
bool isOfGame(const ChatManager::ChatRecord& line);

// All but what is said, as each has a colour of its own for that.
void draw(Node row, const ChatManager::ChatRecord& line, bool showsPost, const WayBack& way = {});
void draw(
    Node row, const ChatManager::ChatRecord& line, std::string_view tag, std::string_view name,
    const WayBack& way = {});
void drawLink(Node row, const ChatManager::ChatRecord& line, const WayBack& way = {});

}  // namespace layer::ChatLines
