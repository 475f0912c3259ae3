/*
 * Plays the selected story and handles what follows it: the reading is reported to the server, the
 * lists are loaded again, and the gains appear one dialog after another. StoryStep wraps this in a
 * loop that offers the next episode for as long as the player agrees. The two dialog steps at the
 * end serve the taps on the same screen.
 */
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/StoryGains.h"
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/select/SpoilerCheck.h"
#include "game/story/select/StorySelect.h"
#include "game/ui/SimpleDialog.h"
#include "game/util/ConstData.h"

namespace game {

Step StorySelect::StoryStep(bool isPlayStartSe) {
  if (isPlayStartSe) PlaySe(Se::DECISION);
  for (bool goesOn = true; goesOn;) {
    // selectStory_ is read anew on each round, so moving it to the next id is enough to continue.
    co_await ReadStoryStep(SelectedKind(), selectStory_);
    // Cleared after each reading. Only the yes callback sets it again, so any other answer ends
    // the loop.
    goesOn = false;
    const int next = GetNextEpisodeId();
    if (next < 0 || ConstData::ServerVersion < ConstData::Version_1_23_00) co_return;
    SetActiveThisScene(false);
    const MUtility& texts = MasterData::Texts();
    co_await YesNoDialogStep({texts.common_confirmation(), texts.keep_reading()},
                             [&goesOn] { goesOn = true; });
    SetActiveThisScene(true);
    if (goesOn) selectStory_ = next;
  }
}

Step StorySelect::ReadStoryStep(int kind, int story_id) {
  UserData* user = UserData::Get();
  // Taken before the story runs, so that the same music can be started again once the sub scene is
  // released.
  const std::string music = Sound::Get()->GetPlayBgm();
  co_await Root::Get()->TitleFadeOut();

  std::vector<DBConnect::SendReceiveChoice> choices;
  std::vector<DBConnect::SendRewardItem> rewards;
  Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
  host->SetStory(kind, story_id, "", "", {.isBlackBase = true, .isRecollection = true});
  co_await host->Drive();
  // Choices and rewards have to be fetched before the release, as host is not used after it.
  host->RefSendData(choices, rewards);
  ReleaseSubScene(host);
  Sound::Get()->PlayBgm(music);

  // 1 reports a first reading, 0 a repeat.
  const int read = user->IsReadStory(kind, story_id) ? 0 : 1;
  const JSON2Object reply =
      co_await Checked(DBConnect::Get()->ReadStory(kind, story_id, read, choices, rewards, {}));
  const StoryGains gains = StoryGains::Take(reply, kind, story_id);
  SendAchievement(reply, true);
  user->SaveLocalUserData();

  // The lists are rebuilt while the screen is still dark, so the fade-in shows the new state.
  co_await InitStoryList();
  co_await GetStoryList();
  co_await Root::Get()->FadeIn();

  // Item rewards come from the story scene itself, while jewels, avatars and cards come from the
  // server's reply.
  const OrderedMap<int, int> items = StoryGains::Sum(rewards);
  if (!items.IsEmpty()) co_await StoryRewardDialogStepItem(items);
  if (gains.jewels > 0) co_await StoryRewardDialogStepDia(gains.jewels);
  for (const int avatar : gains.avatars) co_await StoryRewardDialogStepAvatar(avatar);
  co_await CardGetStep(gains.cards);
  ResetAchievemetHold();
  CreateEpScroll();
}

// --- Its small dialogs ---

Step StorySelect::DialogStep(DialogText text) {
  PlaySe(Se::OPEN);
  Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  dialog->SetText(text);
  co_await DriveSubScene(dialog);
}

Step StorySelect::spoilerCheckDialogStep(SimpleFunc func) {
  PlaySe(Se::OPEN);
  Ref<SpoilerCheck> dialog = CreateSubScene<SpoilerCheck>();
  co_await dialog->Drive();
  // The result is read before the dialog is released, and func runs only on OK.
  if (dialog->GetResult() == SpoilerCheck::MainScene::OK) func();
  ReleaseSubScene(dialog);
}

}  // namespace game
