#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/List.h"
#include "core/str.h"
#include "host/UIScene.h"

// The host's bridge: screens, texts, item facts and setup parameters.
namespace ScriptCallHost {

// Screens by name. One that is open already shows again. The layer is that of the camera, 0 to 3.
UIScene TryOpenUIScene(std::string_view name, int64_t chain, std::string_view modulePath = {},
                       int64_t layer = 0);
void TryAsyncOpenUIScene(std::string_view name, std::string_view modulePath, int64_t chain,
                         Callback<UIScene> opened = {}, int64_t layer = 0);
void TryShowUIScene(std::string_view name);
void TryHideUIScene(std::string_view name);  // keeps it
void TryCloseUIScene(std::string_view name);
UIScene FindUISceneByName(std::string_view name);      // shown or hidden
UIScene OnlyFindActiveUIScene(std::string_view name);  // shown
bool UIIsOpenByName(std::string_view name);

// After so many frames, whatever screens come and go.
void PostCallScriptFunction(Callback<> call, int64_t frames = 1);

// Texts by key; {0}, {1} and so on are the places of the arguments.
std::string GetStringByName(std::string_view key);  // "" when there is none
std::string Format(std::string_view text, std::initializer_list<Piece> arguments);
std::string FormatByName(std::string_view key,
                         std::initializer_list<Piece> arguments);  // the key when there is none
template <class... A>
std::string GetStringWithParams(std::string_view text, const A&... arguments) {
  return Format(text, {Piece(arguments)...});
}
template <class... A>
std::string String(std::string_view key, const A&... arguments) {
  return FormatByName(key, {Piece(arguments)...});
}
std::string GetNumberString(int64_t number);                 // as amounts are shown
std::string GetPercent(int64_t value, int64_t whole);        // "12.34%", rounded down
std::string GetAttrStr(int64_t attributeId, int64_t value);  // as values of that attribute are shown
std::string FromatTimeStrForBattleUIScene(int64_t seconds);
std::string GetBuffInfoString(int64_t buffId);  // what it does

// Short texts over the game view.
void ShowFloatText(std::string_view text);
void ShowFloatTextLimitNum(std::string_view text);  // only so many at a time
void ShowFloatErrorMessage(int64_t code);
void ShowMarquee(std::string_view text, int64_t times);
void ClearMarquee();
void ShowPopTwoSide(std::string_view text);
void ShowMarryNotice(std::string_view text);
void ShowLocalInfoText(std::string_view text);

// Facts of an item's row; 0 and "" without a row.
bool ExistItem(int64_t itemId);
std::string GetItemName(int64_t itemId);
std::string GetItemSDesc(int64_t itemId);
std::string GetItemIconTexture(int64_t itemId);
int64_t GetItemPinzhi(int64_t itemId);  // its quality
int64_t GetItemType(int64_t itemId);
int64_t GetItemDetailedType(int64_t itemId);
int64_t GetItemDetailedType2(int64_t itemId);
int64_t GetItemDetailedType3(int64_t itemId);
int64_t GetItemUseType(int64_t itemId);
int64_t GetItemUseParam1(int64_t itemId);
int64_t GetItemUseParam2(int64_t itemId);
int64_t GetItemUseParam3(int64_t itemId);
int64_t GetItemOrder(int64_t itemId);
int64_t GetItemBagType(int64_t itemId);
int64_t GetItemMaxBuyLimit(int64_t itemId);

// What a skill or an attribute shows; the fallback without a row.
std::string GetSkillSkillIcon(int64_t skillId, std::string_view fallback = {});
std::string GetSkillSkillNameString(int64_t skillId);
std::string GetSkillSkillInfoString(int64_t skillId, std::string_view fallback = {});
std::string GetAttributeInfoInfoStringWithInfoCorr(int64_t attributeId);

// At the parent's origin and in its own size; empty when it can't be loaded.
Node SyncLoadUIPrefab(std::string_view prefab, Node parent);
void AddUIEmotion(Node parent, int64_t emotionId);

// Item cells come from a pool and go back to it.
Node GetItem(Node parent);
void ReleaseItem(Node cell);
void ReleaseAllItemChild(Node parent);

// The game's setup by key.
int64_t GetGlobalSetupParam(std::string_view key, int64_t fallback = 0);
std::string GetGlobalSetupTextParam(std::string_view key);
const List<List<int64_t>>& GetGlobalSetupTextParam2(std::string_view key);
inline int64_t GetGlobalSetupTextParam2ByIndexIJ(std::string_view key, int64_t i, int64_t j) {
  return GetGlobalSetupTextParam2(key)[i][j];
}

// Films. The kind is that of the screen that shows the item; "" when it has none there.
std::string CheckItemCinematic(int64_t itemId, int64_t screenKind);
void PlayCinematic(std::string_view name, Callback<> end);

int64_t GetCurrentSceneMapAI();
int64_t GetScriptTime(std::string_view text);  // of "2026-08-01 09:30:00" on this device; -1: it is no time
int64_t GetGuideId();                          // the guide that runs; 0 none

// What PlayerInfo::HostCallCheckCurrencyEnough found.
void CheckCurrencyResultCall(int64_t code, int64_t diamonds);

// The server ended the game: back to the login with its reason, or on to new resources.
void ShowGoLogin(std::string_view text);
void BeginUpdateResource(int64_t reason);

// Panels that keep the player from tapping on.
void ShowWait4Click();
void CloseSampleWait();

}  // namespace ScriptCallHost
