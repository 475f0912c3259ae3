// What a draw has brought.
#pragma once

#include <vector>

#include "engine/render/Texture.h"
#include "game/frame/NamePage.h"
#include "game/gacha/effect/BloomingDialogList.h"

namespace game {

class GachaResultDialog : public NamePage {
 public:
  enum class Result { NONE, OK, NG, COMMON, BLOOMING_INFO };  // OK draws again, NG closes
  Result result = Result::NONE;
  engine::OrderedMap<int, int> start_blooming;
  bool RunOk = true, isIgnoreCardDetail_ = false, isIgnoreOkSoundEffect_ = false, IsTutorialMode = false,
       isPushedInstantlyShowThumnails_ = false, BloomingResultOn = false;
  BloomingDialogList bloomingDialogList;

  void InitResult(int resultCount_, bool isWithOmake_) {}
  void SetThumbnailInfo(int index, int textureNo, bool itemFlag, bool isEnableNewMark, int cardID,
                        bool isToGiftBox, int itemId, int itemCnt, engine::TexturePtr img, int mny,
                        int bloomingVal) {}
  void SetDrawRunButton(bool isOffered) { RunOk = isOffered; }
  void setBloomingResultFlag(bool flag) { BloomingResultOn = flag; }
  void SetIsIgnoreCardDetail(bool flag) { isIgnoreCardDetail_ = flag; }
  void SetIsIgnoreOkSoundEffect(bool flag) { isIgnoreOkSoundEffect_ = flag; }
  void SetIsDispTutorialNotice(bool flag) { IsTutorialMode = flag; }
  void SetPushInstantlyShowThumnails(bool flag) { isPushedInstantlyShowThumnails_ = flag; }
  void onPushInstantlyShowThumnails() { isPushedInstantlyShowThumnails_ = true; }
  void SetActiveBackGround(bool isActive) {}
};

}  // namespace game
