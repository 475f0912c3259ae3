// The card's picture, the choice between its two, and the view that fills the screen.
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/card/list/CardDetail.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"

namespace game {

// A guest's second picture needs both the guest's own permission and the player's setting. An
// owned card answers for itself, and the remaining modes have none.
bool CardDetail::HasSecondPicture() const {
  if (m_DetailMode == DetailMode::SUPPORT)
    return m_SupportUser->m_EnableImageChange && UserData::Get()->config.image_bloom;
  return IsOwned() && m_Card->enableImageChange();
}

void CardDetail::UpdateCardIcon() {
  const Ref<Node> layers = m_Window->Need("Card/Mask/Card");
  // Every layer is emptied first, so one that the new picture does not fill cannot keep a piece of
  // the old.
  for (const Ref<Node>& layer : layers->Children()) ClearPicture(layer->Get<RawImage>());
  LoadAddressableCardLayerSet(Loader(), *m_CardMaster, ImageNo(), layers->Need<RawImage>("Bg"),
                              layers->Need<RawImage>("Card"), layers->Need<RawImage>("Front"),
                              layers->Need<RawImage>("Effect"));

  const bool hasSecond = HasSecondPicture();
  const Ref<Node> icons = m_Window->Need("Status/Window/Icon");
  const Ref<UIOCommonButton> before =
      BindButton(icons, "BeforeIconButton", m_MainExec, MainExec::IMAGE_BEFORE);
  const Ref<UIOCommonButton> after = BindButton(icons, "AfterIconButton", m_MainExec, MainExec::IMAGE_AFTER);
  ShowThumbnail(*before, 1);
  if (hasSecond) ShowThumbnail(*after, 2);
  // An owned card must really have its second picture to be marked as showing it. For other cards
  // m_CardImageChange alone decides, since they may show it without offering a choice.
  const bool showsSecond = m_CardImageChange && (hasSecond || !IsOwned());
  before->Need("Select")->SetActive(!showsSecond);
  after->Need("Select")->SetActive(showsSecond);
  after->Need("MovieText")->SetActive(hasSecond && m_CardMaster->movie_id > 0);
  // Four cases follow. Owned with a second picture: both buttons, free to choose. Owned without:
  // only the second one, disabled, and a tap on it asks for the explanation. Not owned with a
  // second: only that one, for viewing. Not owned without: neither.
  before->SetActive(IsOwned() && hasSecond);
  after->SetActive(IsOwned() || hasSecond);
  after->SetDisable(IsOwned() && !hasSecond);
  after->SetOnDisableClick([this] { m_MainExec = MainExec::ERROR_IMAGE_AFTER; });
  after->SetEnabled(IsOwned());  // a guest's shows, but cannot be chosen
}

void CardDetail::ShowThumbnail(const UIOCommonButton& button, int image_no) {
  LoadAddressableCard(Loader(), button.Need<RawImage>("Button/Normal"), m_SelectCardID, image_no);
  button.Need<ImageControl>("Button/Normal/Rarity")->Change(m_CardMaster->rarity);
}

Step CardDetail::ChangeThumbnail(bool toSecond) {
  // Choosing the picture already shown costs no request and makes no sound.
  if (toSecond == m_CardImageChange) co_return;
  PlaySe(Se::CHECK);
  // The server is told first, with the picture's number (1 or 2). The card and m_CardImageChange
  // follow only after that, and must change before the redraw, because ImageNo() reads the flag.
  co_await Checked(DBConnect::Get()->ChangeThumbnail(m_SelectCardSlot, toSecond ? 2 : 1));
  m_Card->ChangeImage(toSecond);
  m_CardImageChange = toSecond;
  UpdateCardIcon();
  LoadSDChara();
  // Holds the main loop until the new pictures are there, so no further button is served in
  // between.
  co_await WaitForPictures();
}

Step CardDetail::LockedPictureStep() {
  // Explains why the second picture is locked. A card without a road, or whose road has no panel
  // with change_image above 0, gets the text about having one picture. Otherwise a card of SSR or
  // higher with a movie gets a text of its own, and the rest get the general one.
  const Row<MSkillRoad> road = MasterData::Get()->mSkillRoad->Get(m_SelectCardID);
  const bool isOnRoad = road && road->First([](const auto& panel) { return panel.change_image > 0; });
  const bool isFilm = m_CardMaster->rarity >= CardRarity::SSR && m_CardMaster->movie_id > 0;
  PlaySe(Se::CANCEL);
  return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), !isOnRoad ? STR_TABLE::CRDDTL_CONTENT_ONE_PICTURE()
                                                          : isFilm  ? STR_TABLE::CRDDTL_CONTENT_ERROR2()
                                                                    : STR_TABLE::CRDDTL_CONTENT_ERROR0());
}

// --- Zoom

Step CardDetail::ZoomStep() {
  // The view spans two canvases: the ground lies on the back one, the other layers and the button
  // on the front one. Both have to be shown and hidden together.
  const Ref<Node> back = Need("FrontBGCanvas"), front = Need("FrontUICanvas");
  const Ref<Animator> zoom = front->Need<Animator>("Zoom");
  const Ref<Blur> blur = Need<Blur>("Camera/FrontBGCamera");
  const bool isPainting = m_CardMaster->rarity >= CardRarity::SSR;
  // The layers show together, once all have arrived.
  const Ref<CanvasGroup> ground = back->Need<CanvasGroup>("Zoom");
  back->SetActive(true);
  front->SetActive(true);
  // The canvases are active while loading, so alpha 0 and the "Hidden" state keep half-loaded
  // layers out of sight until WaitForPictures returns.
  ground->SetAlpha(0);
  zoom->Play("Hidden", 0);
  LoadZoomLayers(*back->Need<RawImage>("Zoom/Bg"), *zoom->GetNode());
  co_await WaitForPictures();
  ground->SetAlpha(1);
  // Only pictures below SSR can be blurred, and then only if the table says so for the picture
  // shown.
  blur->SetEnabled(!isPainting && m_CardMaster->IsBlur(ImageNo()));
  co_await UIHelper::WaitAnimation(zoom, isPainting ? "Appear" : "In");
  co_await WaitForZoomEnd(front);
  blur->SetEnabled(false);
  // The front canvas was already hidden by WaitForZoomEnd, which leaves the back one and the blur
  // to be put away here.
  back->SetActive(false);
}

void CardDetail::LoadZoomLayers(RawImage& ground, const Node& layers) {
  const MCardOne& card = *m_CardMaster;
  // The picture is named in two ways below: by number n (1 or 2) for addresses and IsOneLayer, by
  // the flag m_CardImageChange for the other layer questions. Both come from the same flag, so the
  // second picture is n = 2 and true.
  const int id = m_SelectCardID, n = ImageNo();
  const auto load = [&](const char* layer, const std::string& address) {
    LoadAddressableTexture(Loader(), layers.Need<RawImage>(layer), address);
  };
  ClearPicture(&ground);
  for (const Ref<Node>& layer : layers.Children()) ClearPicture(layer->Get<RawImage>());
  // Below SSR the picture is put together from a place, a pattern and the character. A place of 0
  // leaves the ground empty.
  if (card.rarity < CardRarity::SSR) {
    const int place = m_CardImageChange ? card.bg_image_after : card.bg_image;
    if (place > 0) LoadAddressableTexture(Loader(), &ground, Address::CardBg(place));
    load("Pattern", Address::CardStillPattern(card, n));
    load("Card", Address::CardStillChara(id, n));
    return;
  }
  LoadAddressableTexture(Loader(), &ground, Address::CardStillBg(id, n));
  // Here the ground is the whole picture, and the layers above it stay empty as cleared.
  if (card.IsOneLayer(n)) return;
  load("Card", Address::CardStillChara(id, n));
  if (card.IsLayerFront(m_CardImageChange)) load("Front", Address::CardStillFront(id, n));
  if (card.IsLayerEffect(m_CardImageChange)) load("Effect", Address::CardStillEffect(id, n));
}

}  // namespace game
