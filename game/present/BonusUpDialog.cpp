/*
 * Shows up to five characters with their performance bonus before and after, and waits for the OK
 * button. SetUp collects the rows and hides them, AddChara fills and shows the next one, and Drive
 * keeps the window out of sight until m_Reserve is empty. AddChara has to come after SetUp: as
 * long as there are no rows it returns at once.
 */
#include "game/present/BonusUpDialog.h"

#include "game/master/BonusText.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/ui/WaitForOk.h"

namespace game {

ENGINE_COMPONENT(BonusUpDialog);

void BonusUpDialog::SetUp() {
  constexpr int ROWS = 5;
  DialogScene::SetUp();
  _animator = Need<Animator>("UICanvas/BonusUpDialog/window");
  for (int number = 1; number <= ROWS; ++number)
    _unitList.emplace_back(_animator->Need(Format("Bonus{0}", number)))->SetActive(false);
}

void BonusUpDialog::AddChara(int charaID, int beforeBonus, int afterBonus) {
  const auto chara = MasterData::Find(&MasterData::mChara, charaID);
  // An unknown ID uses up no row, and a sixth character is left out instead of running past the
  // end of the list.
  if (!chara || _charaCount == _unitList.size()) return;
  Node& row = *_unitList[_charaCount++];
  row.SetActive(true);
  LoadAddressableMiniCharaIcon(OwnLoader(), row.Need<RawImage>("Chara/Icon"), charaID);
  row.Need<Label>("Chara/txt_Name")->SetText(chara->name);
  row.Need<Label>("ChangeNumber/txt_Before")->SetText(Util::ToPerformanceBonusString(beforeBonus));
  row.Need<Label>("ChangeNumber/txt_After")->SetText(Util::ToPerformanceBonusString(afterBonus));
}

Step BonusUpDialog::Drive() {
  _animator->Need<Label>("label/txt_Title")->SetText(MasterData::Texts().free_practice18());
  _animator->Need<Label>("txt_Info")->SetText(MasterData::Texts().free_practice20());
  _animator->Play("Out", 1);  // unseen until the faces are there
  while (m_Reserve.Any()) co_await NextFrame();
  PlaySe(Se::MENU);
  co_await Open(_animator);
  co_await WaitForOk(_animator->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
  PlaySe(Se::CHOICE);
  co_await Close(_animator);
}

}  // namespace game
