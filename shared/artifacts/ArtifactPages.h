#pragma once
#include <set>

#include "schema/PropertiesCalculator.h"
#include "screens/Page.h"
#include "shared/artifacts/ArtifactManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/screens/Sections.h"

namespace layer {

// The pages of the screen that shows one artifact, and the texts on them.

std::string gradeOf(const ArtifactRecord& artifact);  // it rises every ten levels
std::string nameOf(const ArtifactRecord& artifact);   // in the colour of its quality
const ArtifactConfRow& artifactRowOf(const ArtifactRecord& artifact);

Section::Line lineOf(const msg::EquipmentRecord::PoteList& potency);  // the potency's name, and what it does
struct Emblem {
  int64_t skill = 0, quality = 0;  // the emblem shows the picture of this skill
  std::string name = {}, text = {};
};
Emblem emblemOf(const ArtifactRecord& artifact, int64_t slot);  // slots count from 0

// Each slot of an artifact takes gems of one type; type 0: the artifact doesn't have this slot.
int64_t gemTypeOf(const ArtifactRecord& artifact, int64_t slot);
std::string gemText(int64_t type, int64_t item, int64_t level);  // what such a gem adds

List<Section::Line> attributesOf(const ArtifactRecord& artifact);
std::optional<Section> suitOf(const ArtifactRecord& artifact, bool inSummary);
List<Section> summaryOf(const ArtifactRecord& artifact);  // all that it adds, with its gems and emblems

class ArtifactPage : public Page {
 public:
  using Page::Page;
  void show(int64_t id) {  // begins with the page's first view
    id_ = id;
    renew();
    redraw();
  }

 protected:
  virtual void renew() = 0;
  const ArtifactRecord& artifact() const { return ArtifactManager::find(id_).orEmpty(); }

  int64_t id_ = 0;
};

// The player refines an artifact here: a potency of another artifact replaces one of its own, and
// the other artifact is used up.
class ArtifactPotencyPage final : public ArtifactPage {
 public:
  using ArtifactPage::ArtifactPage;

 private:
  Controls controls() override;
  void renew() override;
  const ArtifactRecord& material() const { return ArtifactManager::find(material_).orEmpty(); }
  int64_t cost() const;  // coins
  bool isAffordable() const;
  void drawOwn(Node row, const msg::EquipmentRecord::PoteList& potency, int64_t slot);
  void drawGiven(Node row, const msg::EquipmentRecord::PoteList& potency);
  void choose();
  void refine();

  int64_t slot_ = 0, material_ = 0;
};

// The player puts gems into the artifact here, takes them out, and feeds them with other gems.
class ArtifactGemPage final : public ArtifactPage {
 public:
  using ArtifactPage::ArtifactPage;
  void goOnFeeding();  // called when the server has fed a gem

 private:
  enum Mode { overview, detail, inlay, feed };
  struct Progress {
    int64_t level = 0, exp = 0, cap = 0;
  };

  Controls controls() override;
  void renew() override;
  msg::EquipmentRecord::GemList gem() const;  // in the chosen slot
  int64_t type() const { return gemTypeOf(artifact(), slot_); }
  Progress progress() const;  // of the gem, as it will be once the chosen gems are fed to it
  void drawSlot(Node cell, const msg::EquipmentRecord::GemList& gem, int64_t slot);
  void drawGem(Node row, const msg::EquipmentRecord& gem);
  void tap(int64_t slot);
  void chooseAnew(Mode mode, std::string_view none);
  void choose(Mode mode, std::string_view none);
  List<msg::EquipmentRecord> gems() const;
  void remove();
  void confirm();

  int64_t slot_ = 0;
  Mode mode_ = overview;
  std::set<int64_t> chosen_;
  std::set<int64_t> spared_;  // gems that the player has tapped off: they aren't chosen again by themselves
};

// The player sets up to three emblems into the artifact here. Each emblem opens the slot after it.
class ArtifactEmblemPage final : public ArtifactPage {
 public:
  using ArtifactPage::ArtifactPage;

 private:
  enum Mode { overview, card, select };

  Controls controls() override;
  void renew() override { mode_ = overview; }
  int64_t idAt(int64_t slot) const;
  bool isClosed(int64_t slot) const { return slot > 0 && !idAt(slot - 1); }
  void drawSlot(Node cell, int64_t slot);
  void tap(int64_t slot);
  List<BagItemRecord> emblems() const;
  void drawEmblem(Node row, const BagItemRecord& emblem);
  void choose();
  void confirm();

  int64_t slot_ = 0;
  Mode mode_ = overview;
  int64_t chosen_ = 0;
};

}  // namespace layer
