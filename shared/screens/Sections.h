#pragma once
#include <string>

#include "shared/screens/TipsButton.h"

namespace layer {

class PropertyList;

// Headings with lines below them, mostly attributes.
struct Section {
  enum Mark { plain, shining, excellent, locked, struck };  // an excellent line has a shine that moves
  struct Line {
    std::string text;
    std::string value = {};  // at the right
    Mark mark = plain;
    int64_t skillKind = 0, skill = 0;  // whose icon stands ahead of it
  };

  std::string title = {};
  std::string note = {};  // beside the title
  List<Line> lines = {};

  // Names and values as players read them, for example "Attack" "+20"; `ahead` is the "+".
  static List<Line> attributes(const PropertyList& attributes, std::string_view ahead = {});
  static List<Line> attributes(const List<List<int64_t>>& column);  // of a table: [[id, value]]
};

// Fills a node with sections: copies of its child "Section", each with copies of its own child "Line".
void showSections(Node parent, const List<Section>& sections);

// A screen with sections. A feature opens it through a card of its own:
//
//   inline const Screen<Sections> BloodlineAttributesPanel{
//       .path = Sections::screen, .name = "BloodSourceViewPanel", .chain = 120, .later = true};
//   BloodlineAttributesPanel.Open({.title = "All", .sections = {{.lines = Section::attributes(all)}}});
struct Sections {
  static constexpr std::string_view screen = "ui/Common/SectionsPanel";

  std::string title = {};
  List<Section> sections = {};
  std::string none = {};         // shows when nothing is listed
  std::string battleValue = {};  // as the player reads it; empty: none shows
  List<TipsButton> buttons = {};
  Callback<> closed = {};
};

}  // namespace layer
