#pragma once
#include <string_view>

// Events about the player.
namespace layer::PlayerInfo {

inline constexpr std::string_view recordChanged = "ioc_lbrp";  // a single value of the player's record
inline constexpr std::string_view expChanged = "Player_OnExpChange";
// Also raised at the login, where me().level is still the old one.
inline constexpr std::string_view levelChanged = "Player_OnLevelChange";
inline constexpr std::string_view energyChanged = "Player_EnergyChange";
inline constexpr std::string_view lifeChanged = "Player_HpChange";
inline constexpr std::string_view headChanged = "Player_OnHeadChange";
inline constexpr std::string_view guardChanged = "RefreshGuard";
inline constexpr std::string_view godWeaponChanged = "Player_GodWeaponChange";
inline constexpr std::string_view guildChanged = "PlayerGuildChanged";
inline constexpr std::string_view quitTimeChanged = "Player_QuitTimeChange";

// Events of currencies
inline constexpr std::string_view coinAmountChanged = "Player_MoneyChange";
inline constexpr std::string_view diamondAmountChanged = "Player_GoldUnBindChange";
inline constexpr std::string_view boundDiamondAmountChanged = "Player_GoldBindChange";
inline constexpr std::string_view guildContributionChanged = "Guild_GongXianChange";
inline constexpr std::string_view guildScoreChanged = "Guild_JiFenChange";
inline constexpr std::string_view starSoulExpChanged = "RefeshMainPanelXZRedPoint";
inline constexpr std::string_view darkFlameDustChanged = "AnYanEquip_RefreshCoinNum";
inline constexpr std::string_view dragonFireChanged = "DragonFireEquip_RefreshCoinNum";

inline constexpr std::string_view known = "PlayerKnown";        // the player's whole record has come
inline constexpr std::string_view levelled = "PlayerLevelled";  // a new level: all screens are drawn anew
inline constexpr std::string_view weddingChanged = "PlayerWeddingChanged";

}  // namespace layer::PlayerInfo
