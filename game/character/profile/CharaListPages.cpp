/*
 * Switches the screen between its pages and fills the one about the person. ChangeWindow is the
 * way from page to page: it makes the requested mode the current one, hides the old page, has
 * InitWindow fill the new one from DisplayedCharaID and lets it appear. UIFade acts on whatever
 * page is current, so the mode must be set before it runs. InitWindow plays no animation, which
 * lets other code call it merely to refresh a page.
 */
#include "game/character/profile/CharaListTest.h"

#include "engine/ui/Label.h"
#include "game/frame/Common.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MSchoolTable.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr Vec3 FIGURE_PLACE{-2, -126, 0};
constexpr float FIGURE_SCALE = 18, MIX = 0.2f;

}  // namespace

// --- Which page shows ---

void CharaListTest::UpdateTabButton(TabMode page) {
  // The button of the current page goes away and the others stay. An index in Tab is also a
  // TabMode value, so the buttons must be kept in that order.
  for (std::size_t tab = 0; tab < Tab.size(); ++tab) Tab[tab]->SetActive(static_cast<TabMode>(tab) != page);
}

void CharaListTest::InitWindow(TabMode page) {
  GetWindow(page).tf->SetActive(true);
  m_Common->SetActiveTitle(page != TabMode::REWARD);
  if (page == TabMode::TRUST) InitTrustWindow();
  if (page == TabMode::VOICE) InitVoiceWindow();
  if (page == TabMode::PROF) InitProfileWindow();
  if (page == TabMode::REWARD) InitRewardWindow();
}

Step CharaListTest::ChangeWindow(bool withFade) {
  if (ProfileTabModeNow != ProfileTabModeNext) {
    // The exchange hands back the page being left while the mode already names the new one, as the
    // later UIFade needs.
    Page& old = GetWindow(std::exchange(ProfileTabModeNow, ProfileTabModeNext));
    UpdateTabButton(ProfileTabModeNow);
    if (withFade) co_await UIHelper::WaitAnimation(old.anim, "Out");
    old.tf->SetActive(false);
    InitWindow(ProfileTabModeNow);
    if (withFade) co_await UIFade("In");
    GetWindow(ProfileTabModeNow).anim->Play("Appear", 0);
  }
  // Runs even when the page stayed the same; it writes only if a voice was played since the last
  // save.
  SaveCharaVoiceReward();
}

Step CharaListTest::UIFade(const char* state) {
  for (const Ref<Animator>& part : {Character00.anim, TabAnim, LeftButtonAnim}) part->Play(state, 0);
  const Page& page = GetWindow(ProfileTabModeNow);
  co_await UIHelper::WaitAnimation(page.anim, state);
  // The page is switched off only after its animation has ended. Going "In" it must be active
  // already, which InitWindow sees to.
  page.tf->SetActive(std::string_view(state) == "In");
}

// --- Who this is ---

void CharaListTest::InitProfileWindow() {
  const auto chara = MasterData::Find(&MasterData::mChara, DisplayedCharaID);
  if (!chara) return;
  const Node& page = Parts(TabMode::PROF);
  // Birthday holds month and day as one number: 1225 gives 1225 / 100 % 100 = 12 and 1225 % 100 =
  // 25. Digits in front of the month would drop out.
  const std::pair<const char*, std::string> facts[] = {
      {"Region", chara->birthplace},
      {"Inst", chara->instrument},
      {"BD", Format("{0}月{1}日", chara->birthday / 100 % 100, chara->birthday % 100)},
      {"Constellation", chara->zodiac},
      {"BloodType", chara->blood_type},
      {"Height", Format("{0}cm", chara->height)},
      {"Hobby", chara->hobby},
      {"Talent", chara->sp}};
  for (const auto& [line, text] : facts) page.Need(line)->Need<Label>("Value")->SetText(text);
  page.Need<Label>("txt_CV")->SetText("CV." + chara->voice_actor);
  page.Need<Label>("label/txt_CharaName")->SetText(chara->name);
  page.Need<Label>("label/txt_CharaRuby")->SetText(chara->kana);
  if (const auto school = MasterData::Find(&MasterData::mSchoolTable, chara->school_id)) {
    const MUtility& texts = MasterData::Texts();
    page.Need<Label>("School/Label")->SetText(school->not_school_flag ? texts.affiliation() : texts.school());
    page.Need<Label>("School/Value")->SetText(school->name);
    const Ref<ImageControl> sign = page.Need<ImageControl>("bg_school");
    // An id without a picture of its own falls back to picture 0.
    sign->Change(school->id >= 0 && school->id < sign->GetMaxIndex() ? school->id : 0);
  }
  CreateProfileFigure(chara->sd_id);
}

void CharaListTest::CreateProfileFigure(int sd_id) {
  const Ref<Node> base = Parts(TabMode::PROF).Need("MiniChara");
  profSpineChara = SpineControl::Create(base, sd_id);
  Node& figure = *profSpineChara->m_Transform;
  figure.SetName(Format("CharaSdId_{0}", sd_id));
  figure.SetLocalPosition(FIGURE_PLACE);
  figure.SetLocalScale(FIGURE_SCALE);
  Util::SetLayer(figure, base->Layer());
  // The motion follows the instrument of the row found under sd_id, which need not be the
  // displayed member's. Instruments count from 1 and motions from 0, so 3 becomes 2; without a row
  // it is 0.
  const auto player = MasterData::Find(&MasterData::mChara, sd_id);
  profSpineChara->m_Spine
      ->Play(SpineMotion::Body::InstrumentsIdle(player ? player->instruments - 1 : 0, 0), true, MIX)
      .SetFace(SpineMotion::Face::f_default)
      .SetEyeAnim(true, false);
}

}  // namespace game
