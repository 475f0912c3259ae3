/*
 * Applies the skills that act before the first turn and shows link and active skills to the
 * player. Passive and link skills hand back their gains, which TakeSkillGains turns into finale
 * points and audience. For an active skill the buffs are already in place, and ActiveSkillStep
 * works them out again just to choose effects and texts. Captions run on by themselves through
 * m_UpdateFuncs, so the steps need not wait for them to end.
 */
#include "game/battle/Battle.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr int LINK_PAGE = 3, LINK_MEMBERS = 5;
constexpr float LINK_MARK_HEIGHTS[LINK_PAGE] = {1.35f, 2.65f, 3.7f};  // above so many panels
constexpr float LINK_PANEL_SECONDS[LINK_PAGE] = {0.15f, 0.15f, 0.1f};
constexpr float CAPTION_SECONDS = 1.5f;

struct SkillFactor {
  const char* m_Text;
  Color m_Color;
};
// Indexed by status: the order must be that of ownEffects, rates and fixes in ActiveSkillStep.
constexpr SkillFactor STATUS_TEXTS[] = {{"Melody UP", ConstData::COLOR_MELODY},
                                        {"Rhythm UP", ConstData::COLOR_RHYTHM},
                                        {"Harmony UP", ConstData::COLOR_HARMONY}};

// The card that stands for a character: the strongest in the deck, else the first of the tables.
std::pair<Row<MCard::One>, int> CardAndPictureOf(int chara_id) {
  std::shared_ptr<HaveCard> best;
  for (const std::shared_ptr<HaveCard>& card : UserData::Get()->GetBattleDeck()->ToHaveCardList()) {
    // Equal levels do not replace the earlier find: of levels 40, 60 and 60 the second card is
    // taken.
    if (card->chara_id() == chara_id && (!best || card->Level > best->Level)) best = card;
  }
  if (best) return {best->master, best->imageNo};
  const MCard& cards = *MasterData::Get()->mCard;
  const std::vector<int> ids = cards.GetCardIdList(chara_id);
  // std::ranges::min needs at least one id, hence the test; callers must expect a null row.
  return {ids.empty() ? nullptr : cards.Get(std::ranges::min(ids)), 1};
}

}  // namespace

// --- Before the first turn ---

void Battle::ActivatePassiveSkill() {
  TakeSkillGains(AddPassiveBuffs(*UserData::Get()->GetBattleDeck()), false);
}

void Battle::TakeSkillGains(SkillGains gains, bool playSe) {
  if (gains.finale > 0) AddTp(gains.finale, playSe);
  // The room is asked for once, so the members created here do not alter the count.
  for (int left = RoomFor(gains.audience); left > 0; --left) CreatePhase1MobSkill(playSe);
}

Step Battle::LinkSkillStep() {
  const LinkSkills skills = LinkSkillsOf(*UserData::Get()->GetBattleDeck());
  // The buffs are added before the effect plays, but the gains wait until it is over, so points
  // and newcomers do not appear behind it.
  const SkillGains gains = AddLinkBuffs(skills);
  co_await LinkSkillEffect(skills);
  TakeSkillGains(gains, true);
}

Step Battle::LinkSkillEffect(LinkSkills skills) {
  const int total = static_cast<int>(skills.size());
  if (total == 0) co_return;
  // The layout is fixed by the first page: four skills use the three-panel one for both pages, the
  // second with a single panel.
  const int layout = std::min(total, LINK_PAGE) - 1;
  const Ref<Node> mark = CreateOverlay(r_LinkSkillSpineBaseObj, m_UIEffectLayer);
  const Ref<Node> panels = CreateOverlay(r_LinkSkillListBaseObj.at(layout), m_StepEffectRect);
  const Ref<Skeleton> figure = mark->Need<Skeleton>("Spine");
  mark->SetY(LINK_MARK_HEIGHTS[layout]);
  PlayFromStart(*figure, "spi_start");
  co_await NextFrame();

  for (int first = 0; first < total; first += LINK_PAGE) {
    const int count = std::min(total - first, LINK_PAGE);
    for (int index = 0; index < count; ++index)
      SetLinkSkillMember(*panels->Need(Format("LinkSkillList{0}", index + 1)), *skills[first + index]);
    panels->Get<Animator>()->Play(Format("In_{0}", count), 0);
    // All three waits run even for a short page, 0.4 seconds in total, but a missing panel makes
    // no sound.
    for (int index = 0; index < LINK_PAGE; ++index) {
      if (index < count) PlaySe(Se::LINK_SKILL);
      co_await WaitForSeconds(LINK_PANEL_SECONDS[index]);
    }
    if (first == 0) figure->Set(0, "spi_loop", true);
    co_await WaitForSeconds(1.5f);
    panels->Get<Animator>()->Play(Format("Out_{0}", count), 0);
    // With four skills the pages start at 0 and 3, and the closing animation begins on the second,
    // since 3 + 3 reaches past 4.
    if (first + LINK_PAGE >= total) figure->Set(0, "spi_end", false);
    co_await WaitForSeconds(0.75f);
  }
  Util::DestroyGameObject(mark);
  Util::DestroyGameObject(panels);
}

void Battle::SetLinkSkillMember(const Node& panel, const MLinkSkill::One& skill) {
  for (int index = 0; index < LINK_MEMBERS; ++index) {
    const Ref<RawImage> icon = panel.Need<RawImage>(Format("Icon{0}", index + 1));
    const auto [card, imageNo] = index < std::ssize(skill.member) ? CardAndPictureOf(skill.member[index])
                                                                  : std::pair(Row<MCard::One>(), 1);
    // A place with no member, or with no card found, is hidden and its rarity set to 0.
    icon->SetEnabled(card != nullptr);
    icon->Need<ImageControl>("Rarity")->Change(card ? card->rarity : 0);
    if (card) LoadAddressableCardIcon(OwnLoader(), icon, card->card_id, imageNo);
  }
  LoadAddressableSkillIconID(OwnLoader(), panel.Need<RawImage>("Window/Icon"), skill.icon);
  panel.Need<Label>("Window/NameText")
      ->SetText(skill.lvup ? Format("{0} Lv{1}", skill.name, LinkSkillLevel(skill)) : skill.name);
  panel.Need<Label>("Window/EffectText")->SetText(skill.LineInfo());
}

// --- When an order starts. Its buffs are on the cards already; this shows them ---

Step Battle::ActiveSkillStep() {
  const Template ownEffects[] = {r_BuffMelodyBaseObj, r_BuffRhythmBaseObj, r_BuffHarmonyBaseObj};
  OrderedMap<int, std::vector<SkillFactor>> texts;  // by stage card
  for (const StyleOrder::One& style : m_StyleOrder.m_Styles) {
    const SpineChara& chara = *m_CharaObj[style.m_CharaIndex()];
    const Row<MActiveSkill::One> skill = FiringSkill(chara);
    if (!skill) continue;
    const StatusBuff buff = StatusBuff::Buff(skill->factor, chara.ActiveSkillLv(), 1, m_Turn);
    const float rates[] = {buff.m_MelodyRate, buff.m_RhythmRate, buff.m_HarmonyRate};
    const int fixes[] = {buff.m_MelodyFix, buff.m_RhythmFix, buff.m_HarmonyFix};
    Template effect = r_BuffBaseObj;
    for (int status = 0; status < std::ssize(rates); ++status) {
      // A status has its own effect when it alone has a rate: 0.2, 0, 0 takes the melody one,
      // while 0.2, 0.1, 0 keeps the general one. Fixed amounts do not count here, though they do
      // earn a text.
      if (rates[status] > 0 && std::ranges::count(rates, 0.f) == 2) effect = ownEffects[status];
      if (rates[status] <= 0 && fixes[status] <= 0) continue;
      for (const std::shared_ptr<StageCard>& target : CheckActiveSkillTarget(chara, *skill))
        texts[target->m_Index].push_back(STATUS_TEXTS[status]);
    }
    CreateEffectAt(effect, chara);
  }
  for (const auto& [member, lines] : texts) {
    // Five lines start at -2 and two lines at 0, so no pile goes above height 2.
    int height = std::min(0, 3 - static_cast<int>(lines.size()));  // a tall pile begins lower
    for (const SkillFactor& line : lines)
      CreateText(m_CharaObj[member]->TextPosition(height++), line.m_Text, line.m_Color);
  }
  CommitTempFever();
  // Sound and pause come even if no skill fired.
  PlaySe(Se::SKILL);
  co_await WaitForSeconds(1);
}

// --- Captions ---

void Battle::CreateSkillFactorText(int index, const std::string& text) {
  CreateSkillFactorText(*m_CharaObj.at(index), text);
}

void Battle::CreateSkillFactorText(const SpineChara& chara, const std::string& text) {
  CreateSkillFactorTextAt(chara.WorldPosition() + Vec3(0, 1, 0), text);
}

void Battle::CreateSkillFactorText(const std::string& text) {
  CreateSkillFactorTextAt({0, 1, 0.2f}, text);
}

void Battle::CreateSkillFactorTextAt(Vec3 world, const std::string& text) {
  const Ref<Node> obj = Instantiate(r_SkillFactorTextBaseObj, m_SkillFactorRect);
  obj->SetAnchoredPosition(ToCanvas(world));
  obj->Need<Label>("Text")->SetText(text);
  obj->Get<Animator>()->Play("Play", 0);
  // The function holds the caption through a shared pointer and answers false once it is released.
  m_UpdateFuncs.push_back(
      [this, caption = std::make_shared<AnimationObject>(obj, obj->Get<Animator>(), CAPTION_SECONDS)] {
        caption->Update(DeltaTime(false), m_SpeedScale);
        return !caption->IsReleased();
      });
}

Step Battle::SkillFactorPlay(std::vector<std::string> texts) {
  if (!texts.empty()) PlaySe(Se::SKILL);
  for (const std::string& text : texts) {
    CreateSkillFactorText(text);
    // Shorter than CAPTION_SECONDS, so a caption can still be showing when the next appears.
    co_await WaitForSeconds(1);
  }
}

void Battle::RequestActiveSkillIcon(int skill_id, RawImage* image) {
  if (const auto skill = MasterData::Find(&MasterData::mActiveSkill, skill_id))
    LoadAddressableSkillIconID(OwnLoader(), image, skill->icon);
}

}  // namespace game
