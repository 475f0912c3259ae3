/*
 * Runs the second phase of a battle, from the covered change of stage to the damage that the
 * finale does to the audience. Phase2Step sets the order: the stage is reset and the cut-in starts
 * loading while the cover is up, the opening then holds until the loads are done, and the attack
 * follows with music, cut-in, sky and damage. InitPhase2 has to come first, since it settles
 * m_OnceDayCutinActive, by which SetCutinSkip and the final save go. The cut-in lives from the
 * load callback until FadeOutFinaleCutin releases it.
 */
#include "engine/host/Screen.h"
#include "game/assets/data/Address.h"
#include "game/battle/Battle.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"

namespace game {

namespace {

namespace Body = SpineMotion::Body;
using Cutin = UserData::Config::Cutin;

constexpr float MUSIC_LEAD = 0.2f;  // seconds in which all stems get ready for their first sample

}  // namespace

Step Battle::Phase2Step() {
  InitPhase2();
  // Loading starts before the fade, so it can use the half second and the wipe; Phase2Start waits
  // for what is left.
  LoadFinaleCutin(LeaderCharaID());
  co_await WaitForSeconds(0.5f);
  co_await SceneChangeFadeIn();
  OfferCutinSkip(true);
  co_await Phase2Start();
  co_await Phase2CharaAttack();
  co_await WaitTickets();
  // InitPhase2 changed the cut-in date only in memory. It is saved here, after the finale has run,
  // and only if this finale was the one that used up the day's cut-in.
  if (UserData::Get()->config.cutin == Cutin::ONCE_A_DAY && m_OnceDayCutinActive) LocalSave::SaveConfig();
}

// --- Behind the passing bus the stage is set anew ---

Step Battle::SceneChangeFadeOut() {
  m_FinaleCoverObj->SetActive(true);
  co_await UIHelper::WaitAnimation(m_FinaleWipeAnim, "WipeIn");
}

Step Battle::SceneChangeFadeIn() {
  co_await UIHelper::WaitAnimation(m_FinaleWipeAnim, "WipeOut");
  m_FinaleWipeAnim->Play("Default");
  m_FinaleCoverObj->SetActive(false);
}

void Battle::InitPhase2() {
  m_UIPhase1Obj->SetActive(false);
  m_Phase = 2;
  m_StopTime = false;
  UserData::Config& config = UserData::Get()->config;
  // Settled before the date is updated and then kept, so that the whole finale goes by one answer.
  // With the other settings the flag is simply true.
  m_OnceDayCutinActive = config.cutin != Cutin::ONCE_A_DAY || config.IsCutinActive();
  if (config.cutin == Cutin::ONCE_A_DAY && m_OnceDayCutinActive) config.UpdateCutinDate();
  Sound::Get()->LoadSe(OwnLoader(), Se::FINALE_ATTACK);
  Phase2SetCharaPosition();
  SetAudienceIdle();
  // The HP display stays hidden until Phase2CharaAttack has dealt the damage.
  m_HpCanvasGroup->SetAlpha(0);
  if (!Tutorial::SealBattleAttract()) m_FanCanvasGroup->SetAlpha(1);
}

// Everybody in one row, every other one half a step back.
void Battle::Phase2SetCharaPosition() {
  Place(*m_PlayerObj->m_Obj, {-4.5f, 0, 0.5f}, true);
  m_PlayerObj->Loop(Body::InstrumentsIdle(Body::violin_L)).ChangeLayer();
  for (const std::shared_ptr<SpineChara>& chara : m_CharaObj) {
    // The members stand 1.5 apart and carry on the row from the player at -4.5: index 0 is at -3,
    // index 1 at -1.5, index 2 at 0. Even indices get a depth of 0.3, odd ones 0.5 like the
    // player.
    Place(*chara->m_Obj,
          {1.5f * static_cast<float>(chara->m_Index) - 3, 0, chara->m_Index % 2 == 0 ? 0.3f : 0.5f}, false);
    chara->Loop(Body::InstrumentsIdle(PlayingMotion(*chara))).ChangeLayer();
  }
}

// --- The opening, which holds still until all that follows has come ---

Step Battle::Phase2Start() {
  m_CutinSkip = false;
  m_FrontCameraBlur->SetEnabled(true);
  const Ref<Node> opening = CreateFittedOverlay(r_FinaleObj);
  PlaySe(Se::STYLE_BONUS);
  PlayFromStart(*opening->Need<Skeleton>("Spine"), IsFullFinale() ? "spi_start2" : "spi_start");
  PlayVoice(MSystemVoice::Type::Finale);
  co_await WaitForSeconds(1.5f);

  // The opening has run for 1.5 seconds and now freezes, because its overlay reads this flag and
  // sets its speed to 0. However long the loads take, it goes on from the same pose. The flag
  // concerns all overlays, so it must be cleared again before the show continues.
  m_HoldsOverlays = true;
  co_await WaitLoads();
  co_await Sound::Get()->LoadWait();
  m_HoldsOverlays = false;
  co_await WaitOrSkip(1);
  Util::DestroyGameObject(opening);
  m_FrontCameraBlur->SetEnabled(false);
}

// --- The piece from its beginning, with everybody ---

Step Battle::Phase2CharaAttack() {
  // Started without waiting, so the gauge fades while the music gets under way.
  StartRoutine(UIHelper::CanvasGroupFadeOut(m_MFCanvasGroup, 2.f));
  m_HarmonyMake.Stop();
  co_await NextFrame();
  m_HarmonyMake.Volume(UserData::Get()->config.bgm_volume_rate());
  // The stems are given a lead, and the same time is waited before the motions start, so that
  // playing is seen when it is heard. Both must use the same constant.
  m_HarmonyMake.Play(MUSIC_LEAD);
  co_await WaitForSeconds(MUSIC_LEAD);

  // The player takes number 0 and the members follow from 1, so index 2 plays along as number 3.
  PlayAlong(m_PlayerObj->Loop(Body::violin_L), 0);
  for (const std::shared_ptr<SpineChara>& chara : m_CharaObj)
    PlayAlong(chara->Loop(PlayingMotion(*chara)), 1 + chara->m_Index);
  SetCutinSkip();
  co_await WaitOrSkip(0.5f);
  SetCutinSkip();
  co_await Phase2Cutin();

  // The bus that crosses this sky is the one of the gauge.
  if (m_ParameterCanvasGroup->Alpha() > 0)
    StartRoutine(UIHelper::CanvasGroupFadeOut(m_ParameterCanvasGroup, 2.f));
  const SpineChara& leader = *m_CharaObj.front();
  const std::vector<Template>& skies = IsFullFinale() ? r_SpFinaleAttackBaseObj : r_FinaleAttackBaseObj;
  // Attributes 1 and 2 take the first and second sky, all others the last in the list. at() throws
  // if the list is too short.
  CreateEffect(leader.m_Attr == 1 || leader.m_Attr == 2 ? skies.at(leader.m_Attr - 1) : skies.back(), Vec3(0),
               m_Effect3DLayer);
  PlaySe(Se::FINALE_ATTACK);
  co_await WaitOrSkip(1.5f);
  PlaySe(Se::ATTACK);
  co_await WaitOrSkip(1);

  // DamageRoll is called anew for each mob, so the rolls are separate.
  for (const std::shared_ptr<LiveMob>& mob : m_MobObj)
    MobDamage(*mob, Phase2Damage(leader, *mob, DamageRoll()), false, CommandType::HARMONY);
  PlaySe(Se::DAMAGE);
  m_HpCanvasGroup->SetAlpha(1);
  m_MFSkillMovie.Hide();
  co_await WaitOrSkip(2);
}

// --- The leader's cut-in ---

void Battle::SetCutinSkip() {
  // Turns the setting into the skip flag: OFF skips, ON plays, and ONCE_A_DAY plays only if
  // InitPhase2 found the day's cut-in still open. Any other value leaves the flag as it was.
  const int setting = UserData::Get()->config.cutin;
  if (setting == Cutin::OFF || setting == Cutin::ON) m_CutinSkip = setting == Cutin::OFF;
  if (setting == Cutin::ONCE_A_DAY) m_CutinSkip = !m_OnceDayCutinActive;
}

// Nothing after it can be skipped: the fans of the finale have to arrive.
Step Battle::Phase2Cutin() {
  // Without a figure there is nothing to show, and the blur, the voice and the leader's attack
  // effect are left out too.
  if (!m_CutinObj) {
    OfferCutinSkip(false);
    co_return;
  }
  PlayVoice(MSystemVoice::Type::MF);
  m_FrontCameraBlur->SetEnabled(true);
  if (!m_CutinSkip) co_await PlayFinaleCutin();
  // Called even when the cut-in is skipped, because this is also what releases the figure and its
  // texture.
  co_await FadeOutFinaleCutin();
  m_FrontCameraBlur->SetEnabled(false);
  OfferCutinSkip(false);
  co_await WaitForSeconds(0.5f, true);
  CreateAttackEffect(r_AttackAttrBaseObj, *m_CharaObj.front(), 0);
  co_await WaitForSeconds(0.2f, true);
}

void Battle::LoadFinaleCutin(int chara_id) {
  m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(
      Address::SpineFinaleCutin(chara_id), [this](const Template& figure) { CreateFinaleCutin(figure); }));
}

// It is drawn into a texture, so that it can fade towards its foot as one picture.
void Battle::CreateFinaleCutin(const Template& figure) {
  // An earlier cut-in goes first, so that two never share the camera and the picture. This happens
  // even if the new figure turns out to be empty.
  ReleaseFinaleCutin();
  if (!figure) return;
  m_CutinObj = CreateOverlay(figure, m_FinaleCutinTf);
  Util::SetLayer(*m_CutinObj, ConstData::profileLayerName);
  m_CutinSkeleton1 = m_CutinObj->Find<SkeletonFigure>("cin");
  m_CutinSkeleton2 = m_CutinObj->Find<SkeletonFigure>("wu");
  for (const Ref<SkeletonFigure>& part : {m_CutinSkeleton1, m_CutinSkeleton2}) {
    if (part) part->SetAlpha(0);
  }
  // Built but kept inactive and transparent until PlayFinaleCutin turns it on.
  m_CutinObj->SetActive(false);

  const RenderTexturePtr texture =
      RenderTexture::Create(RoundToInt(screen::Size().x), RoundToInt(screen::Size().y));
  // The camera draws into the texture and the raw image shows it, so both must be given the same
  // one.
  m_FinaleCamera2->SetTarget(texture);
  m_RawImageObj->SetTexture(texture);
  const Ref<FinaleCutinParam> param = m_CutinObj->Get<FinaleCutinParam>();
  if (param && param->GetTransparentShader()) SetTransparentMaterial();
}

void Battle::SetTransparentMaterial() {
  // The values are set on a copy, so the loaded material keeps its own.
  const MaterialPtr material = LoadMaterial("Shader/SpineTransparent/SpineTransparentMaterial")->Copy();
  material->Set("_GradationBoundary", 9.f);
  material->Set("_GradationDegree", 1.f);
  m_RawImageObj->SetMaterial(material);
}

Step Battle::PlayFinaleCutin() {
  m_RawImageObj->GetNode()->SetActive(true);
  m_FinaleCamera2->SetEnabled(true);
  m_CutinObj->SetActive(true);
  for (const auto& [part, motion] :
       {std::pair(m_CutinSkeleton1, "cin_start"), std::pair(m_CutinSkeleton2, "cut_in")}) {
    // Done before the check for a missing part, so that "cin" disappears when "wu" takes over,
    // even if "wu" is absent. In the first round it hides "cin" until its starting pose is set.
    if (m_CutinSkeleton1) m_CutinSkeleton1->SetAlpha(0);
    if (!part) continue;
    const SkeletonEntryPtr entry = PlayFromStart(*part, motion);
    part->SetAlpha(1);
    co_await NextFrame();
    co_await WaitMotion(entry, true);
  }
}

Step Battle::FadeOutFinaleCutin() {
  // Falls by 3 a second, so the fade takes a third of a second: at 0.02 seconds a frame it loses
  // 0.06 each time. A skip ends it at once. Only "wu" fades, since "cin" is already hidden.
  for (float alpha = 1; m_CutinSkeleton2 && !m_CutinSkip && alpha > 0; alpha -= 3 * DeltaTime(false)) {
    m_CutinSkeleton2->SetAlpha(alpha);
    co_await NextFrame();
  }
  ReleaseFinaleCutin();
}

void Battle::ReleaseFinaleCutin() {
  // Makes the call harmless before a cut-in has been made.
  if (!m_CutinObj) return;
  Util::DestroyGameObject(m_CutinObj);
  m_FinaleCamera2->SetEnabled(false);
  m_FinaleCamera2->SetTarget(nullptr);
  m_RawImageObj->GetNode()->SetActive(false);
  m_RawImageObj->SetTexture(nullptr);
  // Takes off the gradation material too, so the next figure starts without it.
  m_RawImageObj->SetMaterial(nullptr);
}

}  // namespace game
