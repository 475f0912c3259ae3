/*
 * Shows one assist card in full: its values, its text, its skills and a large still. A setter
 * first notes where the card comes from: a slot, a card id or a guest. Drive then turns that into
 * a card id, a master row and, except for a guest, a card object, and hands over to MainStep. An
 * empty m_Card tells UpdateCardStatus to take the numbers from m_SupportUser. The same method
 * gathers the skill levels that UpdateSkillEquip reads, so it has to run first.
 */
#include "game/card/list/AssistCardDetail.h"

#include "game/card/data/MAssistSkill.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/SupportUser.h"
#include "game/player/UserData.h"
#include "game/ui/ImageControl.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(AssistCardDetail);

void AssistCardDetail::SetUp() {
  BindWindow("UICanvas/AssistCardDetail", "Tab/InfoButton", "Info");
  const auto& texts = MasterData::Texts();
  for (const char* path :
       {"Tab/InfoButton/On/Text", "Tab/InfoButton/Off/Text", "Info/Window/Label/txt_Label"})
    m_Window->Need<Label>(path)->SetText(texts.explanation());
  for (const char* path : {"Tab/SkillButton/On/Text", "Tab/SkillButton/Off/Text"})
    m_Window->Need<Label>(path)->SetText(texts.skill());
  // The nodes count from 1: index 0 is Skill1, index 3 is Skill4. They are kept so that
  // UpdateSkillEquip needn't look them up again.
  for (int i = 0; i < SKILL_NUM; ++i) {
    const Ref<Node> row = m_SkillNodes[i] = m_Window->Need(Format("Skill/Window/Skill{0}", i + 1));
    row->Need<Label>("Normal/SkillCategory")->SetText(texts.passive_skill());
    BindButton(row, "Disable", m_MainExec, MainExec::NO_SKILL_DIALOG);
  }
}

// Only notes the choice. Nothing is looked up before Drive, so an unknown slot shows up there and
// not here.
void AssistCardDetail::SetAssistCardSlot(int slot, DrawStatusType type) {
  m_DetailMode = DetailMode::CARD_SLOT;
  m_SelectCardSlot = slot;
  m_StatusType = type;
}

void AssistCardDetail::SetAssistCardID(int assist_card_id) {
  m_DetailMode = DetailMode::CARD_ID;
  m_SelectCardID = assist_card_id;
}

void AssistCardDetail::SetSupport(std::shared_ptr<const SupportUser> user) {
  m_DetailMode = DetailMode::SUPPORT;
  m_SupportUser = std::move(user);
}

Step AssistCardDetail::Drive() {
  if (m_DetailMode == DetailMode::SUPPORT && m_SupportUser) m_SelectCardID = m_SupportUser->m_AssistCardID;
  if (m_DetailMode == DetailMode::CARD_SLOT) {
    m_Card = UserData::Get()->GetHaveAssistCardFromSlotId(m_SelectCardSlot);
    if (!m_Card) co_return Util::Err(Format("NOT EXIST ASSIST CARD SLOT : {0}", m_SelectCardSlot));
    m_SelectCardID = m_Card->card_id;
  }
  m_AssistCardMaster = MasterData::Find(&MasterData::mAssistCard, m_SelectCardID);
  if (!m_AssistCardMaster) co_return Util::Err(Format("NOT EXIST ASSIST CARD ID : {0}", m_SelectCardID));
  // Made only after the master row is found. With this new card UpdateCardStatus can treat a bare
  // id like one of the player's cards.
  if (m_DetailMode == DetailMode::CARD_ID) m_Card = std::make_shared<HaveAssistCard>(m_SelectCardID, 0, 1, 0);
  co_await MainStep();
}

void AssistCardDetail::UpdateCardStatus() {
  const Ref<Label> level = m_Window->Need<Label>("Title/Lv/Text");
  if (m_Card) {
    level->SetText(WithCap(m_Card->Level, m_Card->MaxLevel()));
    ShowValues(ValuesOf(*m_Card));
    m_SkillLv = {m_Card->m_AssistSkill1Lv, m_Card->m_AssistSkill2Lv, m_Card->m_AssistSkill3Lv,
                 m_Card->m_AssistSkill4Lv};
  } else {
    const SupportUser& user = *m_SupportUser;
    const std::array values{user.m_AssistCardMelody, user.m_AssistCardRhythm, user.m_AssistCardHarmony};
    level->SetText(WithCap(user.m_AssistCardLv, user.m_AssistCardLvMax));
    // A guest's assist card comes with one set of values, which serves as both base and total.
    ShowValues({values, values});
    for (int i = 0; i < SKILL_NUM; ++i) m_SkillLv[i] = user.m_AssistSkillLevel.Get(i + 1);
  }
  const MAssistCardOne& card = *m_AssistCardMaster;
  // The master numbers count from 1 and the pictures from 0, so rarity 3 takes frame 2.
  m_Window->Need<ImageControl>("Title/Attr")->Change(card.instruments_type - 1);
  m_Window->Need<ImageControl>("Card/imgctl_frame")->Change(card.rarity - 1);
  m_Window->Need<Label>("Title/CardNameText")->SetText(card.name);
  m_Window->Need<Label>("Info/Window/txt_Info")->SetText(card.LineText());
  LoadAddressableAssistCardMiddle(Loader(), m_Window->Need<RawImage>("Card/Card"), m_SelectCardID);
}

void AssistCardDetail::UpdateSkillEquip() {
  const auto& skills = MasterData::Get()->mAssistSkill;
  for (int i = 0; i < SKILL_NUM; ++i) {
    // Without the table, or without a row for this card and place, the result is null and the row
    // is hidden.
    const Row<MAssistSkillOne> skill = skills ? skills->Get(m_SelectCardID, i + 1) : nullptr;
    Node& row = *m_SkillNodes[i];
    row.SetActive(skill != nullptr);
    if (!skill) continue;
    // At level 0 the Disable part replaces the Normal one, and a tap on it asks for the dialog in
    // ServeOwn.
    row.Need("Normal")->SetActive(m_SkillLv[i] > 0);
    row.Need("Disable")->SetActive(m_SkillLv[i] < 1);
    ShowSkill(*row.Need("Normal"), *skill, Format("{0} Lv{1}", skill->name, m_SkillLv[i]));
  }
}

// Not a coroutine itself: the canvas is already up when the call returns, and the caller waits on
// the step it gets back. The picture is cleared before the load, so that an earlier still doesn't
// linger.
Step AssistCardDetail::ZoomStep() {
  const Ref<Node> canvas = Need("FrontCanvas");
  const Ref<RawImage> picture = canvas->Need<RawImage>("Zoom/Image");
  canvas->SetActive(true);
  ClearPicture(picture);
  LoadAddressableAssistCardStill(Loader(), picture, m_SelectCardID);
  return WaitForZoomEnd(canvas);
}

Step AssistCardDetail::ServeOwn(MainExec) {
  PlaySe(Se::DISABLE);
  return SimpleDialogStep(
      DialogText(MasterData::Texts().common_confirmation(), MasterData::Texts().unacquired_skill()));
}

}  // namespace game
