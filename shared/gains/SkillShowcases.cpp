/*
 * Shows a skill that was learnt or raised, beside a model of what it belongs to. Show stores the
 * message and calls present, which picks the model by kind: souls and gods are built here, and
 * other kinds come from shownModel. The panels differ in the function they pass for gods, since a
 * learning god stands differently from a rising one. The entries in changes() then read the stored
 * message for icon, name, description and cooldown.
 */
#include "core/helper.h"
#include "features/gods/DragonGodPanelManager.h"
#include "host/Setup.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Skill.h"
#include "shared/cells/CW.h"
#include "shared/cells/GetIconSprite/Skills.h"
#include "shared/models/Showcase.h"

using namespace CommonArrivedManager;
using ScriptCallHost::String;

namespace {

// Counts from 1, so correction is 2. Any other number gets an empty name, description and
// cooldown.
enum SkillType { skill = 1, correction };

std::string skillName(int64_t type, int64_t id) {
  return type == skill        ? ScriptCallHost::GetSkillSkillNameString(id)
         : type == correction ? ScriptCallHost::GetSkillCorrSkillNameString(id)
                              : "";
}

// The other step is the one that it is compared with.
std::string description(int64_t type, SkillRaised::Step step, SkillRaised::Step other = {}) {
  using namespace ScriptCallHost;
  // Levels go into the text of a skill only; for a correction the two ids are enough.
  return type == skill ? GetSkillSkillInfoString_SkillShowPanel(step.id, step.level, other.id, other.level)
         : type == correction ? GetSkillCorrSkillInfoString_SkillShowPanel(step.id, other.id)
                              : "";
}

std::string cooldown(int64_t type, int64_t id, int64_t comparedWith = 0) {
  enum { milliseconds = 1, times = 3 };
  const auto& row = SkillBaseData.Get(id).orEmpty();
  // A missing row acts as an empty one and ends here too. From here on CDPara has at least four
  // entries, so entry 1 can be read.
  if (type != skill || row.CDPara.size() <= times || row.CDPara[times] < 1) return "";
  double seconds = double(row.CDPara[milliseconds]) / 1000;
  if (row.CDPara[times] > 1) {
    // A whole number is written without decimals, 6000 as 6, and any other as it is, such as 6.5
    // for 6500. Both numbers are green here, whatever the other skill has.
    auto whole = math::floor(seconds);
    return String(
        "AutoExport888", CW::WGreen1(row.CDPara[times]),
        CW::WGreen1(double(whole) == seconds ? str(whole) : str(seconds)));
  }
  // Whole tenths keep one decimal even for round values: 12000 gives 120 and is written as 12.0,
  // and 12340 gives 123 and is written as 12.3.
  auto tenths = math::round(seconds * 10);
  std::string text = str(tenths / 10, '.', tenths % 10);
  const auto& other = SkillBaseData.Get(comparedWith).orEmpty().CDPara;
  // The size check matters because comparedWith may have no row, and then its CDPara is empty. A
  // cooldown that is equal or longer stays unmarked.
  bool isShorter = other.size() > milliseconds && other[milliseconds] > row.CDPara[milliseconds];
  return String("AutoExport518", isShorter ? CW::WGreen1(text) : text);
}

// The setup key is the id plus 3, and ids 1 to 3 stand larger. Id 1 reads SoulModel4 and stands at
// -185 with scale 250, id 2 reads SoulModel5 at -180 with scale 250, and id 4 reads SoulModel7 at
// -190 with scale 200.
ShownModel soul(int64_t id) {
  int64_t model = ScriptCallHost::GetGlobalSetupParam(str("SoulModel", id + 3));
  bool isLarge = id >= 1 && id <= 3;
  return {
      .what = {.configId = model},
      .position = Vector3(
          0,
          id == 1   ? -185
          : isLarge ? -180
                    : -190,
          0),
      .scale = isLarge ? 250 : 200};
}

// A god that has learnt something stands there as a picture of itself.
std::optional<ShownModel> learningGod(int64_t id) {
  auto row = DragonBaseNewData.Get(id);
  if (!row) return {};
  return ShownModel{
      .what = {.configId = row->Mode2},
      .position = Vector3(-80, -230, 0),
      .rotation = Vector3(0, 180, 0),
      .scale = 200,
      .clip = {}};
}
// The type of the god decides which figure is shown and how it stands. An id without a row, or of
// a type not listed, gives no model.
std::optional<ShownModel> risingGod(int64_t id) {
  auto row = DragonBaseNewData.Get(id);
  if (!row) return {};
  switch (DragonGodPanelManager::typeOf(id)) {
    case MAIN_HERO:
    case LUE_HERO:
      return ShownModel{
          .what = {.kind = Pattern::dragon, .configId = id, .scale = 0.6},
          .position = Vector3(0, -210, 0),
          .rotation = Vector3(0, 135, 0),
          .sound = row->ShowSound};
    // Sets no position, scale or sound, so the defaults of ShownModel apply.
    case DRAGON_EQUIP: return ShownModel{.what = {.configId = row->Mode1}, .clip = {}};
    case MIDIAN_HERO:
      return ShownModel{
          .what = {.configId = row->Mode1},
          .position = Vector3(0, -182, 0),
          .clip = "show",
          .sound = row->ShowSound};
    default: return {};
  }
}

class SkillShowcase : public Showcase {
 protected:
  SkillShowcase() : Showcase({.sound = "*yangchengshengxin"}) {}

  // The function for gods is called only if the kind is Dragon, so other kinds may pass ids that
  // mean nothing to it. An empty model is still handed to Showcase::present.
  void present(SkillArrivedPanelEnum kind, int64_t id, std::optional<ShownModel> (*god)(int64_t id)) {
    guarded([&] {
      auto model = kind == SkillArrivedPanelEnum::HolySoul ? soul(id)
                   : kind == SkillArrivedPanelEnum::Dragon ? god(id)
                                                           : shownModel(ArrivedPanelEnum(kind), id);
      if (model) model->speaks = false;
      Showcase::present(model);
    });
  }
  static void drawSkill(Node node, int64_t type, int64_t id) {
    GetIconSprite::GetSkillIcon(node.child("IconTrans"), {.type = type, .id = id});
    node.child("Name").setText(skillName(type, id));
  }
};

class SkillActivePanel final : public SkillShowcase {
  Controls changes() override {
    return {
        {"Title", label("YuyanNewDesc15")},
        {"Notice", label("Peaklv9")},
        {"SkillTrans",
         Trait{.draw = [this](Node node) { drawSkill(node, learnt_.skillType, learnt_.skillId); }}},
        {"SkillTrans/Content", says([this] {
           // Level 1 is that of a skill just learnt; the missing third argument means that no step
           // is compared.
           return description(learnt_.skillType, {learnt_.skillId, 1});
         })},
    };
  }
  bool onEscKeyDown() override {
    Close();
    return true;
  }

  SkillLearnt learnt_;

 public:
  void Show(const SkillLearnt& learnt) {
    learnt_ = learnt;
    present(learnt.kind, learnt.cfgId, learningGod);
  }
};

class SkillArrivedPanel final : public SkillShowcase {
  // Only the second description and cooldown are given the earlier step, so that improvements are
  // marked on the new side alone.
  Controls changes() override {
    return {
        {"Title", label("SkillLVUP01")},
        {"Notice", label("Peaklv9")},
        {"PropertyNode/ListDecs1/Title", label("SkillLVUP02")},
        {"PropertyNode/ListDecs1/Title/CD",
         says([this] { return cooldown(told_.skillType, told_.before.id); })},
        {"PropertyNode/ListDecs1/Content",
         says([this] { return description(told_.skillType, told_.before); })},
        {"PropertyNode/ListDecs2/Title", label("AutoExport298")},
        {"PropertyNode/ListDecs2/Title/CD",
         says([this] { return cooldown(told_.skillType, told_.now.id, told_.before.id); })},
        {"PropertyNode/ListDecs2/Content",
         says([this] { return description(told_.skillType, told_.now, told_.before); })},
        {"PropertyNode/LevelChange/BeforeLevel",
         says([this] { return String("Equip_Text34", told_.before.level); })},
        {"PropertyNode/LevelChange/NowLevel",
         says([this] { return String("Equip_Text34", told_.now.level); })},
        {"PropertyNode/SkillTrans",
         Trait{.draw = [this](Node node) { drawSkill(node, told_.skillType, told_.now.id); }}},
    };
  }

  SkillRaised told_;

 public:
  // Stored before present, because the entries above read told_ when they are drawn.
  void Show(const SkillRaised& told) {
    told_ = told;
    present(told.kind, told.cfgId, risingGod);
  }
};

}  // namespace

SCREEN(OpenCommonSkillActivePanel, SkillActivePanel)
SCREEN(OpenCommonSkillArrivedPanel, SkillArrivedPanel)
