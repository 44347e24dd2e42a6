#pragma once
#include "features/chat/ChatManager/ChatManager.h"
#include "host/Node.h"

// Draws chat lines for every screen that shows some: the channel, the sender, the text and the link.
namespace layer::ChatLines {

// The name of the line's channel. `showsPost`: in the guild and the team, the sender's post instead.
std::string tag(const ChatManager::ChatRecord& line, bool showsPost);
// With the server's number where players of other servers speak, too.
std::string nameOf(const ChatManager::ChatRecord& line);
std::string speakerText(const ChatManager::ChatRecord& line);  // the name before the text: "Mira:"
std::string textOf(const ChatManager::ChatRecord& line);       // with the link's text in place of its tag
bool isOfGame(const ChatManager::ChatRecord& line);

// Draws all but the text, whose colour each screen chooses itself.
void draw(Node row, const ChatManager::ChatRecord& line, bool showsPost);
// The nodes that tell the channel, and who speaks there. Those that a screen lacks stay empty.
struct Heading {
  Node tag, tagBackground, vip, vipBackground, name, voice;
};
void drawHeading(
    const Heading& heading, const ChatManager::ChatRecord& line, std::string_view tag, std::string_view name);
// Shows the line's text, as the screen words it. A tap on the link in it leads where that points to.
void showText(
    Node text, std::string_view words, const ChatManager::ChatRecord& line, const WayBack& way = {});

}  // namespace layer::ChatLines
