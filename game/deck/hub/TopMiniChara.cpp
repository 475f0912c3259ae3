/*
 * Fills the arranging panel with standing figures, one for the heroine and one for each deck place
 * that has a card. Open turns the panel on and builds the figures from UserData; Close lets go of
 * them and turns it off. An empty pointer in HeroineSpine or MemberSpine means that nobody stands
 * there, and SetAlpha passes over it.
 */
#include "game/deck/hub/TopMiniChara.h"

#include "game/deck/hub/SDChara.h"
#include "game/frame/ScreenParts.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr float MIX = 0.2f;

SpineControl::Pointer Stand(Node& place, int chara_id, int sd_id) {
  SpineControl::Pointer figure = SpineControl::CreateCostume(&place, chara_id, sd_id);
  // The figure takes the layer of its place, so that it is drawn together with the panel around
  // it.
  Util::SetLayer(*figure->m_Transform, place.Layer());
  figure->m_Spine->Play(SpineMotion::Body::idle, true, MIX)
      .SetFace(SpineMotion::Face::f_default)
      .SetMouthAnim(false)
      .SetEyeAnim(true, false);
  return figure;
}

}  // namespace

TopMiniChara::TopMiniChara(Node& root)
    : HeroineButton(root.Need<UIOCommonButton>("btn_Change_Heroine/button_031_normal")),
      PosterButton(root.Need<UIOCommonButton>("btn_ChangePoster/button_031_normal")),
      tf(&root),
      HeroinePos(root.Need("member/icon_heroine/spine_parent")),
      HeroineOnOffButton(root.Need<UIOCommonSwitchButton>("btn_Display/button_031_normal")) {
  for (int place = 0; place < SLOT_MAX; ++place) {
    // The nodes count from 1 where the arrays count from 0: place 0 has btn_Change1 and
    // icon_001_member.
    MemberButton[place] = root.Need<UIOCommonButton>(Format("btn_Change{0}/button_031_normal", place + 1));
    MemberPos[place] = root.Need(Format("member/icon_{0:000}_member/spine_parent", place + 1));
  }
  HeroineOnOffButton->SetOnClick([this] { SwitchHeroineOnOff(); });
  PosterButton->GetNode()->SetActive(!Tutorial::SealPoster());
  tf->SetActive(false);
}

void TopMiniChara::Open() {
  tf->SetActive(true);
  ShowHeroine();
  ShowMembers();
}

void TopMiniChara::Close() {
  HeroineSpine = nullptr;
  MemberSpine = {};
  tf->SetActive(false);
}

void TopMiniChara::ShowHeroine() {
  const UserData* user = UserData::Get();
  const bool isShown = user->config.sddeck_heroine_display;
  HeroineOnOffButton->setSwitchFlag(isShown, false);
  HeroineButton->GetNode()->SetActive(isShown);
  // The heroine goes by character 0 and by the avatar she wears now. If she is switched off, her
  // figure is dropped and her change button goes with it.
  HeroineSpine = isShown ? Stand(*HeroinePos, 0, user->EquipPlayerAvatarSD()) : nullptr;
}

void TopMiniChara::ShowMembers() {
  const UserData* user = UserData::Get();
  const std::vector<SDDeck::One>& deck = user->m_SDDeck->m_CardSlot;
  // All places are emptied first, so one whose card is no longer found stays empty instead of
  // keeping its former figure.
  MemberSpine = {};
  // The shorter of deck and panel sets the limit, so neither is read past its end.
  for (std::size_t place = 0; place < std::min(deck.size(), MemberSpine.size()); ++place) {
    const auto card = user->GetHave(deck[place].m_SlotID);
    if (!card) continue;
    // While the tutorial seals the members' avatars, the one set in the deck is passed over and 0
    // is used.
    const int avatar = Tutorial::SealNonplayerAvatar() ? 0 : deck[place].GetAvatarId();
    MemberSpine[place] = Stand(*MemberPos[place], card->chara_id(), SDChara::FigureOf(card->master, avatar));
  }
}

void TopMiniChara::SwitchHeroineOnOff() {
  PlaySe(Se::TAB);
  // A reference into the config, so the flip has to come before SaveConfig and before ShowHeroine,
  // which reads the setting again.
  bool& isShown = UserData::Get()->config.sddeck_heroine_display;
  isShown = !isShown;
  LocalSave::SaveConfig();
  ShowHeroine();
}

void TopMiniChara::SetAlpha(float alpha) {
  if (HeroineSpine) HeroineSpine->m_Spine->SetAlpha(alpha);
  for (const SpineControl::Pointer& member : MemberSpine) {
    if (member) member->m_Spine->SetAlpha(alpha);
  }
}

}  // namespace game
