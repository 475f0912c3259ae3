// What the five card tools have in common: they step through a table's cards, one at a time, and show their
// pictures. Their templates stand on Prefab/Debug/CardBrowser.
#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/debug/cards/data/CardLists.h"
#include "game/debug/kit/CardPictures.h"
#include "game/debug/kit/DebugTool.h"

namespace game {

class HaveCard;
class MSkillRoad;

class CardBrowser : public DebugTool {
 protected:
  using SortType = cardtools::SortType;
  static constexpr char GIFT_COMMENT[] = "在Debug中獲得";

  // Those up to SHOW_UI are served here; each tool has buttons for some of the rest.
  enum class MainExec {
    NONE,
    CLOSE,
    SORT,
    NUMBER,
    LOAD_IMAGE,
    AUTO_LOAD,
    HIDE_UI,
    SHOW_UI,
    BUS_EFFECT,
    FIRST_GET_EFFECT,
    GET_EFFECT,
    GET_CARD,
    GET_CARD_AS_GIFT,
    DROP_CARD,
    RESET_CARD,
    GROW_ALL_MAX,
    EDIT_BLOOM,
    EDIT_PANEL,
    EDIT_LEVEL,
    EDIT_TRUST,
  };

  void SetUp() override;
  Step MainStep() override;
  void BindCommands(std::initializer_list<std::pair<const char*, MainExec>> buttons);  // below "UI"
  void SetLine(const char* path, std::string_view text);                               // likewise

  virtual Step Serve(MainExec command) = 0;  // only while a card is shown
  virtual void UpdateCardInformation() = 0;  // likewise
  virtual std::vector<int> CraeteCardList() const;
  virtual const char* SortByIdLabel() const { return "排序：卡片編號"; }
  virtual bool KeepsCardWhenSorted() const { return true; }
  virtual CardPictures::Style PictureStyle() const { return {}; }
  virtual void LoadImage();

  int Entry() const { return m_CardList[m_CardIndex]; }
  void ShowEntry(int entry);  // the first one, if the list lacks it
  Row<MCardOne> Card() const;
  std::shared_ptr<HaveCard> Copy() const;  // the player's; every reading of the cards replaces it
  Row<MSkillRoad> Board() const;           // its skill road; an empty one when it has none

  std::string NumberLine() const;
  static std::string ReleaseText(const std::optional<Date>& date);

  Step BusEffect();
  Step Reveal(bool isMovie);
  static Step PushGift(int itemType, int id, std::string comment);

  MainExec m_MainExec = MainExec::NONE;
  SortType m_SortType = SortType::CARD_ID;
  std::vector<int> m_CardList;
  int m_CardIndex = 0;
  std::unique_ptr<CardPictures> m_Pictures;

 private:
  Step MainStepLoop();
  void UpdateSortLabel();
  void ChangeSortType(int direction);
  void ShowIndex(int index);
  void ToggleAutoLoad();

  int m_Step = 0;  // of SORT and NUMBER
  bool m_IsAutoLoad = false;
};

}  // namespace game
