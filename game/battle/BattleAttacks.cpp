/*
 * Plays the band's turn before the audience, as coroutines that wait for sounds, effects and
 * cut-ins. SingleSkillStep and RoleSkillStep both collect the turn's gains first and end in
 * PerformStep, which starts the motions, shows the effects and takes the damage off the listeners
 * in m_MobObj. RoleSkillStep runs through the bonuses before that: ShowOf picks pictures and
 * voice, CommandRoleEffect shows them and, when given members, goes on to the panels of
 * StyleBonusCutin.
 */
#include "game/battle/Battle.h"
#include "game/util/Kinds.h"
#include "game/util/Objects.h"
#include "game/util/Pictures.h"

namespace game {

namespace {

namespace Body = SpineMotion::Body;

struct Bonus {
  int bit, factor;
};
// In the order in which they are shown.
constexpr Bonus BONUSES[] = {{StyleBonus::Solo, StyleFactor::SOLO_BONUS},
                             {StyleBonus::Melody, StyleFactor::MELODY_BONUS},
                             {StyleBonus::Rhythm, StyleFactor::RHYTHM_BONUS},
                             {StyleBonus::Harmony, StyleFactor::HARMONY_BONUS}};

// Indexed by place: the first member stands in the middle, the second on the left, the third on
// the right.
constexpr float PANEL_X[] = {0, -460, 460};
constexpr float PANEL_LEAN = 3.f / 460, SIDE_PANEL_SCALE = 0.94f;  // degrees a pixel

}  // namespace

// --- Without a bonus one after the other, with one all together ---

Step Battle::SingleSkillStep() {
  co_await TurnGains();
  co_await PlayMarmonyMake();
  // Each style performs alone, so a listener takes a separate hit for each and reacts to that
  // style's own command.
  for (const StyleOrder::One& style : m_StyleOrder.m_Styles)
    co_await PerformStep({style}, style.m_CommandType);
}

Step Battle::RoleSkillStep() {
  const int speaker = m_StyleOrder.m_Styles.front().m_Chara->m_Card->chara_id;
  for (const Bonus& bonus : BONUSES) {
    if (!m_StyleOrder.Has(bonus.bit)) continue;
    m_Score.m_StyleFactor.push_back(bonus.factor);
    // Solo gets the members just when it is the whole of m_StyleBonus; the other bonuses get them
    // whenever they are set. With Solo and Melody, Solo passes an empty list and goes without
    // panels, then Melody shows them.
    const bool isLast = bonus.bit != StyleBonus::Solo || m_StyleOrder.m_StyleBonus == StyleBonus::Solo;
    co_await CommandRoleEffect(ShowOf(bonus.bit, speaker), isLast ? OrderedMembers() : std::vector<int>());
  }
  if (m_StyleOrder.Has(StyleBonus::Rhythm)) {
    for (const std::shared_ptr<LiveMob>& mob : m_MobObj) CreateExciteEffect(*mob);
  }
  co_await TurnGains();
  co_await PlayMarmonyMake();
  co_await PerformStep(m_StyleOrder.m_Styles, CommandType::HARMONY);
}

// Those whom the melodies have drawn come in time to hear them.
Step Battle::TurnGains() {
  // The count is read once, before the new listeners raise m_MobCount.
  for (int left = UpdateMobCount(); left > 0; --left) CreatePhase1MobAtract();
  AddTp(m_StyleOrder.m_AddTp, true);
  m_StyleOrder.ResetAddTp();
  co_await WaitAppearMob();
}

// The styles come by value, so the coroutine keeps its own copy across the waits. The reaction
// goes on to MobDamage, which turns it into the listeners' motion.
Step Battle::PerformStep(std::vector<StyleOrder::One> styles, int reaction) {
  PlayAlong(m_PlayerObj->SetBody(Body::violin_L, true, SpineUnit::MIX), 0);
  for (const StyleOrder::One& style : styles)
    PlayAlong(m_CharaObj[style.m_CharaIndex()]->Loop(PlayingMotion(*style.m_Chara)),
              1 + style.m_CharaIndex());
  co_await WaitForSeconds(0.5f);

  PlaySe(Se::ATTACK);
  for (const StyleOrder::One& style : styles) {
    const SpineChara& chara = *m_CharaObj[style.m_CharaIndex()];
    CreateAttackEffect(FitsMusic(chara) ? r_AttackAttrBaseObj : r_AttackBaseObj, chara, style.m_CommandType);
  }
  co_await WaitForSeconds(2);

  m_HpCanvasGroup->SetAlpha(1);
  // A listener takes one hit per call: each style has its own roll, and the sum is shown as one
  // number. Styles that yield 40, 30 and 50 make a single hit of 120.
  for (const std::shared_ptr<LiveMob>& mob : m_MobObj) {
    int damage = 0;
    for (const StyleOrder::One& style : styles) damage += Phase1Damage(style, *mob, DamageRoll());
    MobDamage(*mob, damage, false, reaction);
  }
  PlaySe(Se::DAMAGE);
}

std::string_view Battle::PlayingMotion(const StageCard& chara) {
  // Instruments count from 1, so 3 reads row 2 of the list. Zero, a negative or a too large number
  // falls back to row 0, which keeps the index in range.
  const bool isKnown = chara.m_Instruments >= 1 && chara.m_Instruments <= std::ssize(Body::InstrumentsList);
  return Body::InstrumentsList[isKnown ? chara.m_Instruments - 1 : 0][0];
}

// --- The show of a bonus ---

Battle::BonusShow Battle::ShowOf(int bonus, int chara_id) const {
  const MSystemVoice& voices = *MasterData::Get()->mSystemVoice;
  switch (bonus) {
    case StyleBonus::Melody:
      return {r_MelodyBonusObj, r_MelodyEffectObj, voices.GetMelodyBonus(chara_id), 0};
    case StyleBonus::Rhythm:
      return {r_RhythmBonusObj, r_RhythmEffectObj, voices.GetRhythmBonus(chara_id), 1};
    case StyleBonus::Harmony:
      return {r_HarmonyBonusObj, r_HarmonyEffectObj, voices.GetHarmonyBonus(chara_id), 2};
    default:
      // Solo lands here, and so would an unknown bonus. Its effect is null, which
      // CommandRoleEffect tests before creating one.
      return {r_SoloBonusObj, nullptr, voices.GetSoloBonus(chara_id), 3};
  }
}

Step Battle::CommandRoleEffect(BonusShow show, std::vector<int> members) {
  const auto blur = [this](bool isOn) {
    m_FrontCameraBlur->SetEnabled(isOn);
    m_PerspectiveEffectCamera->SetEnabled(!isOn);  // its effects stay sharp before the other one
    m_PerspectiveEffectCamera2->SetEnabled(isOn);
  };
  OfferCutinSkip(true);
  blur(true);
  const Ref<Node> band = CreateFittedOverlay(show.cutin);
  band->Need<Skeleton>("Spine")->Advance(0);
  PlaySe(Se::STYLE_BONUS);
  co_await WaitOrSkip(0.5f);

  // A skip in the first half second leaves out the effect; the voice is played either way.
  if (show.effect && !m_CutinSkip) CreateEffect(show.effect, Vec3(0), m_UIEffectLayer);
  PlayVoice(show.voice);
  co_await WaitOrSkip(2);

  Util::DestroyGameObject(band);
  blur(false);
  // Cleared between the two parts, so that a skip of the first does not carry over to the panels.
  m_CutinSkip = false;
  if (!members.empty()) co_await StyleBonusCutin(std::move(members), show.band);
  OfferCutinSkip(false);
}

// Their cards look out of the windows of the passing bus. A soloist has it to herself.
Step Battle::StyleBonusCutin(std::vector<int> members, int band) {
  m_StyleCutinLayer->SetActive(true);
  std::vector<Ref<Node>> panels;
  // One member gets the middle window alone, more get three windows. With two members the third
  // panel is made but not dressed; a fourth member would not be shown.
  const std::size_t windows = members.size() > 1 ? std::size(PANEL_X) : 1;
  for (std::size_t place = 0; place < windows; ++place) {
    panels.push_back(CreateCutinPanel(static_cast<int>(place)));
    if (place < members.size()) DressCutinPanel(*panels.back(), *m_Cards[members[place]]);
  }
  const Ref<Node> title = m_StyleCutinLayer->Need("Band");
  title->Get<ImageControl>()->Change(band);
  // The panels were added after the title, so it moves to the end of the children to lie over
  // them.
  title->SetIndex(m_StyleCutinLayer->ChildCount());
  title->SetLocalScale(std::max(m_UIEffectLayer->Width() / title->Width(), 1.f));  // from edge to edge
  m_Cover2DObj->SetActive(m_IsIPad);
  co_await WaitOrSkip(1.5f);
  m_Cover2DObj->SetActive(false);
  m_StyleCutinLayer->SetActive(false);
  for (const Ref<Node>& panel : panels) Util::DestroyGameObject(panel);
}

Ref<Node> Battle::CreateCutinPanel(int place) {
  const Ref<Node> panel = CreateOverlay(r_StyleBonusCutinObj, m_StyleCutinLayer);
  panel->SetAnchoredX(PANEL_X[place]);
  // The side panels lean by 3 degrees in opposite directions: x = -460 gives +3, x = 460 gives -3,
  // and the middle stays upright.
  panel->SetLocalAngles({0, 0, -PANEL_X[place] * PANEL_LEAN});
  if (place > 0) panel->SetLocalScale(SIDE_PANEL_SCALE);
  return panel;
}

void Battle::DressCutinPanel(Node& panel, const StageCard& chara) {
  // Brings the card's person into the window.
  const float shift =
      static_cast<float>(chara.m_ImageNo == 2 ? chara.m_Card->card_bg_pos_after : chara.m_Card->card_bg_pos);
  const auto dress = [&](const char* path, const PicturePtr& ground, const PicturePtr& still) {
    panel.Need(path)->SetActive(true);
    const Ref<Skeleton> skeleton = panel.Need<Skeleton>(path);
    SetSpineTexture(*skeleton, "cin_bg", ground);
    SetSpineTexture(*skeleton, "chara_still", still);
    const SkeletonBoneSet bone{skeleton, skeleton->FindBone("chara_still"), shift};
    bone.Update();
    // The bone is captured by value because it outlives this call. The result turns false once the
    // skeleton is gone with its panel.
    m_UpdateFuncs.push_back([bone] {
      bone.Update();
      return bone.m_Skeleton != nullptr;
    });
  };
  // Both skeletons get the same shift, so the front picture stays aligned with the person behind
  // it. The front has no ground of its own; SetSpineTexture puts the default sprite in place of
  // the null.
  dress("Window/Mask/Chara", m_BonusCutinCharaBg.Get(chara.m_Index), m_BonusCutinChara.Get(chara.m_Index));
  dress("Window/Mask/Front", nullptr, m_BonusCutinCharaFront.Get(chara.m_Index));
}

// The material is the slot's own, and goes with it.
void Battle::SetSpineTexture(Skeleton& skeleton, std::string_view slotName, PicturePtr sprite) {
  const int slot = skeleton.FindSlot(slotName);
  if (!sprite) sprite = Util::LoadDefaultSprite();
  const MaterialPtr material = r_StyleBonusCutinMaterial->Copy();
  material->Set("_MainTex", sprite->texture);
  skeleton.SetSlotMaterial(slot, material);
  // Moved last, since the texture is still read from the sprite above.
  skeleton.SetSlotPicture(slot, std::move(sprite));
}

}  // namespace game
