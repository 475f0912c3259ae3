#include "game/story/script/MessageCommand.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/assets/Sound.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/data/MStoryConstData.h"
#include "game/story/data/MStoryVoiceCharaData.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

constexpr int WHOLE_PAGE = 1000;          // letters; beyond any cue
constexpr float SECONDS_A_LETTER = 0.1f;  // for lips without a voice

// A line as it was said when its voice was recorded: with the names that the heroine had then.
int FindVoice(Interpreter& story, const std::string& page) {
  const std::string written = engine::ReplaceAll(page, "\r\n", "|");
  SubEvent::CuePlaces cues;
  const std::string spoken = story.Scene().ExchangeMessage(story.Data(), written, cues, true);
  std::string text = engine::ReplaceAll(spoken, "[目閉じ][/目閉じ]", "(目を閉じて)");
  text = engine::ReplaceAll(std::move(text), "[目開き][/目開き]", "(目を開いて)");
  const int voice = SubEvent::GetVoiceID(story.Data().eventName_, story.State().talkerName_, text);
  const bool has_other_name = spoken != written && !MStoryConstData::CheckDefaultName();
  return voice > 0 && has_other_name ? voice + 1 : voice;  // the same line without a name
}

bool HasVoice(int chara_id) {
  return MasterData::Find(&MasterData::mStoryVoiceCharaData, chara_id) != nullptr;
}

}  // namespace

Turn MessageCommand::Run(Interpreter& story) {
  SubEvent& scene = story.Scene();
  switch (m_Phase) {
    case Phase::START:
      return scene.talkWindowManager_->procFlag_ ? Turn::AGAIN : Start(story);
    case Phase::VOICE:
      if (scene.talkWindowManager_->procFlag_) return Turn::AGAIN;
      if (m_Page == 0 && !m_Voice.empty())
        scene.MessageVoicePlay(m_Voice, story.State().isEchoFlag_);
      else if (Page().voiceID > 0)
        story.WaitFor(scene.MessageVoicePlay(Page().voiceID, story.State().isEchoFlag_));
      m_Phase = Phase::LIPS;
      return Turn::AGAIN_NOW;
    case Phase::LIPS:
      MoveLips(story);
      m_Phase = Phase::TYPE;
      return Turn::AGAIN_NOW;
    case Phase::TYPE:
      return Type(story);
  }
  return Turn::NEXT_FRAME;
}

Turn MessageCommand::Start(Interpreter& story) {
  if (!Prepare(story)) return Turn::NEXT_FRAME;
  story.Scene().isPush_ = false;
  story.Scene().autoTimer_ = 0;
  if (story.Scene().CheckSkip()) {
    PutOut(story);
    return Turn::NOW;
  }
  Open(story);
  Log(story);
  m_Phase = Phase::VOICE;
  return Turn::AGAIN_NOW;
}

// --- Pages ---

bool MessageCommand::Divide(Interpreter& story, Voices voices) {
  SubEvent& scene = story.Scene();
  const int voice_before = story.State().voiceID_;
  m_Pages = scene.DivisionMessage(story.Text(), m_Closes, voices != Voices::NONE);
  FindVoices(story, voices, voice_before);
  for (SubEvent::MessagePage& page : m_Pages) {
    SubEvent::CuePlaces cues;
    page.text = scene.ExchangeMessage(story.Data(), page.text, cues, false);
    m_Eyes.Add(std::move(cues.closeEye), std::move(cues.openEye));
    if (!m_IsInConcert) m_Mouths.Add(std::move(cues.closeMouth), std::move(cues.openMouth));
  }
  return !m_Pages.empty();
}

void MessageCommand::FindVoices(Interpreter& story, Voices voices, int voice_before) {
  if (voices == Voices::NONE || m_Pages.empty()) return;
  if (voices == Voices::BY_TEXT) {
    for (SubEvent::MessagePage& page : m_Pages) page.voiceID = FindVoice(story, page.text);
  }
  if (story.recorded_voice_id > 0) m_Pages[0].voiceID = std::exchange(story.recorded_voice_id, -1);

  const auto silence = [this] {
    for (SubEvent::MessagePage& page : m_Pages) page.voiceID = 0;
  };
  const std::vector<int>& talkers = story.Scene().charaManager_->talkCharaID_;
  if (story.Node().CheckCreateVoiceID() && std::ranges::none_of(talkers, HasVoice)) {
    silence();
    story.State().voiceID_ = voice_before;
  }
  if (voices == Voices::QUOTED) {
    if (const auto voice = engine::ReadInt(story.Attribute("音声番号"))) m_Pages[0].voiceID = *voice;
    story.State().voiceID_ = voice_before;
  }
  if (!m_IsInConcert && !story.State().isVoiceDownloaded_) silence();
}

// By the window that the line is meant for: another one may still be fading, and in a skip none opens.
std::string MessageCommand::LoggedName(Interpreter& story) const {
  if (!m_HasTalker) return SubEvent::NOBODY;
  return m_IsNovel ? "" : story.Scene().talkWindowManager_->GetTalkName();
}

void MessageCommand::Log(Interpreter& story) const {
  const std::vector<int>& talkers = story.Scene().charaManager_->talkCharaID_;
  const int nobody = m_HasTalker ? SubEvent::MANID_NOT_APPLICABLE : SubEvent::MANID_INVALID;
  const bool isNamed = m_Page == 0 && !m_Voice.empty();
  story.Host().PushBackLogElem(
      m_HasTalker && !talkers.empty() ? talkers.front() : nobody, LoggedName(story), Page().text,
      isNamed ? m_Voice : SubEvent::MessageVoiceIDForString(Page().voiceID), story.State().isEchoFlag_);
}

void MessageCommand::PutOut(Interpreter& story) {
  for (; m_Page < m_Pages.size(); ++m_Page) {
    story.Scene().talkWindowManager_->SetTalkText(Page().text);
    const int eyes = m_Eyes.CheckHappenEye(static_cast<int>(m_Page), PageLength());
    if (eyes > 0 || (eyes < 0 && m_IsInConcert)) SetEyes(story, eyes > 0);
    Log(story);
  }
}

int MessageCommand::PageLength() const {
  return static_cast<int>(engine::UnitCount(Page().text));
}

// --- Lips and eyes ---

void MessageCommand::MoveLips(Interpreter& story) const {
  if (!m_HasTalker || (m_IsNovel && m_Page > 0)) return;
  SubEvent& scene = story.Scene();
  const bool followsVoice = m_IsInConcert || (!m_IsGenericVoice && story.Node().CheckOutputScript());
  if (Page().voiceID > 0 && followsVoice) {
    const engine::Ref<engine::SoundSource> voice = Sound::Get()->GetVoiceAudioSource(0);
    scene.charaManager_->SetVoice(voice);
    scene.miniCharaManager_->SetVoice(voice);
  } else if (!SubEvent::RemoveNoVoiceText(Page().text).empty()) {
    const float seconds = static_cast<float>(PageLength()) * SECONDS_A_LETTER;
    scene.charaManager_->SetVoice(seconds);
    scene.miniCharaManager_->SetVoice(seconds);
  }
}

void MessageCommand::SetEyes(Interpreter& story, bool areOpen) const {
  SubEvent::StoryCharacterManager& cast = *story.Scene().charaManager_;
  if (m_IsInConcert) return areOpen ? cast.SetOpenEye() : cast.SetCloseEye();
  const int talker = story.State().NowTalkerID_;
  areOpen ? cast.SetOpenEye(talker) : cast.SetCloseEye(talker);
}

void MessageCommand::FireCues(Interpreter& story, int typed) {
  SubEvent& scene = story.Scene();
  const int talker = story.State().NowTalkerID_;
  const int page = static_cast<int>(m_Page);
  const int eyes = m_IsNovel ? 0 : m_Eyes.CheckHappenEye(page, typed);
  if (eyes != 0) SetEyes(story, eyes > 0);
  const int mouth = m_Mouths.CheckHappenMouth(page, typed);
  if (mouth < 0) {
    scene.charaManager_->SetMouthDef(talker);
    scene.miniCharaManager_->SetMouthDefault(talker);
  } else if (mouth > 0) {
    scene.charaManager_->SetMouthNormal(talker);
    scene.miniCharaManager_->SetMouthNormal(talker);
  }
}

// --- Typing, and going on ---

Turn MessageCommand::Type(Interpreter& story) {
  SubEvent& scene = story.Scene();
  auto& talk = *scene.talkWindowManager_;
  scene.activeTagName_ = story.Node().Attribute_.name;
  const bool is_typing = talk.UpdateTalkText();
  FireCues(story, is_typing ? talk.GetViewIdx() : WHOLE_PAGE);
  if (!is_typing) return GoesOn(story) || scene.CheckSkip() ? Advance(story) : Turn::AGAIN;

  const bool is_hurried = scene.CheckHighSpeedAuto() || scene.CheckSkip();
  if (is_hurried || (TakesInput() && scene.CheckNextButton(false, SubEvent::AUTO_TIMER))) {
    talk.FullOpenText();
    scene.isPush_ = false;
    scene.autoTimer_ = 0;
    FireCues(story, WHOLE_PAGE);
  }
  return Turn::AGAIN;
}

bool MessageCommand::GoesOn(Interpreter& story) {
  SubEvent& scene = story.Scene();
  scene.talkWindowManager_->SetEndText();
  scene.UpdateAutoTimer();
  return scene.CheckNextButton(Page().autoNext, SubEvent::AUTO_TIMER);
}

Turn MessageCommand::Advance(Interpreter& story) {
  SubEvent& scene = story.Scene();
  auto& talk = *scene.talkWindowManager_;
  const int talker = story.State().NowTalkerID_;
  const int page = static_cast<int>(m_Page);
  scene.activeTagName_.clear();
  scene.isPush_ = false;
  scene.autoTimer_ = 0;
  talk.SetNonActiveDictionary();
  if (!m_IsInConcert && m_Eyes.CheckCloseEye(page)) SetEyes(story, true);
  if (m_Mouths.CheckCloseMouth(page)) {
    scene.charaManager_->SetMouthNormal(talker);
    scene.miniCharaManager_->SetMouthNormal(talker);
  }

  ++m_Page;
  if (scene.CheckSkip()) {
    for (; m_Page < m_Pages.size(); ++m_Page) Log(story);
    talk.SetNonActive(false);
    return Turn::NOW;
  }
  if (!m_IsInConcert || m_Page == m_Pages.size()) Sound::Get()->StopVoice();
  if (m_Page < m_Pages.size()) {
    ShowPage(story);
    Log(story);
    m_Phase = m_IsNovel ? Phase::TYPE : Phase::VOICE;
    return Turn::AGAIN_NOW;
  }
  if (m_Closes) talk.SetNonActive(false);
  scene.charaManager_->StopVoice();
  scene.miniCharaManager_->StopVoice();
  return Turn::NEXT_FRAME;
}

}  // namespace game
