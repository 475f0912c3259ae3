// What the player has already seen, read or put away for good. Each record is a file on the device;
// CreateInfo brings it in line with the tables after loading.
#pragma once

#include <compare>
#include <functional>
#include <vector>

#include "game/util/Date.h"

namespace game {
class MCampaignQuestLink;
class MChara;
class MTradeGoods;
class MypageBanner;
}  // namespace game

namespace game::records {

// Marks by id, in the order in which they came. An id may stand there twice: then both are set, and the first
// one counts.
class MarkList {
 public:
  struct One {
    int id = 0;
    bool mark = false;
  };
  std::vector<One> list;

  void Add(int id, bool mark) { list.push_back({id, mark}); }

 protected:
  void Set(int id);
  bool IsSet(int id) const;
  void Clear();  // the marks, not the ids
  bool Contains(int id) const;
  void KeepIf(const std::function<bool(int id)>& keep);
  void AddMissing(int id);
};

// Birthday stories, by character.
class PlayerBirthdayInfo : public MarkList {
 public:
  bool isPlayerBDMode = false;  // the member list is open for choosing a birthday story

  void CreateInfo(const MChara& characters);
  void SetRead(int chara_id) { Set(chara_id); }
  bool IsRead(int chara_id) const { return IsSet(chara_id); }
  void InitRead() { Clear(); }
  void SetNewIconMode(bool flag) { isPlayerBDMode = flag; }
};

// Big banners not to be shown again.
class BigBannerSkipInfo : public MarkList {
 public:
  void CreateInfo(const MypageBanner& banners);
  void SetSkip(int banner_id) { Set(banner_id); }
  bool IsSkip(int banner_id) const { return IsSet(banner_id); }
  void InitSkip() { Clear(); }
};

// Links after a performance, not to be shown again.
class CampaignLinkSkipInfo : public MarkList {
 public:
  void CreateInfo(const MCampaignQuestLink& links);
  void SetSkip(int id) { Set(id); }
  bool IsSkip(int id) const { return IsSet(id); }
  void InitSkip() { Clear(); }
};

// Goods on offer for a while that the player has looked at.
class LimitedTradeGoodsOpenInfo : public MarkList {
 public:
  void CreateInfo(const MTradeGoods& goods, const Date& now);
  void SetOpen(int goods_id) { Set(goods_id); }
  bool IsOpen(int goods_id) const { return IsSet(goods_id); }
  void InitOpen() { Clear(); }
};

// Cards whose pictures the gallery has shown.
class GalleryCardOpenInfo {
 public:
  std::vector<int> openedCardSlots, openedAssistSlots;

  void Reset();
  void AddCard(int slot);
  void AddAssistCard(int slot);
  bool IsOpenedCard(int slot) const;
  bool IsOpenedAssistCard(int slot) const;
};

// --- Sets of marks for the badges; the files are shop_checkflg.dat, scout_checkflg.dat and tmpchkavs.dat ---

enum class PaymentType { NONE = 0, DIA = 1, ITEM = 2 };

struct ShopCheckFlag {
  PaymentType Type = PaymentType::NONE;
  int Id = 0;
  auto operator<=>(const ShopCheckFlag&) const = default;
};
struct ScoutCheckFlag {
  int Id = 0;  // of gacha goods
  auto operator<=>(const ScoutCheckFlag&) const = default;
};
struct TempAvatarCheckFlag {
  int Id = 0;  // of a lent costume
  auto operator<=>(const TempAvatarCheckFlag&) const = default;
};

}  // namespace game::records
