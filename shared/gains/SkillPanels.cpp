/*
 * Shows a skill that has just been learnt, or one that has been raised, with its old and new step
 * together. Show stores the message, then present asks the Growable of that kind for the model
 * that suits the moment. The entries in changes() read the stored message through the helpers for
 * name, description and cooldown, which choose by skill type. For types other than skill and
 * correction these texts are empty.
 */
#include "core/textAndNumbers.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Skill.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growable.h"
#include "shared/models/Showcase.h"

namespace layer {

using namespace GrowthShowcaseManager;
using ScriptCallHost::phrase;

namespace {

using ItemDisplay::correction, ItemDisplay::skill;

std::string skillName(int64_t type, int64_t id) {
  return type == skill        ? ScriptCallHost::GetSkillSkillNameString(id)
         : type == correction ? ScriptCallHost::GetSkillCorrSkillNameString(id)
                              : "";
}

// Describes a skill at a step. What differs from the other step is marked.
std::string description(int64_t type, SkillRaised::Step step, SkillRaised::Step comparedWith = {}) {
  using namespace ScriptCallHost;
  // The level counts for skills only; a correction is described and compared by its id alone.
  return type == skill ? GetSkillSkillInfoString_SkillShowPanel(
                             step.id, step.level, comparedWith.id, comparedWith.level)
         : type == correction ? GetSkillCorrSkillInfoString_SkillShowPanel(step.id, comparedWith.id)
                              : "";
}

// Empty unless this is a skill whose CDPara has an entry 3 of at least 1. The size check for entry
// 3 also covers the reading of entry 1.
std::string cooldown(int64_t type, int64_t id, int64_t comparedWith = 0) {
  enum { milliseconds = 1, times = 3 };
  const auto& row = SkillBaseData.Get(id).orEmpty();
  if (type != skill || row.CDPara.size() <= times || row.CDPara[times] < 1) return "";
  double seconds = double(row.CDPara[milliseconds]) / 1000;
  // With more than one use, whole seconds lose their decimals: 8000 is written as 8, while 7500
  // keeps its fraction.
  if (row.CDPara[times] > 1) {
    auto whole = math::floor(seconds);
    return phrase(
        "AutoExport888", Markup::inBrightGreen(row.CDPara[times]),
        Markup::inBrightGreen(double(whole) == seconds ? str(whole) : str(seconds)));
  }
  // Counting in whole tenths gives exactly one decimal: 7530 becomes 7.53, then 7.5, then 75, and
  // is written as 7.5; 8000 is written as 8.0.
  auto tenths = math::round(rounded(seconds, 1) * 10);
  std::string text = str(tenths / 10, '.', tenths % 10);
  const auto& otherCooldown = SkillBaseData.Get(comparedWith).orEmpty().CDPara;
  // Compares the raw milliseconds, not the rounded texts: 8000 against 9000 is marked. If the
  // other skill has no row or no entry 1, nothing is marked.
  bool isShorter =
      otherCooldown.size() > milliseconds && otherCooldown[milliseconds] > row.CDPara[milliseconds];
  return phrase("AutoExport518", isShorter ? Markup::inBrightGreen(text) : text);
}

class SkillShowcase : public Showcase {
 protected:
  SkillShowcase() : Showcase({.sound = "*yangchengshengxin"}) {}

  // A kind that leaves out its model answers with an empty one, which is passed on all the same.
  // The change to speaks affects just the model returned for this call.
  void present(WhatGrows kind, int64_t id, Growable::Moment moment) {
    guarded([&] {
      auto model = Growable::of(kind).model(id, moment);
      if (model) model->speaks = false;
      Showcase::present(model);
    });
  }
  static void drawSkill(Node node, int64_t type, int64_t id) {
    ItemDisplay::showSkill(node.child("IconTrans"), {.type = type, .id = id});
    node.child("Name").setText(skillName(type, id));
  }
};

class LearntPanel final : public SkillShowcase {
  // A skill just learnt is described at level 1, with no other step to compare it with.
  Controls changes() override {
    return {
        {"Title", label("YuyanNewDesc15")},
        {"Notice", label("Peaklv9")},
        {"SkillTrans",
         Trait{.draw = [this](Node node) { drawSkill(node, learnt_.skillType, learnt_.skillId); }}},
        {"SkillTrans/Content", says([this] { return description(learnt_.skillType, {learnt_.skillId, 1}); })},
    };
  }
  bool onEscKeyDown() override {
    Close();
    return true;
  }

  SkillLearnt learnt_;

 public:
  // The message is stored before present, since the entries in changes() read it when they are
  // drawn.
  void Show(const SkillLearnt& learnt) {
    learnt_ = learnt;
    present(learnt.kind, learnt.cfgId, Growable::learns);
  }
};

class RaisedPanel final : public SkillShowcase {
  // The old step is described alone and the new one against the old, so that differences are
  // marked in the new text only. Icon and name come from the new id, which may differ from the
  // old.
  Controls changes() override {
    return {
        {"Title", label("SkillLVUP01")},
        {"Notice", label("Peaklv9")},
        {"PropertyNode/ListDecs1/Title", label("SkillLVUP02")},
        {"PropertyNode/ListDecs1/Title/CD",
         says([this] { return cooldown(raised_.skillType, raised_.before.id); })},
        {"PropertyNode/ListDecs1/Content",
         says([this] { return description(raised_.skillType, raised_.before); })},
        {"PropertyNode/ListDecs2/Title", label("AutoExport298")},
        {"PropertyNode/ListDecs2/Title/CD",
         says([this] { return cooldown(raised_.skillType, raised_.now.id, raised_.before.id); })},
        {"PropertyNode/ListDecs2/Content",
         says([this] { return description(raised_.skillType, raised_.now, raised_.before); })},
        {"PropertyNode/LevelChange/BeforeLevel",
         says([this] { return phrase("Equip_Text34", raised_.before.level); })},
        {"PropertyNode/LevelChange/NowLevel",
         says([this] { return phrase("Equip_Text34", raised_.now.level); })},
        {"PropertyNode/SkillTrans",
         Trait{.draw = [this](Node node) { drawSkill(node, raised_.skillType, raised_.now.id); }}},
    };
  }

  SkillRaised raised_;

 public:
  void Show(const SkillRaised& raised) {
    raised_ = raised;
    present(raised.kind, raised.cfgId, Growable::raisesSkill);
  }
};

}  // namespace

SCREEN(SkillLearntPanel, LearntPanel)
SCREEN(SkillRaisedPanel, RaisedPanel)

}  // namespace layer
