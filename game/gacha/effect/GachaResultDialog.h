// What a draw has brought: one result, ten, or any other number in pages of ten.
//
//   dialog->InitResult(count, withBonus);
//   dialog->SetThumbnailInfo(0, ...);   // for each of them
//   co_await dialog->Drive();           // then read m_CommonStatus and result
#pragma once

#include <vector>

#include "engine/render/Camera.h"
#include "game/frame/SubScene.h"
#include "game/gacha/effect/BloomingDialogList.h"
#include "game/gacha/effect/GachaIcon.h"

namespace game {

class GachaResultDialog : public SubScene {
 public:
  using GachaIcon = game::GachaIcon;
  enum class Result { NONE = 0, OK = 1, NG = 2, COMMON = 3, BLOOMING_INFO = 4 };  // OK draws again, NG closes

  Result result = Result::NONE;                 // stays so when the back key closes it
  engine::OrderedMap<int, int> start_blooming;  // how far each card had bloomed before the draw
  bool RunOk = true;                            // another draw is offered
  bool isIgnoreCardDetail_ = false, isIgnoreOkSoundEffect_ = false;
  bool IsTutorialMode = false;
  bool isPushedInstantlyShowThumnails_ = false;
  bool BloomingResultOn = false;  // these two are kept for the caller
  BloomingDialogList bloomingDialogList;

  // --- GachaResultDialog.cpp: what it is told, and how it ends ---

  void InitResult(int resultCount_, bool isWithOmake_);
  // `bloomingVal` is how far the card has bloomed with this copy, or 99 and more for a copy that became
  // items.
  void SetThumbnailInfo(int index, int textureNo, bool itemFlag, bool isEnableNewMark, int cardID,
                        bool isToGiftBox, int itemId, int itemCnt, engine::TexturePtr img, int mny,
                        int bloomingVal);
  void SetDrawRunButton(bool isOffered) { RunOk = isOffered; }
  void setBloomingResultFlag(bool flag) { BloomingResultOn = flag; }
  void SetIsIgnoreCardDetail(bool flag) { isIgnoreCardDetail_ = flag; }
  void SetIsIgnoreOkSoundEffect(bool flag) { isIgnoreOkSoundEffect_ = flag; }
  void SetIsDispTutorialNotice(bool flag) { IsTutorialMode = flag; }
  void SetPushInstantlyShowThumnails(bool flag) { isPushedInstantlyShowThumnails_ = flag; }
  void onPushInstantlyShowThumnails() { isPushedInstantlyShowThumnails_ = true; }
  void SetActiveBackGround(bool isActive);

  Step Drive() override;
  bool IsFullScreen() const override { return false; }

 private:
  static constexpr int PAGE = 10, TURNED_INTO_ITEMS = 99;

  struct Entry {
    int textureNo = -1;  // below 1 there is nothing to show
    bool isItem = false, isNew = false;
    int cardID = 0, itemId = 0, itemCnt = 0, mny = 0, bloomingVal = 0;
    engine::TexturePtr img;
  };
  struct Window {
    Ref<engine::Node> tf;
    Ref<engine::Animator> anim;  // on the node that holds all the parts
    Ref<engine::Label> InfoText;
    std::vector<GachaIcon> gachaIcons;
    std::vector<Ref<UIOCommonButton>> buttons;
  };

  void SetUp() override;
  Window BindWindow(const char* name, int cells);
  void onPushThumbButton(int cell);
  Step CloseStep(Window* window);
  bool TakeBackKey();
  bool TakeResult() const;
  Step CardDetailStep(int card_id);
  int MaxBlooming(int card_id) const;
  int resultCount() const { return static_cast<int>(m_Entries.size()); }

  // --- GachaResultWindows.cpp: the three windows and their cells ---

  Step SingleStep();
  Step TenStep();
  Step MultiPageStep();
  Step OpenWindow(Window* window);
  void FillCells(Window& window);
  void FillCell(GachaIcon& cell, const Entry& entry);
  void ShowItemsInstead(const GachaIcon& cell, int card_id);
  Step AppearEachCardThumbnail(const GachaIcon* cell);
  Step AppearPage(Window* window);
  void ShowInfoText(const Window& window) const;
  void SetDrawButton(const Window& window, const char* closePath);
  void ShowButtons();
  void OnDialogPageChanged(int way);

  std::vector<Entry> m_Entries;
  bool isWithOmake = false;
  Window gachaResultSingle, gachaResult, gachaResult_Count;
  int pageCount = 1;  // the present one
  bool isCardDetail_ = false;
  int selectedThumbIndex_ = 0;
  Ref<engine::Camera> m_UICamera, m_EFCamera;
  Ref<engine::Node> m_UICanvas;
};

}  // namespace game
