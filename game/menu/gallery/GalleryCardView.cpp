// An owned card at full size, and where a missing one is found.
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MAssistCard.h"
#include "game/card/data/MCard.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/data/CardSources.h"
#include "game/menu/gallery/GalleryScene.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

// Gives an empty name when one of the event tables is absent or no event gives the card, so that
// PlaceOf can go on to the story. An event that is found but has no runs listed gets the campaign
// text instead.
std::string EventName(int card_id) {
  const MasterData& master = *MasterData::Get();
  if (!master.mEventSchedule || !master.mEventPointReward || !master.mEventRankingReward) return "";
  const int event_id = CardSources::FindEvent(card_id, *master.mEventPointReward, *master.mEventRankingReward,
                                              *master.mEventSchedule);
  if (event_id == 0) return "";
  const auto runs = master.mEventSchedule->GetList(event_id);
  return runs.empty() ? STR_TABLE::GALL_TXT_CAMPAIGN() : runs.front()->name;
}

// Empty when the tables name none.
std::string PlaceOf(int card_id, bool isAssist) {
  const MasterData& master = *MasterData::Get();
  const bool isStoryReward = CardSources::IsStoryReward(card_id, isAssist, *master.mMainStory,
                                                        *master.mMainQuestArea, *master.mMainQuest);
  // Assist cards are looked for in the stories alone. For the others a draw goes before an event,
  // and only a draw's name is joined with the story text; an event's name stands by itself even if
  // a story gives the card too.
  if (!isAssist) {
    if (const auto goods = CardSources::FindGacha(card_id, *master.mGachaDrop, *master.mGachaGoods,
                                                  *master.mGachaCase, Util::JapaneseDate()))
      return isStoryReward ? Format(STR_TABLE::GALL_FMT_OR(), STR_TABLE::GALL_TXT_STORY(), goods->name)
                           : goods->name;
    if (std::string event = EventName(card_id); !event.empty()) return event;
  }
  return isStoryReward ? STR_TABLE::GALL_TXT_STORY() : "";
}

// Takes any row type, as cards and assist cards come from different tables, and gives an empty
// name for a missing row.
std::string NameOf(const auto& card) {
  return card ? card->name : "";
}

}  // namespace

// --- At full size ---

Step GalleryScene::ShowCardStill() {
  m_Zoom.SetActive(true);
  // Drops a command left over from before, which could otherwise close or change the picture at
  // once.
  m_ShowExec = ShowExec::NONE;
  co_await ShowCardImage(false);
  co_await ShowCardStep();
  m_isChangeImg = false;
  // The picture and the film both go, since the view may have ended on either.
  ClearCardStill();
  ClearMovie();
  // Done while the view still covers the list, so the repainted cells are ready when it is hidden.
  RecordCardViewed();
  m_Zoom.SetActive(false);
  // ShowCommonCard may have chosen another scaling for this canvas; the next user finds COVER
  // again.
  m_MediaCanvasScaler->SetScaling(Canvas::Scaling::COVER);
}

Step GalleryScene::ShowCardStep() {
  // Looks for a command once a frame until OK comes. The wait stands in the loop's head so that
  // the continue below passes through it too.
  for (ShowExec exec; (exec = TakeShowExec()) != ShowExec::OK; co_await NextFrame()) {
    if (exec != ShowExec::CHANGE) continue;
    PlaySe(Se::CATEGORY_OK);
    co_await ShowCardImage(true);
    // With the second picture shown there is nothing more to change to; CardStep sets this anew
    // for the next card.
    m_isChangeImg = false;
    m_ShowExec = ShowExec::NONE;  // a tap in the meantime was not meant for this picture
  }
  PlaySe(Se::CANCEL);
}

// Empties the layers, then picks one of four ways to fill them: an assist card's single picture, a
// figure before a place, a film or stacked layers. The changed look is picture 2 of the same card.
Step GalleryScene::ShowCardImage(bool isChange) {
  ClearCardStill();
  if (m_GalleryCard.IsAssist()) {
    m_Zoom.Anim->Play("Appear", 0);
    LoadAddressableAssistCardStill(OwnLoader(), m_Zoom.CardImage, SelectedCardID);
    co_return;
  }
  const Row<MCard::One> card = MasterData::Get()->mCard->Get(SelectedCardID);
  const int image_no = isChange ? 2 : 1;
  // A one-layer picture goes to ShowCardLayers whatever its rarity. Otherwise cards below SSR get
  // the figure and place, and the film is only for the changed look: an SSR card with movie_id 0
  // shows the layers of picture 2.
  const bool isOneLayer = card->IsOneLayer(image_no);
  if (!isOneLayer && card->rarity < CardRarity::SSR) {
    co_await ShowCommonCard(isChange ? card->bg_image_after : card->bg_image, image_no);
  } else if (!isOneLayer && isChange && card->movie_id != 0) {
    co_await ShowCardMovie();
  } else {
    ShowCardLayers(*card, image_no);
  }
}

// The figure steps in front of a blurred place, once both are there.
Step GalleryScene::ShowCommonCard(int place, int image_no) {
  m_MediaCanvasScaler->SetScaling(ScreenMatchMode());
  m_Zoom.Anim->Play("Default", 0);
  // A place below 1 means none: the background stays empty and unblurred, as ClearCardStill left
  // it.
  if (place >= 1) {
    m_MediaBGBlur->SetEnabled(true);
    LoadAddressableTexture(OwnLoader(), m_Zoom.BgImage, Address::CardBg(place));
  }
  LoadAddressableTexture(OwnLoader(), m_Zoom.CardImage, Address::CardStillChara(SelectedCardID, image_no));
  co_await LoadWait();
  // Waits for the animation to end, so ShowCardStep takes no command before the figure has
  // arrived.
  co_await UIHelper::WaitAnimation(m_Zoom.Anim, "In");
}

void GalleryScene::ShowCardLayers(const MCardOne& card, int image_no) {
  // The address is a parameter of any type, so one helper serves all four layers with the same
  // card and picture number.
  const auto layer = [&](RawImage* image, const auto& address) {
    LoadAddressableTexture(OwnLoader(), image, address(card.card_id, image_no));
  };
  m_Zoom.Anim->Play("Appear", 0);
  layer(m_Zoom.BgImage, Address::CardStillBg);
  // The background image already holds the whole picture here; the other layers stay cleared.
  if (card.IsOneLayer(image_no)) return;
  layer(m_Zoom.CardImage, Address::CardStillChara);
  if (card.IsLayerFront(image_no == 2)) layer(m_Zoom.FrontImage, Address::CardStillFront);
  if (card.IsLayerEffect(image_no == 2)) layer(m_Zoom.EffectImage, Address::CardStillEffect);
}

// It plays once, over the music, and its end closes the view.
Step GalleryScene::ShowCardMovie() {
  const FilmFile film{Address::Label::CardMovie(SelectedCardID), Address::CardMovie(SelectedCardID)};
  if (co_await PrepareMovie(film)) PlayMovie();
}

// Used before each new picture as well as on closing, so that a layer the next one lacks does not
// keep the old texture. The blur goes too, as only ShowCommonCard wants it.
void GalleryScene::ClearCardStill() {
  for (RawImage* layer : {m_Zoom.BgImage, m_Zoom.CardImage, m_Zoom.FrontImage, m_Zoom.EffectImage})
    ClearPicture(layer);
  m_MediaBGBlur->SetEnabled(false);
}

// Notes the card as viewed, under its slot and not its card id. LookOf asks with the same slots,
// and that is how the new mark disappears.
void GalleryScene::RecordCardViewed() {
  UserData& user = *UserData::Get();
  UserData::GalleryCardOpenInfo& viewed = user.galley_cardopen_info;
  if (m_GalleryCard.IsAssist()) {
    const int slot = user.GetAssistSlotIdFromCardId(SelectedCardID);
    // A card seen before needs neither a repaint nor the changed flag.
    if (viewed.IsOpenedAssistCard(slot)) return;
    viewed.AddAssistCard(slot);
  } else {
    const int slot = user.GetHaveSlotId(SelectedCardID);
    if (viewed.IsOpenedCard(slot)) return;
    viewed.AddCard(slot);
  }
  m_GalleryCard.Scroll.Repaint();
  m_CardOpenInfoChanged = true;
}

// The figure keeps its whole height, whatever the screen's form.
Canvas::Scaling GalleryScene::ScreenMatchMode() const {
  const Ref<Node> screen = Need("UICanvas");
  // A screen of exactly the design's proportions counts as not narrow and gets EXPAND.
  const bool isNarrow = screen->Width() / screen->Height() < Canvas::DESIGN_WIDTH / Canvas::DESIGN_HEIGHT;
  return isNarrow ? Canvas::Scaling::COVER : Canvas::Scaling::EXPAND;
}

// --- A missing card ---

Step GalleryScene::NoCardDialogStep() {
  // Not a coroutine itself: the texts are set as soon as it is called, and the Step that it
  // returns is NoticeStep's. The dialog is a member, so it outlives this call.
  const MUtility& texts = MasterData::Texts();
  const bool isAssist = m_GalleryCard.IsAssist();
  const std::string place = PlaceOf(SelectedCardID, isAssist);
  gallery::NoticeDialog& dialog = NoGetCardDialog_;
  dialog.SetText("label/txt_Title", isAssist ? texts.ungained_assist_card() : texts.ungained_card());
  dialog.SetText("Information/card_name/txt_card_name",
                 isAssist ? NameOf(MasterData::Find(&MasterData::mAssistCard, SelectedCardID))
                          : NameOf(MasterData::Find(&MasterData::mCard, SelectedCardID)));
  // With no source in the tables the card is put down to a campaign.
  dialog.SetText("Information/card_get_place/txt_card_get_place",
                 place.empty() ? STR_TABLE::GALL_TXT_CAMPAIGN() : place);
  // The same period text is shown whatever the source.
  dialog.SetText("Information/card_get_period/txt_card_get_period", STR_TABLE::SYS_TXT_MUKIGEN());
  return NoticeStep(&dialog);
}

}  // namespace game
