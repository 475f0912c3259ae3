/*
 * Fills the picture layers on a tool's canvas for one card at a time. Show and ShowAssistCard
 * first call Clear, then choose the layers and reserve a texture load for each; the loads'
 * callbacks put the textures in. A load is filed in m_Reserve under the key of its image, and
 * Clear uses the same key to drop it.
 */
#include "game/debug/kit/CardPictures.h"

#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/ui/ImageControl.h"

namespace game {
namespace {

constexpr char ICON[] = "UI/Icon", MIDDLE[] = "UI/Middle";

}  // namespace

// Keeps the reserve group by reference, so the group has to outlive this object.
CardPictures::CardPictures(Node& canvas, ReserveFuncGroup& reserve, std::shared_ptr<SvrAssetManager> loader,
                           Style style)
    : m_Canvas(&canvas), m_Reserve(reserve), m_Loader(std::move(loader)), m_Style(style) {}

void CardPictures::Show(const MCardOne& card, int imageNo) {
  Clear();
  const int id = card.card_id;
  const bool isAfter = imageNo == 2, isSSR = card.rarity >= CardRarity::SSR;
  // A picture in one piece goes whole into Bg. A card below SSR takes this way if the style has no
  // frames of its own; otherwise it is built from layers further down.
  if (card.IsOneLayer(imageNo) && (isSSR || !m_Style.hasOwnFrames)) {
    Load("Bg", Address::CardStillBg(id, imageNo));
  } else if (isSSR) {
    Load("Bg", Address::CardStillBg(id, imageNo));
    Load(m_Style.figure, Address::CardStillChara(id, imageNo));
    if (card.IsLayerFront(isAfter)) Load("Front", Address::CardStillFront(id, imageNo));
    if (card.IsLayerEffect(isAfter)) Load("Effect", Address::CardStillEffect(id, imageNo));
  } else {
    const int place = isAfter ? card.bg_image_after : card.bg_image;
    // Without a positive number Bg stays empty, as Clear left it.
    if (place > 0) Load("Bg", Address::CardBg(place));
    Load("Pattern", m_Style.hasOwnFrames ? Address::CardStillPattern(card, imageNo)
                                         : Address::CardStillPattern(card.rarity));
    Load(m_Style.figure, Address::CardStillChara(id, imageNo));
  }
  LoadSmall(MIDDLE, Address::CardMiddle(id, imageNo), card.rarity);
  LoadSmall(ICON, Address::CardIcon(id, imageNo), card.rarity);
}

void CardPictures::ShowAssistCard(int id, int rarity) {
  Clear();
  Load("Image", Address::AssistCardStill(id));
  LoadSmall(MIDDLE, Address::AssistCardMiddle(id), rarity);
  LoadSmall(ICON, Address::AssistCardIcon(id), rarity);
}

void CardPictures::Clear() {
  for (const char* part : std::array<const char*, 8>{"Bg", "Pattern", m_Style.figure, "Front", "Effect",
                                                     "Image", ICON, MIDDLE}) {
    // Find, not Need, because a canvas may lack some of these layers.
    const Ref<RawImage> image = m_Canvas->Find<RawImage>(part);
    if (!image) continue;
    // Otherwise a load still pending for the card before could put its texture here later.
    m_Reserve.RemoveKey(ReserveKey::Of(image.Get()));
    image->SetTexture(nullptr);
    if (const Ref<ImageControl> frame = image->GetNode()->Find<ImageControl>("Rarity")) frame->Change(0);
  }
}

void CardPictures::Load(std::string_view layer, const std::string& address) {
  const Ref<RawImage> image = m_Canvas->Need<RawImage>(layer);
  // May run after this method has returned, so it holds the image and the result of the
  // comparison, not the string view, whose text may be gone by then.
  const auto show = [image, isFigure = layer == m_Style.figure](const TexturePtr& texture) {
    image->SetTexture(texture);
    if (isFigure) image->TakePictureSize();
  };
  m_Reserve.Add(ReserveKey::Of(image.Get()), m_Loader->ReserveLoadTexture(address, show));
}

void CardPictures::LoadSmall(std::string_view part, const std::string& address, int rarity) {
  const Ref<RawImage> image = m_Canvas->Need<RawImage>(part);
  const auto show = [image, rarity](const TexturePtr& texture) {
    image->SetTexture(texture);
    // Set together with the texture, so that the frame does not change before its picture is
    // there.
    image->Need<ImageControl>("Rarity")->Change(rarity);
  };
  m_Reserve.Add(ReserveKey::Of(image.Get()), m_Loader->ReserveLoadTexture(address, show));
}

}  // namespace game
