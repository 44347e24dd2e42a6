/*
 * Turns a chat record into what a row shows: the channel's tag, the sender, the text and its link.
 * isOfGame() decides in several functions whether a line counts as the game's or as a player's.
 * draw() finds the nodes in a row and passes them to drawHeading(), which a screen with another
 * layout can call directly. The text goes a separate way: textOf() puts the link's words in, the
 * screen may colour them, and showText() makes the link pressable.
 */
#include "features/chat/ChatLines.h"

#include "core/str.h"
#include "features/wars/WorldServerManager.h"
#include "host/Letters.h"
#include "host/Texts.h"
#include "host/Titles.h"
#include "shared/cells/Markup.h"

namespace layer {

using namespace ChatManager;

namespace ChatLines {

bool isOfGame(const ChatRecord& line) { return line.m_channelID == Channel_System || line.m_senderID <= 0; }

std::string tag(const ChatRecord& line, bool showsPost) {
  if (isOfGame(line)) return channelTag(Channel_System);
  if (showsPost && line.m_channelID == Channel_Guild) return guildTag(line.m_senderGuildRank);
  if (showsPost && line.m_channelID == Channel_Team) return teamTag(line.m_senderID);
  return channelTag(line.m_channelID);
}

std::string nameOf(const ChatRecord& line) {
  if (line.m_senderName.empty()) return {};  // the game speaks
  const bool isFar = line.m_channelID == Channel_Scene || line.m_channelID == Channel_CrossServer ||
                     (line.m_channelID == Channel_Trumpet && trumpetCrossesServers());
  // With the number "5", Mira shows as "5_Mira" in a channel that several servers share, and as
  // "Mira" elsewhere or where there is no number.
  std::string server = WorldServerManager::serverNumber(line.m_serverName);
  if (isFar && !server.empty()) server += '_';
  else server.clear();
  return safe(server + line.m_senderName);
}
std::string speakerText(const ChatRecord& line) {
  const std::string name = nameOf(line);
  return name.empty() ? name : ScriptCallHost::phrase("AutoExport684", name);
}

std::string textOf(const ChatRecord& line) {
  std::string text = line.m_content;
  if (!isOfGame(line)) {
    // A call for members of a team has two lines, and its link stands directly behind them.
    std::ranges::replace(text, '\n', ' ');
    if (size_t at = text.find("[~0]"); at != text.npos && at) text.insert(at, " ");
    // Only a player's text goes through safe(), so that markup in the game's own lines still
    // works.
    text = safe(text);
  }
  const std::string link = safe(linkText(line));  // the "<" of a place's name would be taken for markup
  for (std::string_view tag : {"[#0]", "[%0]", "[~0]", "[!0]"})
    if (size_t at = text.find(tag); at != text.npos && !line.m_p1_list.empty())
      return text.replace(at, tag.size(), link);
  return text;
}

void draw(Node row, const ChatRecord& line, bool showsPost) {
  drawHeading(
      {row.child("Tag"), row.child("Tag/Image"), row.child("VIP"), row.child("VIP"), row.child("Name"),
       row.child("Voice")},
      line, tag(line, showsPost), nameOf(line));
}
void drawHeading(
    const Heading& heading, const ChatRecord& line, std::string_view tag, std::string_view name) {
  // A game notice in the guild channel, for example, gets the system colour and background, to
  // match the tag that tag() gives it.
  const int64_t channel = isOfGame(line) ? int64_t{Channel_System} : line.m_channelID;
  heading.tag.setText(Markup::withColour(channelColour(channel), tag));
  heading.tagBackground.setSprite(tagBackground(channel));
  heading.vip.setText(line.m_senderVip ? str("VIP", line.m_senderVip) : "");
  if (heading.vipBackground) ScriptCallHost::SetVipBgDisplay(heading.vipBackground, line.m_senderVip, true);
  heading.name.setInLineText(Markup::nameWithIcon(line.m_senderSex, name));
  heading.voice.setActive(line.m_isVoice);
}

void showText(Node text, std::string_view words, const ChatRecord& line, const WayBack& way) {
  text.setInLineText(words);
  // These must be the words that textOf() put in, so both pass linkText() through safe(). An empty
  // callback stands for a link that can't be pressed.
  onWordsPress(
      text, safe(linkText(line)),
      leadsOn(line) ? Callback<>([line, way] { followLink(line, way); }) : Callback<>());
}

}  // namespace ChatLines
}  // namespace layer
