/*
 * Tells what newly opened panels have brought, in one of three windows. Set must run before Drive:
 * it sorts the panels into those that raise a value and the rest, picks the window by which sorts
 * occur, fills it and keeps it in dialogAnim_, which Drive then opens and closes. The new values
 * are read from the card as it stands, so the caller must have noted `before` ahead of opening the
 * panels.
 */
#include "game/card/growth/SkillRoadResultDialog.h"

#include "game/card/growth/PanelButton.h"
#include "game/card/growth/ValueRows.h"
#include "game/master/MUtility.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(SkillRoadResultDialog);

namespace {

bool RaisesValue(const Row<road::Panel>& panel) {
  return panel->param1_plus >= 1 || panel->param2_plus >= 1 || panel->param3_plus >= 1;
}

}  // namespace

void SkillRoadResultDialog::SetUp() {
  DialogScene::SetUp();
  // Set has not chosen a window yet, so the OK button is bound in each of them.
  for (const Ref<Node>& window : Need("UICanvas")->Children())
    BindButton(window, "Btn_OK/button_036_normal", m_IsClosed, true);
}

void SkillRoadResultDialog::Set(int slot_id, const std::vector<Row<road::Panel>>& data_list,
                                std::array<int, 3> before) {
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(slot_id);
  // For an empty list any_of is false and all_of is true, which leads to "OpenPluralPanel" with no
  // rows. A panel that raises a value and gives something else too counts as a raise and gets no
  // row.
  const bool hasValues = std::ranges::any_of(data_list, RaisesValue);
  const bool hasOthers = !std::ranges::all_of(data_list, RaisesValue);
  dialogAnim_ = Need("UICanvas")
                    ->Need<Animator>(!hasValues  ? "OpenPluralPanel"
                                     : hasOthers ? "OpenPluralPanel_2"
                                                 : "OpenStatusPanel");
  dialogAnim_->GetNode()->SetActive(true);
  if (!card) return;
  if (hasValues) {
    const char* const rows[] = {"StatusUp/Melody", "StatusUp/Rhythm", "StatusUp/Harmony"};
    const int after[] = {card->Melody(), card->Rhythm(), card->Harmony()};
    for (std::size_t i = 0; i < before.size(); ++i) {
      growth::ShowValueRow(*dialogAnim_->Need(rows[i]), Util::CommaString(before[i]),
                           Util::CommaString(after[i]), before[i] != after[i]);
    }
  }
  for (const Row<road::Panel>& panel : data_list) {
    if (!RaisesValue(panel)) AddPanelNode(*panel, card->chara_id(), !hasValues);
  }
}

void SkillRoadResultDialog::AddPanelNode(const road::Panel& panel, int chara_id, bool showsNumber) {
  constexpr int LEVEL_TEXT = 4;
  const road::PanelImage kind = road::GetPanelImgType(panel);
  if (kind == road::PANEL_IMG_NONE) return;
  const Ref<Node> list = dialogAnim_->Need("ScrollV/Content");
  // The line is switched on in the row that was last until now, so of three rows the first two get
  // one.
  if (list->ChildCount() > 0) list->Child(list->ChildCount() - 1)->Need("line_003")->SetActive(true);
  const Ref<Node> row = Instantiate(LoadTemplate("uioTool/Prefab/OpenPluralPanel/Node_PluralPanel"), list);
  const Ref<Node> icon = row->Need("PanelIcon");
  LoadAddressableTexture(OwnLoader(), icon->Get<RawImage>(), growth::PanelAddress(kind, panel, chara_id));
  // Slot 0 is none of the four texts, so all are emptied; a number shows only for a raised level
  // limit, and only in the window without values.
  growth::SetUpNum(*icon, "txt_Text", showsNumber && kind == road::PANEL_IMG_LV_UP ? LEVEL_TEXT : 0,
                   "＋" + Util::CommaString(panel.level_limit_plus));
  row->Need<Label>("txt_PanelAll")->SetText(growth::GiftWords(panel));
}

Step SkillRoadResultDialog::Drive() {
  PlaySe(Se::OPEN);
  co_await Open(dialogAnim_);
  while (!m_IsClosed && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::CATEGORY_OK);
  co_await Close(dialogAnim_);
}

}  // namespace game
