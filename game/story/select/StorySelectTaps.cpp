/*
 * Decides what a tap on an episode leads to. SelectEpisodeStep lets a character's stories pass a
 * spoiler question first, then goes to one branch for open stories and another for closed ones,
 * and each picks a step by kind. Open stories are played through StoryStep unless something still
 * stands before them. Closed ones tell what is missing, and some offer a way there, which is only
 * noted in m_CommonStatus and JumpData here.
 */
#include "game/assets/Sound.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/player/CharaStatus.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/select/StorySelect.h"

namespace game {
namespace {

constexpr int JUMP_MAIN_QUEST = 13, JUMP_GIFT = 18;  // of a banner
constexpr char IS_CLOSED[] = "並未解放。", READ_FIRST[] = "需要先閱讀。", CHOOSE_ANEW[] = "裡的另一個選擇。";

std::string NameOf(int chara_id) {
  const auto chara = MasterData::Find(&MasterData::mChara, chara_id);
  // An unknown character gives an empty name, so titles can still be built.
  return chara ? chara->name : "";
}

std::string CharaTitle(const MCharaStory::One& story) {
  return Format("{0} 第{1}話", NameOf(story.chara_id), story.chara_story_id);
}

// A present that the character would take.
bool HasGift(int chara_id) {
  for (const auto& held : UserData::Get()->GetHaveItems()) {
    const auto item = MasterData::Find(&MasterData::mItem, held->item_id);
    // A gift_chara_id of 0 suits any character, another value only the one it names. Items with
    // none left do not count.
    if (held->num > 0 && item && item->item_type == UseItemType::NEXUS_UP &&
        (item->gift_chara_id == 0 || item->gift_chara_id == chara_id))
      return true;
  }
  return false;
}

// Whether an open story keeps the reader until she knows the one before. A mission may have opened it while
// that is closed, and then it does not.
bool WaitsFor(int kind, int parent_id) {
  const UserData& user = *UserData::Get();
  return user.IsOpenStory(kind, parent_id) && !user.IsReadStory(kind, parent_id);
}

void JumpTo(int& status, int target, int banner, std::string parameter = {}) {
  // Only notes the destination. A call without a parameter also empties the string of an earlier
  // jump, so no old value stays behind.
  status = target;
  JumpData::Get()->banner_jump_param = banner;
  JumpData::Get()->banner_jump_param_str = std::move(parameter);
}

}  // namespace

Step StorySelect::SelectEpisodeStep() {
  // Kept as local values, because the steps below wait for the player and StoryStep can move
  // selectStory_ on.
  const int kind = SelectedKind(), story_id = selectStory_;
  // Comes before the open test, so the spoiler question is asked for closed character stories as
  // well.
  if (kind == StoryType::CHARA && !co_await IsCharaWelcomeStep(story_id)) co_return;
  if (UserData::Get()->IsOpenStory(kind, story_id)) {
    co_await OpenEpisodeStep(kind, story_id);
  } else {
    co_await LockedEpisodeStep(kind, story_id);
  }
}

StepOf<bool> StorySelect::IsCharaWelcomeStep(int story_id) {
  const auto story = MasterData::Get()->mCharaStory->Get(story_id);
  const auto status = story ? UserData::Get()->GetCharaStartus(story->chara_id) : nullptr;
  const auto chara = story ? MasterData::Find(&MasterData::mChara, story->chara_id) : nullptr;
  // True means go on. Where data is missing there is nothing to ask, and the later steps deal with
  // the missing row themselves. A character once opened is not asked about again.
  if (!status || !chara || status->m_OpenChara) co_return true;
  bool isWelcome = CheckMainChapterOpen(chara->lock_chapter_id);
  // Asked only if the player has not reached the chapter that guards this character. Any answer
  // but OK leaves isWelcome false.
  if (!isWelcome) co_await spoilerCheckDialogStep([&isWelcome] { isWelcome = true; });
  if (isWelcome) {
    // Set and saved together, so that the question is not repeated for this character, also when
    // the chapter check alone let the player in.
    status->SetOpenChara(true);
    LocalSave::SaveOpenChara();
  }
  co_return isWelcome;
}

// --- Open ones ---

Step StorySelect::OpenEpisodeStep(int kind, int story_id) {
  // Not a coroutine itself: it hands back the step of the chosen kind, and the caller awaits that.
  switch (kind) {
    case StoryType::WALK:
      return StoryStep(true);
    case StoryType::EVENT:
      // Event stories share one method for both states. An open one passes an empty function, a
      // closed one a function that sets m_IsListBroken.
      return ProcEventStory(story_id, {});
    case StoryType::CARD:
      return OpenCardStep(story_id);
    case StoryType::CHARA:
      return OpenCharaStep(story_id);
    case StoryType::MAIN:
      return PlayMainStep();
    default:
      return StoryStep(true);
  }
}

Step StorySelect::OpenCardStep(int story_id) {
  const Row<MCardStory::One> story = MasterData::Get()->mCardStory->Get(story_id);
  if (!story) {
    co_await OpenDialogStep({"解放錯誤", "資料不正確"});
  } else if (UserData::Get()->getOpenCardStory(story->card_id, story_id) < 1) {
    const std::string reason = story->lv != 0 ? "開放等級不足。" : STR_TABLE::STORY_STORY_RELEASE();
    co_await OpenDialogStep({CardTitle(*story), reason});
  } else {
    // An open but unread earlier story leads to CardStory instead of the reading.
    co_await (WaitsFor(StoryType::CARD, story->parent_id) ? CardStory(story_id) : StoryStep(true));
  }
}

Step StorySelect::OpenCharaStep(int story_id) {
  const MCharaStory& stories = *MasterData::Get()->mCharaStory;
  const Row<MCharaStory::One> story = stories.Get(story_id);
  if (!story) co_return;
  // Beyond this line the parent is a story the player has open, which is why its row is used below
  // without a test.
  if (!WaitsFor(StoryType::CHARA, story->parent_id)) co_return co_await StoryStep(true);
  const Row<MCharaStory::One> parent = stories.Get(story->parent_id);
  co_await OpenDialogStep({CharaTitle(*story), Lines{" " + parent->storySubTitle, READ_FIRST}});
}

// A story may change what is seen behind the list.
Step StorySelect::PlayMainStep() {
  // Remembered before the reading. StoryStep may play several episodes in a row, and one
  // comparison afterwards covers them all.
  const int before = MainBackMovie_id;
  co_await StoryStep(true);
  MainBackMovie_id = UserData::Get()->GetMovieOpenId(StoryType::MAIN);
  if (MainBackMovie_id == before) co_return;
  BackMovie& movie = backMovies[Movie2];
  // The old film has to fade out completely before Show starts to fetch and puts a new texture in
  // its place.
  co_await movie.Leave();
  movie.Show(m_SvrAssetMgr);
}

// --- Closed ones: what opens them, and the way there ---

Step StorySelect::LockedEpisodeStep(int kind, int story_id) {
  switch (kind) {
    case StoryType::MAIN:
      return LockedMainStep(story_id);
    case StoryType::CHARA:
      return LockedCharaStep(story_id);
    case StoryType::WALK:
      return LockedWalkStep(story_id);
    case StoryType::CARD:
      return LockedCardStep(story_id);
    case StoryType::EVENT:
      return ProcEventStory(story_id, [this] { m_IsListBroken = true; });
    default:
      return {};
  }
}

Step StorySelect::LockedMainStep(int story_id) {
  const MasterData& master = *MasterData::Get();
  const UserData& user = *UserData::Get();
  const Row<MMainStory::One> story = master.mMainStory->Get(story_id);
  if (!story) co_return;
  // Hard episodes are numbered from HARD_STORY_VAL upwards, and the remainder gives the number to
  // show. Were the value 100, episode 103 would be shown as HARD and 3.
  const bool isHard = story->episode_id >= MMainStory::HARD_STORY_VAL;
  const std::string number =
      Format("{0}{1}話", ChapterName(story->chapter_id), story->episode_id % MMainStory::HARD_STORY_VAL);
  const std::string title = (isHard ? "HARD" : "") + number;

  const auto area = master.mMainQuestArea->Get(story->open_area);
  // With no area to clear, or with the area cleared, the quest is not what is missing. Then the
  // story before is named, or a plain notice is given if there is none.
  if (!area || user.IsClearMap(story->open_area)) {
    const Row<MMainStory::One> parent = master.mMainStory->Get(story->parent_id);
    if (parent) {
      // An answer in the story before may open it.
      const bool isRead = user.IsReadStory(StoryType::MAIN, parent->story_id);
      const std::string name = Format(isRead ? "「{0}」" : " {0}", parent->storySubTitle);
      co_await OpenDialogStep(
          {area ? title : number, Lines{"要解放此故事需要", name, isRead ? CHOOSE_ANEW : READ_FIRST}});
    } else {
      co_await OpenDialogStep({number, IS_CLOSED});
    }
    co_return;
  }

  const auto chapter = master.mMainStory->GetForChapters(story->chapter_id);
  // Looks for the episode directly before within the same chapter: 4 for episode 5. Episode 1
  // finds none, because number 0 is ruled out.
  const auto previous = std::ranges::find_if(chapter, [&](const auto& other) {
    return other->episode_id > 0 && other->episode_id == story->episode_id - 1;
  });
  // A campaign on the previous episode changes the condition, so its text replaces the quest
  // offer. Hard episodes skip this.
  if (!isHard && previous != chapter.end()) {
    const auto campaign = user.GetStoryOpenGeneralCampaign(StoryType::MAIN, (*previous)->story_id);
    if (campaign) {
      co_await OpenDialogStep({number, CampaignReadingText(*campaign, **previous)});
      co_return;
    }
  }
  const auto stage = master.mMainQuest->Get(area->stage_id);
  // area is known to exist here, as a missing one has returned above. The stage may still be
  // missing, and then the normal text is used.
  const std::string text = stage && stage->hard_base_stage > 0
                               ? STR_TABLE::STORY_FMT_HARD_MAIN_QUEST_RELEASE()
                               : STR_TABLE::STORY_FMT_MAIN_QUEST_RELEASE();
  co_await ReleaseDialogStep(
      {title, Format(text, area->map_name)}, false,
      [this] { JumpTo(m_CommonStatus, Common::Status::JUMP_QUEST, JUMP_MAIN_QUEST); },
      MasterData::Texts().to_main_story());
}

Step StorySelect::LockedCharaStep(int story_id) {
  const MasterData& master = *MasterData::Get();
  const Row<MCharaStory::One> story = master.mCharaStory->Get(story_id);
  if (!story) {
    co_await DialogStep({"解放條件", IS_CLOSED});
    co_return;
  }
  const std::string title = CharaTitle(*story);
  const auto status = UserData::Get()->GetCharaStartus(story->chara_id);
  const Row<MCharaStory::One> parent = master.mCharaStory->Get(story->parent_id);
  // The order of the tests picks the reason. Free practice comes first, so such a story gets the
  // practice text whatever the trust is. Then comes trust that is too low, then the story before.
  // Without a status none of them applies and the plain notice is shown.
  if (status && story->chara_story_need_free_practice) {
    co_await OpenDialogStep({title, Format(MasterData::Texts().condition_need_voluntary(), story->lv)});
  } else if (status && status->getTrustLv() < story->lv) {
    co_await GiftOfferStep(title, story);
  } else if (status && parent) {
    co_await OpenDialogStep({title, Lines{" " + parent->storySubTitle, READ_FIRST}});
  } else {
    co_await OpenDialogStep({title, IS_CLOSED});
  }
}

// Presents raise the trust that the story asks for.
Step StorySelect::GiftOfferStep(std::string title, Row<MCharaStory::One> story) {
  const MUtility& texts = MasterData::Texts();
  // Looked up once before the dialog, so that the look of the button and the reaction to its tap
  // agree.
  const bool hasGift = HasGift(story->chara_id);
  bool isAsked = false;
  co_await ReleaseDialogStep(
      {title, Format("在{0}{1}解放", texts.chara_trust_unit(), story->lv)}, !hasGift,
      [&isAsked] { isAsked = true; }, texts.to_chara_love());
  // The callback runs for a tap on either form of the button, so it only notes the tap. What
  // follows depends on hasGift.
  if (!isAsked) co_return;
  if (hasGift) {
    JumpTo(m_CommonStatus, Common::Status::JUMP_CARD, JUMP_GIFT);
  } else {
    co_await SimpleDialogStep({texts.common_confirmation(), texts.to_chara_love_stop()});
  }
}

Step StorySelect::LockedWalkStep(int story_id) {
  const MasterData& master = *MasterData::Get();
  const auto story = master.mStorySubEventData->Get(StoryType::WALK, story_id);
  // A missing story makes both lookups null, so the single test below covers the story, the
  // character and the quest.
  const auto chara = story ? master.mChara->Get(story->charaID_) : nullptr;
  const auto quest = story ? master.mMainQuest->Get(story->walk_chapter) : nullptr;
  if (!chara || !quest) {
    co_await DialogStep({"解放條件", IS_CLOSED});
    co_return;
  }
  // Copied out, so that the closure keeps a plain number and not the row.
  const int chapter = story->walk_chapter;
  co_await ReleaseDialogStep(
      {Format("{0} WALK Story{1}章", chara->name, chapter),
       Format("{0}章 {1}的WALK解放", chapter, quest->name)},
      false,
      [this, chapter] {
        // The chapter travels as the string parameter, which the jump from a main story leaves
        // empty.
        JumpTo(m_CommonStatus, Common::Status::JUMP_QUEST, JUMP_MAIN_QUEST, std::to_string(chapter));
      },
      MasterData::Texts().to_main_story());
}

Step StorySelect::LockedCardStep(int story_id) {
  const Row<MCardStory::One> story = MasterData::Get()->mCardStory->Get(story_id);
  if (!story) co_return;
  // With the card in hand CardStory takes over. Without it there is nothing to raise, and a notice
  // is all that is given.
  if (UserData::Get()->GetCardStatus(story->card_id)) {
    co_await CardStory(story_id);
  } else {
    co_await OpenDialogStep({CardTitle(*story), "尚未在養成之路中解放。"});
  }
}

}  // namespace game
