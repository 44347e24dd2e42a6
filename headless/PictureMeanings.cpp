/*
 * Puts into words what pictures tell the player. markText() goes from sure signs to vague ones:
 * the picture's file, the node's name in a table, a medal's number, a star, and at last the node's
 * name itself unless it is mere scenery. outcome() and waitsToBeOpened() answer separately for
 * backgrounds and boxes. Most of these words end with " *", which sets them apart from written
 * text.
 */
#include "headless/Captions.h"
#include "host/VFXManager.h"

namespace layer::headless {
namespace {

struct Meaning {
  std::string_view picture, means;
};
// Compared with the end of the image's path, so folders don't matter. Nor does the order: a path
// that ends with "00_oth_SS" doesn't end with "00_oth_S".
constexpr Meaning pictures[] = {
    {"00_oth_ShangLv01", "Better"}, {"00_oth_XiaHong01", "Worse"}, {"00_oth_JinYong01", "Not for you"},
    {"00_oth_A", "Rarity A"},       {"00_oth_S", "Rarity S"},      {"00_oth_SS", "Rarity SS"},
    {"00_oth_SSS", "Rarity SSS"},   {"00_ic_Huo", "Fire"},         {"00_ic_Shui", "Water"},
    {"00_ic_Feng", "Wind"},         {"00_ic_Tu", "Earth"},
};
// Backgrounds of whole screens.
constexpr Meaning outcomes[] = {{"/zhandoujiesuandi", "Victory"}, {"/zhandoujiesuandi2", "Defeat"}};
// clang-format off
constexpr Meaning nodes[] = {
    {"LockImage", "Bound"}, {"Lock", "Locked"}, {"Ts_Lock", "Locked"}, {"HighLocked", "Second reward locked"}, {"Node_Frag", "Shard"},
    {"Grey", "Not yours yet"}, {"Experience", "Gives experience"}, {"Up", "Better"}, {"Down", "Worse"}, {"Mark", "Special"},
    {"UseLimit", "All used"}, {"CommonTaken", "First reward taken"}, {"HighTaken", "Second reward taken"}, {"Master", "Leader"}, {"Own", "You"},
    {"Record", "New record"}, {"Lit", "Active"}, {"Rest", "Resting"}, {"Unheard", "Not heard yet"}, {"Lacks", "Too little"},
    {"Double", "Twice as much"}, {"Node_HolyWingType", "Holy wing"}};

// Names of pictures that are only decoration, and say nothing.
constexpr std::string_view scenery[] = {
    "Picture", "Model", "Frame", "Line", "Parts", "Bubble", "Numbers", "Shade", "Mask", "Emblem", "Ground", "Checkmark", "Back",
    "Title", "Box", "Badge", "Scrollview", "Special", "Cup", "Dizuo", "Di", "SSR", "Sprite", "Write", "Arrow", "Shine",
    "VFX", "Glow", "Common glow", "High glow", "Highlight", "Light", "Effect", "Top", "Quality", "Select", "Battle", "Reward",
    "Career title", "Cloud purchase", "Job", "Add", "On"};
// clang-format on

// With this a box glows that waits to be opened. Other glows also show on boxes that the player would have to
// pay for.
constexpr std::string_view glowOfBoxes = "Fx_UI_qiandao";

// The places 1 to 3 have a picture each, whose name ends with the number: "Atlas64/64_bb_Di2".
std::string_view placeOf(const Widget& medal) {
  // A node called just "Image" is too common to tell anything, so it counts only directly below
  // "Rank".
  const bool isOfRank = medal.name == "Image" && medal.parent && medal.parent->name == "Rank";
  if (medal.name != "Medal" && medal.name != "Sprite" && medal.name != "Img_Rank" && !isOfRank) return {};
  // Takes the digits at the very end: "Atlas64/64_bb_Di2" gives "2", as letters follow both 64s.
  // Without digits there, or without an image, the result is empty. It is a view into the widget's
  // own string.
  return std::string_view(medal.image).substr(medal.image.find_last_not_of("0123456789") + 1);
}

}  // namespace

std::string outcome(const Widget& background) {
  for (const auto& [picture, means] : outcomes)
    if (background.image.ends_with(picture)) return str(means, " *");
  return {};
}

bool waitsToBeOpened(const Widget& box) {
  // Only direct children are searched, and a box without a press handler never waits.
  return box.press && std::ranges::any_of(box.children, [](const Widget* child) {
           return child->active && child->name == glowOfBoxes;
         });
}

std::string markText(const Widget& widget) {
  for (const auto& [picture, means] : pictures)
    if (widget.image.ends_with(picture)) return str(means, " *");
  // Numbered copies share one meaning: "Lock2" is looked up as "Lock". The rest has to match in
  // full.
  const auto name = std::string_view(widget.name).substr(0, widget.name.find_last_not_of("0123456789") + 1);
  for (const auto& [node, means] : nodes)
    if (name == node) return str(means, " *");
  // Stands after the tables, so an effect whose node is listed there still gets its words, while
  // other effects stay silent.
  if (VFXManager::IsEffect(widget.node)) return {};
  if (const auto place = placeOf(widget); !place.empty()) return str("Place ", place, " *");
  if (widget.prefab == "Star_Prefabs") return std::string(star);
  const std::string words = inWords(widget.name);
  // The words "Reward 2" are looked up as "Reward", which is scenery and so gives nothing.
  const auto kind = std::string_view(words).substr(0, words.find_last_not_of(" 0123456789") + 1);
  const bool tells = !words.empty() && std::ranges::find(scenery, kind) == std::end(scenery);
  // The space matters: "Star 3" becomes the star sign, but a name that begins with "Start"
  // doesn't.
  if (words.starts_with("Star ")) return std::string(star);
  return tells ? str(kind, " *") : "";
}

}  // namespace layer::headless
