/*
 * Keeps the written text and its one link in step. The field holds the link's name, link_
 * remembers which tag belongs to it, and writtenSource() swaps the name for the tag. Every change
 * made by code ends in write(), which redraws and tells the owner, as typing does.
 */
#include "features/chat/Composer.h"

#include "core/textAndNumbers.h"
#include "shared/notices/say.h"

namespace layer {

Controls Composer::controls() {
  return {
      {"Input", typed([this] {
         redraw();
         typed_();
       })},
      {"Placeholder", label("AutoExport713"), showsWhile([this] { return written().empty(); })},
  };
}

void Composer::write(const std::string& text) {
  input().setText(text);
  redraw();
  typed_();
}
void Composer::insert(std::string_view text) { write(written() + std::string(text)); }

void Composer::insert(const ChatManager::ChatLink& link) {
  std::string text = written();
  if (size_t at = place(); at != text.npos) text.replace(at, link_.shown.size(), link.shown);
  else text += link.shown;
  link_ = link;
  write(text);
}

void Composer::write(const Draft& draft) {
  auto [text, link] = draft;
  // An empty tag is left out, because find() would report it at 0 and the name would land in
  // front.
  if (size_t at = link.tag.empty() ? text.npos : text.find(link.tag); at != text.npos)
    text.replace(at, link.tag.size(), link.shown);
  link_ = link;
  write(text);
}

void Composer::clear() {
  link_ = {};
  write("");
}

std::string Composer::writtenSource() const {
  const std::string text = written();
  const size_t at = place();
  if (at == text.npos) return ChatManager::withoutTags(text);
  // The tag is joined on after the cleaning, which covers only the text around it.
  return ChatManager::withoutTags(text.substr(0, at)) + link_.tag +
         ChatManager::withoutTags(text.substr(at + link_.shown.size()));
}
ChatManager::ChatLink Composer::link() const {
  return place() == std::string::npos ? ChatManager::ChatLink() : link_;
}

int64_t Composer::lettersOf(std::string_view text) {
  // Skips the bytes that continue a UTF-8 character, so "né" has three bytes but two letters.
  return std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; });
}
bool Composer::isFitOrSays() const {
  const int64_t letters = lettersOf(source());
  if (letters == 0) say("AutoExport757");
  if (letters > mostLetters) say("AutoExport785", mostLetters, letters);
  return letters > 0 && letters <= mostLetters;
}

}  // namespace layer
