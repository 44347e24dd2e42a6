#pragma once
#include "features/guild/GuildManagerPrivate.h"
#include "shared/screens/TabStrip.h"

// What a guild offers to its members: pages of entries. An entry shows a part of the same screen, or leads to
// a screen of its own.
namespace layer::GuildManager {

struct GuildEntry {
  int64_t page = 0, subPage = 0;
  std::string_view name, about;  // text keys
  int64_t functionId = 0;        // of the game, which the player's progress opens; 0: always open
  bool (*red)() = nullptr;
  std::unique_ptr<Page> (*make)(Page& owner) = nullptr;  // the part of the same screen
  void (*open)(Callback<> back) = nullptr;               // or the screen of its own
};

std::unique_ptr<Page> makeMembers(Page& owner);
std::unique_ptr<Page> makeApplicants(Page& owner);
std::unique_ptr<Page> makeBuildings(Page& owner);
std::unique_ptr<Page> makeSciences(Page& owner);
std::unique_ptr<Page> makeStorage(Page& owner);
std::unique_ptr<Page> makeEnvelopes(Page& owner);

class GuildPages final : public Page {
 public:
  using Page::Page;
  void Show(const GuildVisit& visit);

 private:
  Controls controls() override;
  void awake() override;
  void enable() override;
  static List<GuildEntry> entriesOf(int64_t page);
  void drawEntry(Node row, const GuildEntry& entry);
  void choose(const GuildEntry& entry);
  void hidePart();

  TabStrip tabs_{*this, "Tabs"};
  std::map<std::pair<int64_t, int64_t>, std::unique_ptr<Page>> parts_;
  Page* shown_ = nullptr;
  Callback<> back_;  // to where the player came to the guild from
};

}  // namespace layer::GuildManager
