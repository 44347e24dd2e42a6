/*
 * Turns attributes into lines of text and fills a node with headed sections of such lines. Both
 * forms of Section::attributes() go through lineOf(), so names and values read the same whether
 * they come from a property list or a table column. showSections() copies in two levels: a node
 * for each section, and within it a node for each line.
 */
#include "shared/screens/Sections.h"

#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "host/CellMarks.h"
#include "screens/Children.h"
#include "shared/attributes/PropertyList.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {

static Section::Line lineOf(int64_t id, double value, std::string_view ahead = {}) {
  // The value is rounded down before it becomes text, so 20.7 is passed on as 20 and -0.5 as -1.
  // `ahead` is put in front of the finished text.
  return {ItemDisplay::attributeName(id), str(ahead, Prefabs::attributeValueText(id, math::floor(value)))};
}
List<Section::Line> Section::attributes(const PropertyList& attributes, std::string_view ahead) {
  List<Line> lines;
  for (const auto& [id, value] : attributes) lines.push_back(lineOf(id, value, ahead));
  return lines;
}
List<Section::Line> Section::attributes(const List<List<int64_t>>& column) {
  List<Line> lines;
  for (const auto& [id, value] : rowsOf<2>(column)) lines.push_back(lineOf(id, double(value)));
  return lines;
}

void showSections(Node parent, const List<Section>& sections) {
  Node pattern = parent.child("Section");
  // Only the copies are to show, so the pattern is turned off.
  pattern.setActive(false);
  copyForEach(parent, pattern, sections, [](Node node, const Section& section) {
    node.child("Title").setActive(!section.title.empty());
    node.child("Title").setText(section.title);
    node.child("Note").setText(section.note);
    // The pattern for lines is looked up inside this section's own copy, which keeps the lines of
    // different sections apart.
    Node lines = node.child("Lines"), line = lines.child("Line");
    line.setActive(false);
    copyForEach(lines, line, section.lines, [](Node row, const Section::Line& content) {
      row.child("Text").setText(content.text);
      row.child("Value").setText(content.value);
      // Each mark's node is set either on or off, so a plain line leaves all four off.
      row.child("Shine").setActive(content.mark == Section::shining);
      row.child("MovingShine").setActive(content.mark == Section::excellent);
      // The node has been turned on just above, before the effect plays on it.
      if (content.mark == Section::excellent)
        ScriptCallHost::Play(row.child("MovingShine"), {"tips_SaoGuang/tips_", {14, 2}});
      row.child("Lock").setActive(content.mark == Section::locked);
      row.child("Strike").setActive(content.mark == Section::struck);
      // Skill 0 means no icon, and skillKind isn't read then.
      row.child("Skill").setActive(content.skill);
      if (content.skill)
        ItemDisplay::showSkill(row.child("Skill"), {.type = content.skillKind, .id = content.skill});
    });
  });
}

}  // namespace layer
