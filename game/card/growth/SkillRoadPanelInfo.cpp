/*
 * Shows what one panel gives, in a window that grows when the panel brings a skill. Set has to
 * come first: it has GiftOf turn the panel's fields into a heading, a sign and perhaps a skill,
 * then fills the window from these. Drive plays the window in, waits until it is dismissed and
 * plays it out.
 */
#include "game/card/growth/SkillRoadPanelInfo.h"

#include "game/card/data/MActiveSkill.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/card/growth/PanelButton.h"
#include "game/concert/data/MConcertSkill.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(SkillRoadPanelInfo);

namespace {

using namespace road;

// An empty name leaves the heading blank. namesSkill is false where the skill's text is wanted but
// not its name.
struct PanelGift {
  std::string name;
  Sign sign;
  Row<const SkillOne> skill;
  bool namesSkill = true;
};

// Only the large window tells of a skill; a skill's rise then has no heading of its own.
PanelGift GiftOf(const Panel& panel, bool isLarge, bool hasMovie) {
  // The first field that is set wins, so the order below is the ranking for a panel with several.
  // With item_skill_id 5 and lvup_active_skill 2 the window is large, yet it tells of the rise,
  // under a blank heading.
  const MasterData& master = *MasterData::Get();
  const MUtility& texts = MasterData::Texts();
  const auto small = [isLarge](std::string name) { return isLarge ? "" : name; };
  const auto rises = [](const std::string& value) { return Format(STR_TABLE::SYS_FMT_STATUSUP(), value); };
  if (panel.skill_id >= 1)
    return {"學得特殊技能", {PANEL_IMG_PASSIVE_SKILL_GET}, master.mPassiveSkill->Get(panel.skill_id)};
  if (const int id = panel.lvup_active_skill; id >= 1)
    return {
        small(STR_TABLE::SKILL_NAME_LIVE_SKILL()), {PANEL_IMG_LIVE_SKILL_UP}, master.mActiveSkill->Get(id)};
  if (const int id = panel.lvup_passive_skill; id >= 1)
    return {small(STR_TABLE::SKILL_NAME_PASSIVE_SKILL()),
            {PANEL_IMG_PASSIVE_SKILL_UP},
            master.mPassiveSkill->Get(id),
            false};
  if (const int id = panel.lvup_concert_skill; id >= 1)
    return {small(STR_TABLE::SKILL_NAME_CONCERT_SKILL()),
            {PANEL_IMG_CONCERT_SKILL_UP},
            master.mConcertSkill->Get(id)};
  if (panel.item_skill_id >= 1)
    return {"獲得裝備技能", {PANEL_IMG_PASSIVE_SKILL_GET}, master.mPassiveSkill->Get(panel.item_skill_id)};
  if (panel.skill_slot_plus >= 1) return {"技能裝備欄解放", {PANEL_IMG_SKILL_SLOT}};
  // The slot says which of the sign's four texts takes the number, and it doesn't follow the order
  // of the values: melody uses 2, rhythm 1 and harmony 3.
  if (panel.param1_plus >= 1)
    return {rises(texts.melody_name()), {PANEL_IMG_PARAM1_UP, 2, panel.param1_plus}};
  if (panel.param2_plus >= 1)
    return {rises(texts.rhythm_name()), {PANEL_IMG_PARAM2_UP, 1, panel.param2_plus}};
  if (panel.param3_plus >= 1)
    return {rises(texts.harmony_name()), {PANEL_IMG_PARAM3_UP, 3, panel.param3_plus}};
  // These three end the search with an empty gift, whatever else the panel sets further down.
  if (panel.param4_plus >= 1 || panel.param5_plus >= 1 || panel.param6_plus >= 1) return {};
  if (panel.level_limit_plus >= 1)
    return {STR_TABLE::SKILL_NAME_LEVEL_UP(), {PANEL_IMG_LV_UP, 4, panel.level_limit_plus}};
  if (panel.nexus_limit_plus >= 1) return {STR_TABLE::SKILL_NAME_TRUST_UP(), {PANEL_IMG_TRUST_UP}};
  if (panel.partner_chara_trust >= 1) return {"羈絆上限ＵＰ", {PANEL_IMG_CHARA_TRUST_UP}};
  if (panel.open_chara_story >= 1) return {"故事解放", {PANEL_IMG_STORY}};
  // hasMovie belongs to the card and not to the panel, so it catches any panel of such a card that
  // gets this far; the fields above must be asked first.
  if (hasMovie) return {"影片解放", {PANEL_IMG_MOVIE}};
  if (panel.change_image >= 1) return {STR_TABLE::SKILL_NAME_IMAGE()};
  if (panel.partner_chara_story >= 1) return {"對話活動", {PANEL_IMG_STORY}};
  return {};
}

}  // namespace

void SkillRoadPanelInfo::SetUp() {
  RaiseCameras();
  windowAnim_ = Need<Animator>("UICanvas/PanelInfo");
  Need<Button>("UICanvas/CloseButton")->SetOnClick([this] { m_IsClosed = true; });
}

void SkillRoadPanelInfo::Set(int card_id, const Panel& data) {
  const Row<MCard::One> card = MasterData::Get()->mCard->Get(card_id);
  const bool isLarge = data.skill_id > 0 || data.item_skill_id > 0;
  const PanelGift gift = GiftOf(data, isLarge, card && card->movie_id >= 1);
  const Ref<Node> window = windowAnim_->GetNode(), skill = window->Need("Skill"),
                  icon = window->Need("PanelIcon");
  window->Need<Label>("txt_PanelName")->SetText(gift.name);
  window->Need<Label>("txt_PanelInfo")
      ->SetText(data.InfoKey().empty() && gift.skill ? "" : growth::GiftWords(data));
  growth::SetUpNum(*icon, "txt_Text", gift.sign.slot, Format("＋{0}", gift.sign.value));
  LoadAddressableTexture(OwnLoader(), icon->Get<RawImage>(),
                         growth::PanelAddress(gift.sign.kind, data, card ? card->chara_id : 0));
  if (!isLarge) return;
  skill->SetActive(true);
  // The height is added to what is there, so a second Set on the same window would make it grow
  // again.
  window->SetHeight(window->Height() + skill->Height());
  skill->Need<Label>("txt_SkillName")->SetText(gift.skill && gift.namesSkill ? gift.skill->name : "");
  skill->Need<Label>("txt_SKillInfo")->SetText(gift.skill ? gift.skill->LineInfo() : "");
}

// The close button, the back key or ProcCommon ends the wait. ProcCommon is tested last, so it
// isn't called in a frame in which one of the others has already ended it.
Step SkillRoadPanelInfo::Drive() {
  co_await UIHelper::WaitAnimation(windowAnim_, "In");
  // The back key means this window, not the page behind it.
  while (!m_IsClosed && !Util::IsPressEscape() && !ProcCommon()) co_await NextFrame();
  co_await UIHelper::WaitAnimation(windowAnim_, "Out");
}

}  // namespace game
