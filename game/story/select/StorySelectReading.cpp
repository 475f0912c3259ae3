#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/StorySubEvent.h"
#include "game/story/select/SpoilerCheck.h"
#include "game/story/select/StorySelect.h"
#include "game/ui/SimpleDialog.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

struct Gains {
  int jewels = 0;
  std::vector<int> cards, avatars;
};

// Takes over what the reading has changed. A card given twice is shown once.
Gains Apply(const DBConnect::ReceiveReadStory& reply) {
  constexpr int GIFT_CARD = 3;
  UserData* user = UserData::Get();
  Gains gains{.jewels = ClampToInt(std::int64_t{reply.fgem} - user->mc), .avatars = reply.avatarIDs};
  user->SetMc(reply.fgem);
  for (const auto& item : reply.items) user->SetItem(item.id, item.qty);
  for (const auto& points : reply.cmus) user->SetCharaComuPt(points.crid, points.cmu);
  for (const int music : reply.musicIDs) user->AddGalleryMusic(music);
  for (const int background : reply.bgIDs) user->AddMypageBg(background);
  user->AddPosters(reply.posterIDs);
  for (const auto& gift : reply.gifts) {
    if (gift.type == GIFT_CARD && std::ranges::find(gains.cards, gift.itid) == gains.cards.end())
      gains.cards.push_back(gift.itid);
  }
  return gains;
}

}  // namespace

Step StorySelect::StoryStep(bool isPlayStartSe) {
  if (isPlayStartSe) PlaySe(Se::DECISION);
  for (bool goesOn = true; goesOn;) {
    co_await ReadStoryStep(SelectedKind(), selectStory_);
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
  const std::string music = Sound::Get()->GetPlayBgm();
  co_await Root::Get()->TitleFadeOut();

  std::vector<DBConnect::SendReceiveChoice> choices;
  std::vector<DBConnect::SendRewardItem> rewards;
  Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
  host->SetStory(kind, story_id, "", "", {.isBlackBase = true, .isRecollection = true});
  co_await host->Drive();
  host->RefSendData(choices, rewards);
  ReleaseSubScene(host);
  Sound::Get()->PlayBgm(music);

  const int read = user->IsReadStory(kind, story_id) ? 0 : 1;
  const JSON2Object reply =
      co_await Checked(DBConnect::Get()->ReadStory(kind, story_id, read, choices, rewards, {}));
  const Gains gains = Apply(DBConnect::ReceiveReadStory(reply));
  SendAchievement(reply, true);
  user->ReadStory(kind, story_id);
  user->SaveLocalUserData();

  co_await InitStoryList();
  co_await GetStoryList();
  co_await Root::Get()->FadeIn();

  OrderedMap<int, int> items;
  for (const auto& reward : rewards) {
    for (const auto& item : reward.items) items[item.id] += item.qty;
  }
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
  co_await dialog->Drive();
  ReleaseSubScene(dialog);
}

Step StorySelect::spoilerCheckDialogStep(SimpleFunc func) {
  PlaySe(Se::OPEN);
  Ref<SpoilerCheck> dialog = CreateSubScene<SpoilerCheck>();
  co_await dialog->Drive();
  if (dialog->GetResult() == SpoilerCheck::MainScene::OK) func();
  ReleaseSubScene(dialog);
}

}  // namespace game
