/*
 * Turns the kind and id of a thing into its icon's address or its name, with one switch for each.
 * Some kinds share one icon or word from the master texts, and their id goes unused. The others
 * hand the id to an address function or look up a row in a table of their own.
 */
#include "game/assets/ItemLooks.h"

#include "game/assets/data/Address.h"
#include "game/card/data/MAssistCard.h"
#include "game/card/data/MCard.h"
#include "game/home/data/MMypageBg.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/mission/data/MAchievement.h"

namespace game::ItemType {
namespace {

// The table comes as a pointer to a member of MasterData, so one function serves tables with
// different row types, as long as a row has a name. An id without a row gives an empty text.
template <class Table>
std::string NameIn(std::shared_ptr<Table> MasterData::* table, int id) {
  const auto row = MasterData::Find(table, id);
  return row ? row->name : "";
}

}  // namespace

std::string GetIconAddress(int kind, int id) {
  const MUtility& texts = MasterData::Texts();
  switch (kind) {
    case MONEY:
      return Address::CommonIcon(texts.common_icon_money());
    case DIA:
      return Address::CommonIcon(texts.common_icon_dia());
    case CARD:
      return Address::CardIcon(id, 1);
    case ASSIST_CARD:
      return Address::AssistCardIcon(id);
    case ITEM:
      return Address::ItemIcon(id);
    case ACHIEVEMENT:
      return Address::AchievementToIcon(id);
    case VOICE:
      return Address::CommonIcon(texts.common_icon_voice());
    case STORY:
      return Address::CommonIcon(texts.common_icon_story());
    case FRIEND_POINT:
      return Address::CommonIcon(texts.common_icon_fp());
    case AVATAR:
      return Address::AvatarToIcon(id);
    case MUSIC:
      return Address::CommonIcon(texts.common_icon_music());
    case BACKGROUND:
      return Address::CommonIcon(texts.common_icon_bg());
    case POSTER:
      return Address::CommonIcon(texts.common_icon_poster());
    default:
      return "";
  }
}

// The two switches differ: VOICE, STORY and POSTER have an icon but no name, STAMINA a name but no
// icon. A new kind needs a case in both, or it falls to the empty text.
std::string GetItemName(int kind, int id) {
  const MUtility& texts = MasterData::Texts();
  switch (kind) {
    case MONEY:
      return texts.unit_text_money();
    case DIA:
      return texts.unit_text_dia();
    case CARD:
      return NameIn(&MasterData::mCard, id);
    case ASSIST_CARD:
      return NameIn(&MasterData::mAssistCard, id);
    case ITEM:
      return NameIn(&MasterData::mItem, id);
    case ACHIEVEMENT:
      return NameIn(&MasterData::mAchievement, id);
    case FRIEND_POINT:
      return texts.unit_text_friend_point();
    case AVATAR:
      return NameIn(&MasterData::mPlayerAvatar, id);
    case STAMINA:
      return texts.unit_text_stamina();
    case MUSIC:
      return NameIn(&MasterData::mGalleryMusic, id);
    case BACKGROUND:
      return NameIn(&MasterData::mMypageBg, id);
    default:
      return "";
  }
}

}  // namespace game::ItemType
