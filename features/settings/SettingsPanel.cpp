/*
 * Builds a panel of on/off switches from one table, in which a row joins the setting to write, the
 * function that reads it back and the text beside it. A press writes through
 * GameSettingManager::Set, while the state a switch shows comes from the row's reader, so the
 * panel keeps no copy of its own.
 */
#include "core/Module.h"
#include "features/settings/SettingsManager.h"
#include "host/GameSettingManager.h"
#include "screens/PanelScript.h"

namespace layer {

using GameSettingManager::Setting;

namespace {

struct Row {
  Setting setting;
  bool (*isOn)();
  std::string_view text;
};
constexpr Row rowsOfAll[] = {
    {Setting::hidesNotices, GameSettingManager::HideNotice, "GameSetting_HideNotice"},
    {Setting::hidesFlowers, GameSettingManager::HideFlowers, "GameSetting_HideFlowers"},
    {Setting::rejectsStrangers, GameSettingManager::RejectStrangerChat, "GameSetting_RejectStrangers"},
    {Setting::acceptsTeams, GameSettingManager::AutoAcceptTeam, "GameSetting_AcceptTeams"},
    {Setting::refusesGuilds, GameSettingManager::RefuseGuild, "GameSetting_RefuseGuilds"},
    {Setting::revives, GameSettingManager::AutomaticResurrection, "GameSetting_Revive"}};

// Each change takes effect at once.
class Panel final : public PanelScript {
  Controls controls() override {
    Controls all{{"Btn_Quit", press(&Panel::Back)}, {"Title", label("GameSetting_Title")}};
    // Nodes count from 1: row 0 drives "Setting1" and "Setting1/Text". Reordering the table
    // therefore moves settings to other nodes.
    for (int64_t i = 0; i < std::ssize(rowsOfAll); ++i) {
      const Row& row = rowsOfAll[i];
      const std::string node = str("Setting", i + 1);
      // The lambda may keep a reference to the row because the table has static storage.
      all.push_back(
          {node, onWhile(row.isOn), toggles([&row](bool on) { GameSettingManager::Set(row.setting, on); })});
      all.push_back({node + "/Text", label(row.text)});
    }
    return all;
  }
};

}  // namespace

void SettingsManager::Open(int64_t /*page*/, Callback<> back) { SettingsPanel.Open(std::move(back)); }

SCREEN(SettingsManager::SettingsPanel, Panel)
namespace GameSettingNewManager = SettingsManager;  // its name outside the layer
MODULE("ui/GameSettingNewPanel/GameSettingNewManager", GameSettingNewManager, Open)

}  // namespace layer
