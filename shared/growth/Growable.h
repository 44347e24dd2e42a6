#pragma once
#include <optional>
#include <string>

#include "core/Function.h"
#include "core/Registered.h"
#include "shared/attributes/PropertyList.h"
#include "shared/gains/CardEffect.h"
#include "shared/gains/GrowthInWords.h"
#include "shared/growth/GrowthRecord.h"
#include "shared/models/PlacedModel.h"

namespace layer {

class Growth;

// One card for whatever grows, told in the source of its feature:
//
//   const Growable kind{{.number = WhatGrows::HolyShield, .model = model, .changes = changes}};
//
// Previews of items, showcases, upgrade cards, repeated gains and battle values ask it. What a kind leaves
// out isn't shown. What grows like pets writes none of it: Growth tells it from the GrowthKind.
class Growable : public Registered<Growable> {
  template <class Signature>
  struct Answer;
  template <class R, class... A>
  struct Answer<R(A...)> : Function<R(A...)> {  // nothing where it is left out
    using Function<R(A...)>::Function;
    R operator()(A... a) const { return *this ? Function<R(A...)>::operator()(std::forward<A>(a)...) : R(); }
  };

 public:
  // An item that stands for one, or for a piece of one.
  struct Item {
    int64_t type = 0, detailedType = 0;  // 0: any
    bool isPiece = false;
    std::optional<Pattern::Kind> figure = {};  // in place of that of its kind
    bool isFigure = false;                     // the figure belongs to the item's own id
  };

  // A place for a skill, as the row of all places shows it.
  struct Place {
    bool isShown = true, isOpen = false;
    int64_t type = 0, skill = 0, level = 0;
    std::string opens = {};  // when it does
  };

  // What the player gets in place of a second one.
  struct DuplicateOffer {
    std::string asks = {};  // in place of the usual question
    List<ItemCellData> gives = {};
  };

  enum Moment { grows, learns, raisesSkill };
  // The stars that light up in a row, and how many there are.
  struct Stars {
    int64_t lit = 0, all = 0;
  };

  struct Definition {
    WhatGrows number = {};
    Growth* growth = nullptr;  // the engine of what grows like pets

    Answer<std::string(int64_t id)> name = {};
    std::optional<Pattern::Kind> figure = {};
    Answer<int64_t(int64_t id)> modelId = {};

    // The items that are one, with their rarity (from 0: A to SSS) and element, and how their figure differs.
    List<Item> items = {};
    Answer<std::optional<int64_t>(int64_t id)> rarity = {}, element = {};
    Answer<void(Pattern& figure)> previews = {};

    // When it has grown.
    Answer<std::optional<PlacedModel>(int64_t id, Moment moment)> model = {};
    Answer<GrowthInWords(const GrowthShowcaseManager::GrownSubject& arrived)> changes = {};
    Function<Stars(const GrowthRecord& record)> stars = {};  // unless its record tells them
    Answer<Rows(int64_t id)> rebirth = {};                   // the attributes that it adds

    // Its places for skills.
    std::string_view placeOpened = {};
    Answer<List<Place>()> places = {};
    Answer<std::optional<PlacedModel>()> spirit = {};  // who has them

    // Items that are used for it, by their UseType: cards that raise one at once, and what gives one.
    int64_t cards = 0;
    Answer<CardTarget(int64_t id)> cardTarget = {};
    Answer<void(int64_t id, int64_t tab, Callback<> back)> open = {};  // where the player sees it rise
    List<int64_t> givers = {};
    Answer<std::optional<DuplicateOffer>(int64_t itemId)> again = {};

    // By the number that the server gives what came once more. Unless told otherwise its card shows.
    List<int64_t> rewards = {};
    Function<void(int64_t reward, int64_t id, int64_t pieces, Callback<> back)> rewarded = {};

    // Attributes that stand for others: a share, in 1/10000, of what it adds. And what the attribute 154
    // raises.
    int64_t firstShare = 0, lastShare = -1;
    Answer<PropertyList(int64_t attributeId, double share)> shares = {};
    Answer<PropertyList()> soul = {};
  };

  explicit Growable(Definition definition, std::source_location at = std::source_location::current());

  // `nothing`, which leaves all out, where no kind is meant.
  static const Definition nothing;
  static const Definition& of(WhatGrows number);
  static const Definition& ofCard(int64_t useType);
  static const Definition& ofGiver(int64_t useType);
  static const Definition& ofReward(int64_t number);
  struct KindOfItem {
    const Definition& kind;
    Item item = {};
  };
  static KindOfItem ofItem(int64_t itemId);

  const Definition definition;
};

// The engine of pets, wings or mounts.
Growth& growthOf(WhatGrows kind);

}  // namespace layer
