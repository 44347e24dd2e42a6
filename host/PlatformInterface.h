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

// Texts that the device protects, unlike PlayerPrefs. Setting "" deletes one.
std::string GetProtectedText(std::string_view key);
void SetProtectedText(std::string_view key, std::string_view text);

// What the publisher wants to know about the player.
struct Role {
  int64_t levelUpTime = 0;  // in seconds since 1970
  std::string guildName = {};
  int64_t guildId = 0, battleValue = 0, vipLevel = 0, level = 0;
};
void SetOtherRoleInfo(const Role& role);

struct Device {
  std::string m_deviceId, m_imei, m_idfa, m_mac;
  int64_t m_versionRes = 0, m_versionExe = 0, m_versionGame = 0, m_versionPro = 0;
};
Device GetDevice();

// The platform's own list of game servers. If it is empty, that of the login server counts.
struct GameServer {
  int64_t m_serverID = 0;
  std::string m_name;
  int64_t m_state = 0;
  int64_t m_begintime = 0;  // when it opened, in seconds since 1970
  bool m_remmond = false;   // recommended
  bool m_isnew = false;
};
std::vector<GameServer> GetGameServerInfoList();

// What the platform sells.
struct PayItem {
  std::string item_code = {};  // which offer it is, "WEEKY_CARD"; "" for a plain pack of diamonds
  std::string item = {};
  std::string name_utf8 = {};
  double discount_price = 0;  // what the player pays
  int64_t amount = 0;         // how many diamonds the player gets
};
// The layer asks at each login with the publisher's platform. The host answers by calling
// "RechargerManager.updatePayList" with Value::object(items), where `items` is a std::vector<PayItem>.
void GetPayList(bool anew, std::string_view currency);
// Opens the platform's payment. Whether the player has paid is told by the game server.
void Pay(
    std::string_view item, std::string_view name, std::string_view currency, int64_t count, double price);
// After the payment page of some stores the host has to put the screen in order again.
void PaymentEnded();
void OpenUrlByBrowser(std::string_view address);  // never log the address: it may hold the access token

}  // namespace layer::PlatformInterface
