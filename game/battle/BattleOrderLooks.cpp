/*
 * Shows the order while it is being put together: the bus with the hand moves in and out, card
 * faces and previews get their pictures, and ordered members stand on the stage under spotlights.
 * StageOrder sets the stage anew from the order each time, but keeps the marks of members who are
 * still in it; m_SelectStyleEffects and m_AttrParticles hold these, keyed by member index. Members
 * who leave the order lose theirs in ReleaseMarksExcept.
 */
#include "game/battle/Battle.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr float FADE = 2;  // half a second

// The first member of an order stands in the middle, the second on the left, the third on the right.
struct StagePlace {
  float x, spotX;
};
// x places the figure, spotX its light. An order has three slots, so it names three members at
// most and never runs past this table.
constexpr StagePlace PLACES[] = {{0, 0}, {-2.4f, -240}, {2.3f, 240}};
constexpr float STAGE_DEPTH = 0.62f, SQUARE_SPOT_SPREAD = 1.12f;

struct BonusLabel {
  int bonus;
  const char* text;
};
// The position in this table is also the picture index given to ImageControl, so rows can't be
// reordered alone.
constexpr BonusLabel BONUS_LABELS[] = {{StyleBonus::Melody, "旋律Bonus"},
                                       {StyleBonus::Rhythm, "節奏Bonus"},
                                       {StyleBonus::Harmony, "和聲Bonus"},
                                       {StyleBonus::Solo, "獨奏Bonus"}};

}  // namespace

// --- The bus with the hand comes and goes ---

Step Battle::CommandOrderApper(bool dealsIn) {
  const auto fadeIn = [this](const Ref<CanvasGroup>& group) {
    StartRoutine(UIHelper::CanvasGroupFadeIn(group, FADE));
  };
  if (dealsIn) {
    for (OrderSkillCard& card : m_SkillCardList) {
      if (card.m_InitTurn) card.DownWait();
    }
    for (NextOrderCard& next : m_NextStyles) next.DownWait();
    if (m_Turn == 1 && !Tutorial::SealBattleAttract()) fadeIn(m_FanCanvasGroup);
  }
  if (m_ParameterCanvasGroup->Alpha() > 0)
    StartRoutine(UIHelper::CanvasGroupFadeOut(m_ParameterCanvasGroup, FADE));
  // A gauge that is visible already isn't faded in again.
  if (!Tutorial::SealMF() && m_MFCanvasGroup->Alpha() <= 0) fadeIn(m_MFCanvasGroup);
  fadeIn(m_CommandUICanvasGroup);
  m_CommandOrderCoverAnim->Play("Apper", 0);
  m_CommandOrderAnim->Play("Apper", 0);
  m_CommandOrderCanvasGroup->SetCatchesTouches(true);

  if (dealsIn) {
    co_await WaitForSeconds(0.2f);
    // One card after another: each turn is awaited before the next begins.
    for (OrderSkillCard& card : m_SkillCardList) {
      if (card.m_InitTurn) co_await TurnUp(&card);
    }
    for (NextOrderCard& next : m_NextStyles) co_await TurnUp(&next);
  }
  co_await UIHelper::WaitAnimation(m_CommandOrderAnim);
}

Step Battle::CommandOrderUIFadeOut() {
  if (!Tutorial::SealBattleAttract()) StartRoutine(UIHelper::CanvasGroupFadeIn(m_ParameterCanvasGroup, FADE));
  StartRoutine(UIHelper::CanvasGroupFadeOut(m_CommandUICanvasGroup, FADE));
  m_CommandOrderCanvasGroup->SetCatchesTouches(false);
  m_CommandOrderCoverAnim->Play("Hide", 0);
  co_await UIHelper::WaitAnimation(m_CommandOrderAnim, "Hide");
}

// --- The cards ---

void Battle::LoadCardFace(SkillCardFace& face, const CommandSkillSet& card, bool withSkills) {
  const StageCard& chara = *m_Cards[card.m_CharaIndex];
  LoadAddressableCard(OwnLoader(), face.m_CardImage, chara.m_Card->card_id, chara.m_ImageNo);
  // Without skills, or with no row found, the three ids are 0 and the icon places are merely
  // cleared.
  const Row<MActiveSkill::One> skill =
      withSkills ? MasterData::Find(&MasterData::mActiveSkill, chara.ActiveSkill()) : nullptr;
  const std::array<int, 3> icons =
      skill ? std::array{skill->icon, skill->icon_2, skill->icon_3} : std::array<int, 3>{};
  for (std::size_t index = 0; index < icons.size(); ++index) {
    // Cleared even when a new icon follows, since the face is reused and an id of 0 loads nothing
    // over the old one.
    ClearPicture(face.m_SkillIcons[index]);
    if (icons[index] > 0) LoadAddressableSkillIconID(OwnLoader(), face.m_SkillIcons[index], icons[index]);
  }
}

void Battle::ShowNextCards() {
  for (std::size_t index = 0; index < m_NextStyles.size(); ++index) {
    NextOrderCard& next = m_NextStyles[index];
    // With two cards left in the pile the third preview is hidden.
    if (index >= m_StyleCardDeck.size()) {
      next.Hide();
      continue;
    }
    next.SetOrderSkill(m_StyleCardDeck[index]);
    LoadCardFace(next, m_StyleCardDeck[index], !Tutorial::SealBattleSkill());
  }
}

void Battle::ShowCardStatus() {
  for (OrderSkillCard& card : m_SkillCardList)
    card.UpdateStatus(m_DebugParam ? m_Cards[card.m_Command.m_CharaIndex].get() : nullptr);
}

void Battle::UpdateSelectMember() {
  const std::string count = Format("<size=\"28\">{0}</size>", m_CommandOrderSkillCount);
  m_CommandOrderSelectMemberText->SetText(
      Format(IsOrderFull() ? "<color=#FF7D7DFF>{0}</color>/3" : "{0}/3", count));
}

void Battle::ShowBonusLabels() {
  std::size_t used = 0;
  for (int kind = 0; kind < std::ssize(BONUS_LABELS); ++kind) {
    if (!m_StyleOrder.Has(BONUS_LABELS[kind].bonus)) continue;
    // Bonuses fill the labels without gaps: Melody and Solo take labels 0 and 1 with pictures 0
    // and 3. at() throws if there were more bonuses than labels.
    const Node& label = *m_CommandRoleSkillPlan.at(used++);
    label.Get<ImageControl>()->Change(kind);
    label.Need<Label>("Text")->SetText(BONUS_LABELS[kind].text);
    label.Get<Animator>()->Play("Play", 0);
  }
  for (; used < m_CommandRoleSkillPlan.size(); ++used)
    m_CommandRoleSkillPlan[used]->Get<Animator>()->Play("Default");
}

// --- The stage: who is ordered stands in the light ---

void Battle::StageOrder() {
  const std::vector<CommandSkillSet> commands = OrderedCommands();
  const std::vector<int> members = OrderedMembers();
  StopDoubleTriple();
  ReleaseMarksExcept(members);
  // Everyone goes off first, and the loop below brings back only those in the order.
  for (const std::shared_ptr<SpineChara>& chara : m_CharaObj) chara->m_Obj->SetLocalPosition(OFF_STAGE);

  for (std::size_t place = 0; place < members.size(); ++place) {
    const SpineChara& chara = *m_CharaObj[members[place]];
    chara.m_Obj->SetLocalPosition({PLACES[place].x, 0, STAGE_DEPTH});
    // The index operator makes an empty entry for a new member; the missing spotlight shows that
    // its objects still have to be created.
    SelectStyleEffect& mark = m_SelectStyleEffects[chara.m_Index];
    if (!mark.m_SpotLightRect)
      mark = {Instantiate(r_SpotLightBase, m_SpotLightBaseRect),
              Instantiate(r_SelectStyleFieldBase, m_Effect3DLayer)};
    // On an iPad 240 becomes 240 * 1.12 = 268.8.
    const float spotX = PLACES[place].spotX * (m_IsIPad ? SQUARE_SPOT_SPREAD : 1);
    mark.m_SpotLightRect->SetAnchoredX(spotX);
    mark.m_ParticleObj->SetPosition(chara.WorldPosition());

    const int count =
        static_cast<int>(std::ranges::count(commands, chara.m_Index, &CommandSkillSet::m_CharaIndex));
    mark.CountCommit(count);
    // Three slots allow one member with more than one card, so a single mark is enough.
    if (count > 1) PlayDoubleTriple(count, spotX);
    if (FitsMusic(chara)) CreateAttrParticle(chara);
  }
}

void Battle::ReleaseMarksExcept(const std::vector<int>& members) {
  for (int member = 0; member < std::ssize(m_CharaObj); ++member) {
    if (std::ranges::count(members, member) > 0) continue;
    if (SelectStyleEffect* mark = m_SelectStyleEffects.Find(member)) mark->Release();
    // The objects go before the entries do; once an entry is removed, nothing here can reach them.
    if (const AttrParticle* particle = m_AttrParticles.Find(member)) Util::DestroyGameObject(particle->m_Obj);
    m_SelectStyleEffects.Remove(member);
    m_AttrParticles.Remove(member);
  }
}

// One that is there already only follows its member.
void Battle::CreateAttrParticle(const SpineChara& chara) {
  // m_Attr counts from 1: value 1 takes template 0, while 0 or a number past the list gets no
  // particle.
  if (chara.m_Attr < 1 || chara.m_Attr > std::ssize(r_AttrBuffObj)) return;
  AttrParticle& particle = m_AttrParticles[chara.m_Index];
  if (!particle.m_Obj) {
    particle.m_Obj = Instantiate(r_AttrBuffObj[chara.m_Attr - 1], m_Effect3DLayer);
    particle.m_Effect = particle.m_Obj->GetAllBelow<ParticleSystem>();
  }
  particle.m_Obj->SetPosition(chara.WorldPosition() + Vec3(0, 1.5f, 0));
}

void Battle::UpdateAttrParticle() {
  for (const auto& [member, particle] : m_AttrParticles) {
    // These effects are moved on by hand, with the battle's own DeltaTime.
    for (const Ref<ParticleSystem>& effect : particle.m_Effect) effect->Advance(DeltaTime(false));
  }
}

void Battle::PlayDoubleTriple(int count, float spotX) {
  const bool isDouble = count == 2;
  const char* kind = isDouble ? "double" : "triple";
  SkeletonGraphic& mark = *m_CommandUIDoubleTripleSpine;
  // For a double at -240 the mark stands at -245; any other count is drawn as a triple.
  mark.GetNode()->SetAnchoredPosition({isDouble ? spotX - 5 : spotX, 70});
  mark.SetAlpha(1);
  PlayFromStart(mark, Format("spi_start_{0}", kind));
  mark.Queue(0, Format("spi_loop_{0}", kind), true);
}

void Battle::StopDoubleTriple() {
  m_CommandUIDoubleTripleSpine->SetAlpha(0);
  m_CommandUIDoubleTripleSpine->ClearAll();
}

}  // namespace game
