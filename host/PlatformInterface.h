#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The publisher's platform and the device.
namespace layer::PlatformInterface {

int64_t GetPlatformID();

struct Account {
  std::string m_platformAccount = {}, m_platformType = {};
  std::string m_accessToken = {};  // never to be logged or stored
};
Account GetAccount();
void GameToPlatformLogout();

// Texts that the device keeps safe by their key, unlike the player's preferences. "" forgets one.
std::string GetProtectedText(std::string_view key);
void SetProtectedText(std::string_view key, std::string_view text);

// What the publisher keeps of the player.
struct Role {
  int64_t levelUpTime = 0;
  std::string guildName = {};
  int64_t guildId = 0, battleValue = 0, vipLevel = 0, level = 0;
};
void SetOtherRoleInfo(const Role& role);

struct Device {
  std::string m_deviceId, m_imei, m_idfa, m_mac;
  int64_t m_versionRes = 0, m_versionExe = 0, m_versionGame = 0, m_versionPro = 0;
};
Device GetDevice();

// The platform's own list of game servers; empty where the login server's list counts.
struct GameServer {
  int64_t m_serverID = 0;
  std::string m_name;
  int64_t m_state = 0;
  int64_t m_begintime = 0;  // when it opened, in seconds
  bool m_remmond = false;   // recommended
  bool m_isnew = false;
};
std::vector<GameServer> GetGameServerInfoList();

// What the platform sells.
struct PayItem {
  std::string item_code = {};  // of an offer, "WEEKY_CARD"; a plain pack of diamonds has none
  std::string item = {};
  std::string name_utf8 = {};
  double discount_price = 0;  // what the player pays
  int64_t amount = 0;         // of diamonds
};
void GetPayList(bool anew, std::string_view currency);  // it comes through "RechargerManager.updatePayList"
// Whether it was paid the game server tells.
void Pay(
    std::string_view item, std::string_view name, std::string_view currency, int64_t count, double price);
void PaymentEnded();                              // the host sets right what some stores do to the screen
void OpenUrlByBrowser(std::string_view address);  // never to be logged: it may hold the access token

}  // namespace layer::PlatformInterface
