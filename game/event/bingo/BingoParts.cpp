/*
 * Serves the bingo screens with what they have in common: finding the rows of a sheet, writing
 * point counts, and letting a figure speak or fidget. Apart from the rows that LoadedSheet
 * inherits nothing is kept here; callers pass in the panel, loader or figure to work on.
 */
#include "game/event/bingo/BingoParts.h"

#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Texts.h"

namespace game::bingo {

bool LoadedSheet::FindSheet(int event_id, int sheetnum) {
  const MasterData& master = *MasterData::Get();
  // OrEmpty stands in for a missing table, so that the search can fail with false.
  return FindRows(OrEmpty(master.mBingorouletteGroup), OrEmpty(master.mBingorouletteSheets),
                  OrEmpty(master.mRouletteDrop), OrEmpty(master.mBingoDrop), event_id, sheetnum);
}

void LabelPoints(Node& panel) {
  panel.Need<Label>("txt_point")->SetText(STR_TABLE::EVENT_TXT_HAVE());
  panel.Need<Label>("txt_Total")->SetText(STR_TABLE::EVENT_TXT_TOTAL());
  panel.Need<Caption>("Btn_RewardList")->SetText(STR_TABLE::EVENT_TXT_TOTAL_POINT_REWARD());
}

void ShowPoints(Node& panel, int item_id) {
  const UserData& user = *UserData::Get();
  TextExtensions::SetScaledText(*panel.Need<Label>("txt_pointNum"),
                                Util::CommaString(user.HaveItemNum(item_id)));
  TextExtensions::SetScaledText(*panel.Need<Label>("txt_TotalpointNum"),
                                Util::CommaString(user.TotalItemNum(item_id)));
}

const MBingoMiniCharaVoice& Voices() {
  return OrEmpty(MasterData::Get()->mBingoMiniCharaVoice);
}

void PlaySystemVoice(const SubScene::AssetLoader& loader, int voice_id) {
  // Negative ids are silent too, and no address is made for them.
  if (voice_id > 0) Sound::Get()->LoadAndPlayVoice(loader, Address::SystemVoice(voice_id), false);
}

Step Fidget(Ref<VeldSpine> figure, std::string_view body) {
  using namespace SpineMotion;
  constexpr float SECONDS = 2.5f;
  // The motion plays once and gives way to idle after 2.5 seconds, whatever its length. The figure
  // is held by value, so it lasts through the wait. If the routine is stopped in between, the
  // return to idle does not happen and the next motion has to replace this one.
  figure->Play(body, false, globe::MIX).SetFace(Face::tojime).SetEyeAnim(false, false).SetMouthAnim(false);
  co_await Seconds(SECONDS);
  figure->Play(Body::idle, true, globe::MIX).SetFace(Face::f_default).SetEyeAnim(true, false);
}

}  // namespace game::bingo
