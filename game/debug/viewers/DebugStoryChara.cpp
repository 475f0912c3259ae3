/*
 * Sets up the panels of the stage and carries out what is chosen on them. SetUp() binds the
 * buttons, then MainStep() fills the lists and starts serving commands. A choice that has to load
 * something is stored by Storing() as a command and a row, which Serve() turns into a Step; other
 * taps act at once in their handlers. The lists of places and effects are kept in the order of
 * their rows, so m_SelectID indexes them directly. After each frame the figures and the fading
 * message are brought up to date.
 */
#include "game/debug/viewers/DebugStoryChara.h"

#include "engine/base/Clock.h"
#include "engine/particles/ParticleSystem.h"
#include "game/player/Tables.h"
#include "game/story/data/MStoryEffectData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBg.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr struct {
  const char *name, *button;
} PANELS[] = {{"Bg", "BgButton"}, {"MC", "MCButton"}, {"WU", "WUButton"}, {"Effect", "EffectButton"}};

// The first word of a type that stands for this; empty for none.
std::string WordFor(std::string_view type, std::string_view value) {
  const std::vector<ScriptWord> words = ScriptWord::OfType(type);
  const auto word = std::ranges::find(words, value, &ScriptWord::conv);
  return word == words.end() ? "" : word->def;
}

// Looks among the single effects first, then among the loops, and shortens the word: "単発エフェクト12"
// becomes "E:12" and "ループエフェクト3" becomes "LE:3". A file without a word gets an empty name.
std::string EffectName(std::string_view fileName) {
  const std::string single = WordFor("単発エフェクトＩＤ", fileName);
  if (!single.empty()) return ReplaceAll(single, "単発エフェクト", "E:");
  return ReplaceAll(WordFor("ループエフェクトＩＤ", fileName), "ループエフェクト", "LE:");
}

}  // namespace

ENGINE_COMPONENT(DebugStoryChara);

void DebugStoryChara::SetUp() {
  DebugTool::SetUp();
  m_Controls = m_Canvas->Need("RectMask");
  m_EffectParent = Need("EffectCanvas/RectMask/EffectParent");
  m_MCLayer = Need("MiniCharaCanvas/RectMask/MC");
  m_CoutionText = m_Controls->Need<Label>("Coution/CoutionText");
  m_WUCharacter.SetGameObject(OwnLoader(), Need("CharaCanvas/RectMask/WU/NewStoryChara"));

  BindButton(m_Controls, "Default/BackButton", m_MainExec, MainExec::BACK);
  OnClick("Default/HideButton", [this] { m_Canvas->SetActive(false); });
  // The hide button switches off the whole canvas with the controls, so the way back is a tap on
  // the background, which lies on another canvas.
  Need<UIOCommonButton>("BgCanvas/RectMask/Bg/BgImage")->SetOnClick([this] { m_Canvas->SetActive(true); });
  for (const auto& [name, button] : PANELS)
    OnClick(Format("Default/{0}", button), [this, name] { TogglePanel(name); });
  OnClick("Bg/Season/Button", [this] { NextSeason(); });
  // Effects pile up below m_EffectParent, one for each choice, until this removes them.
  OnClick("Effect/EffectResetButton", [this] {
    for (const Ref<Node>& effect : m_EffectParent->Children()) Destroy(effect);
  });
  BindWUPanel();
}

void DebugStoryChara::Release() {
  m_WUCharacter.Release();
  // Points into m_MCList, so it is let go before the map is emptied.
  m_HeldMC = nullptr;
  m_MCList.clear();
  DebugTool::Release();
}

Step DebugStoryChara::MainStep() {
  CreateBgScroll();
  CreateMCScroll();
  CreateWUScroll();
  CreateEffectScroll();
  return ServeCommands(m_MainExec, [this] { return Serve(); }, BackKey::IGNORED, MainExec::BACK);
}

Step DebugStoryChara::Serve() {
  switch (m_MainExec) {
    case MainExec::BG_SCROLL_SELECT:
      return Need<StoryBg>("BgCanvas/RectMask/BG")->Load(OwnLoader(), m_BgList[m_SelectID], m_BgSeasonID);
    case MainExec::WU_SCROLL_SELECT:
      return SelectWU(m_SelectID);
    case MainExec::EFFECT_SCROLL_SELECT:
      return AddEffect(m_EffectList[m_SelectID].conv);
    default:
      // WU_LOAD arrives here. m_WUID is 0 until a face has been chosen, and then there is nothing
      // to load.
      return m_WUID >= 1 ? LoadWU() : Step();
  }
}

void DebugStoryChara::OnAfterFrame() {
  constexpr float FADE_TIME = 0.5f;
  DebugTool::OnAfterFrame();
  // Fingers do not move the small figures while a command is waiting or running.
  if (m_MainExec == MainExec::NONE) TouchMiniCharas();
  m_WUCharacter.Update();
  m_CoutionTextTimer = std::max(0.f, m_CoutionTextTimer - clock::FrameSeconds());
  // Fully visible until the last half second, then fading: with 0.25 seconds left the alpha is
  // 0.25 / 0.5 = 0.5.
  m_CoutionText->SetAlpha(std::min(1.f, m_CoutionTextTimer / FADE_TIME));
}

// --- The controls ---

void DebugStoryChara::OnClick(std::string_view path, SimpleFunc action) {
  m_Controls->Need<UIOCommonButton>(path)->SetOnClick(std::move(action));
}

// The handler only notes the choice. Loading takes several frames and is left to Serve().
std::function<void(int)> DebugStoryChara::Storing(MainExec exec) {
  return [this, exec](int row) {
    m_MainExec = exec;
    m_SelectID = row;
  };
}

void DebugStoryChara::TogglePanel(std::string_view name) {
  for (const auto& one : PANELS) {
    const Ref<Node> panel = m_Controls->Need(one.name);
    // Opens the named panel and closes the others, so at most one is open. Tapping the button of
    // the open panel closes it as well.
    panel->SetActive(one.name == name && !panel->Active());
  }
}

void DebugStoryChara::SetCoutionText(std::string_view str, float time) {
  m_CoutionText->SetText(str);
  m_CoutionTextTimer = time;
}

// --- Places ---

// Of the next place that is chosen.
void DebugStoryChara::NextSeason() {
  constexpr const char* NAMES[] = {"春秋", "夏", "冬"};
  m_BgSeasonID = (m_BgSeasonID + 1) % std::ssize(NAMES);
  m_Controls->Need<Label>("Bg/Season/Button/Text")->SetText(NAMES[m_BgSeasonID]);
}

void DebugStoryChara::CreateBgScroll() {
  std::vector<ScriptWord> lines;
  for (const auto& [id, place] : OrEmpty(MasterData::Get()->mStoryTalkBackGroundConstData).GetAll()) {
    const std::string word = WordFor("背景ＩＤ", std::to_string(id));
    // Grows together with the lines shown, so that row 3 of the list is m_BgList[3]. A place
    // without a script word still gets a row, marked as unknown.
    m_BgList.push_back(id);
    lines.push_back({word.empty() ? "不明" : word, std::to_string(id)});
  }
  ShowWords(*m_Controls->Need<EditList>("Bg/BgListScroll"), lines, Storing(MainExec::BG_SCROLL_SELECT));
}

// --- Effects ---

void DebugStoryChara::CreateEffectScroll() {
  for (const auto& [id, effect] : OrEmpty(MasterData::Get()->mStoryEffectData).GetAll())
    m_EffectList.push_back({EffectName(effect->file_name), effect->file_name});
  ShowWords(*m_Controls->Need<EditList>("Effect/EffectListScroll"), m_EffectList,
            Storing(MainExec::EFFECT_SCROLL_SELECT));
}

// The file name is taken by value because the wait below outlasts the call that passed it.
Step DebugStoryChara::AddEffect(std::string fileName) {
  const AssetLoader loader = OwnLoader();
  loader->RequestGameObject(fileName);
  // Ends on failure as well as on success, so the template has to be tested afterwards.
  co_await Until([&] { return loader->GetGameObjectStatus(fileName) != SeverAsset::Status::REQUESTED; });
  const TemplatePtr original = loader->GetGameObject(fileName);
  if (!original) co_return SetCoutionText("エフェクトの読み込みに失敗しました。", 1);
  const Ref<Node> effect = Instantiate(original, m_EffectParent);
  Util::SetLayer(*effect, m_EffectParent->Layer());
  for (const auto& particles : effect->GetAllBelow<ParticleSystem>()) particles->Play(false);
}

}  // namespace game
