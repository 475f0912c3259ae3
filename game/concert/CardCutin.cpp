/*
 * Shows a card's picture in skeleton frames that are made once for a kind and dressed anew for
 * each card. LayersOf decides which picture goes into which slot, and both loading and dressing
 * read it, so the addresses agree. LoadPictures has to run, and its reservations finish, before
 * Dress can find the sprites. Play then makes the frames visible.
 */
#include "game/concert/CardCutin.h"

#include "engine/render/Material.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/util/Pictures.h"

namespace game {
namespace {

// By the kind of the cut-in: its folder, and its name among the materials.
struct CutinNames {
  const char* folder;
  const char* material;
};
// Indexed by Kind, so the order here must follow that enum.
constexpr CutinNames NAMES[] = {{"R", "R"}, {"SR", "SR"}, {"SSR", "SSR"}, {"SSR_ONE", "SSR_one"}};

// A picture of the card in a slot of its skeleton.
struct Layer {
  const char* slot;
  std::string address;   // empty: nothing shows
  const char* material;  // the end of its name
};

std::vector<Layer> LayersOf(const CardCutin& cutin) {
  const MCardOne& card = *cutin.card;
  const int id = card.card_id, image = cutin.imageNo;
  const std::string ground = Address::CardStillBg(id, image);
  // A card of one layer has its whole picture at the address of the background.
  const std::string picture = card.IsOneLayer(image) ? ground : Address::CardStillChara(id, image);
  // The smaller kinds repeat one picture in four slots, which differ only by material.
  if (cutin.kind < CardCutin::SSR) {
    return {{"putpos_chara_still_green", picture, "_Green"},
            {"putpos_chara_still_white", picture, "_White"},
            {"putpos_chara_still_white_g", picture, "_White_G"},
            {"putpos_chara_still", picture, ""}};
  }
  if (cutin.kind == CardCutin::SSR_ONE) return {{"card_0023000_bg", picture, ""}};
  const bool isBloomed = image > 1;
  return {{"putpos_chara_still_white", picture, "_White"},
          {"putpos_chara_still", picture, ""},
          {"card_0023000_bg", ground, ""},
          {"card_0023000_front", card.IsLayerFront(isBloomed) ? Address::CardStillFront(id, image) : "", ""},
          {"putpos_chara_still_eff", card.IsLayerEffect(isBloomed) ? Address::CardStillEffect(id, image) : "",
           ""}};
}

}  // namespace

CardCutin::Kind CardCutin::KindOf(const MCardOne& card, bool isOneLayer) {
  if (card.rarity >= CardRarity::SSR) return isOneLayer ? SSR_ONE : SSR;
  return card.rarity == CardRarity::SR ? SR : R;
}

CardCutin::Frames CardCutin::CreateFrames(Node* parent) const {
  Frames frames;
  for (const char* ending : {"", "_U"}) {
    const Ref<Node> obj =
        Instantiate(LoadTemplate(Format("ConcertSpine/{0}{1}", NAMES[kind].folder, ending)), parent);
    frames.push_back(obj->Need<SkeletonFigure>("Spine"));
    // Hidden by alpha until Play sets it back to 1.
    frames.back()->SetAlpha(0);
  }
  return frames;
}

void CardCutin::LoadPictures(SvrAssetManager& loader, ReserveFuncGroup& reserve) const {
  for (const Layer& layer : LayersOf(*this)) {
    if (!layer.address.empty())
      reserve.Add(loader.ReserveLoadSprite(layer.address, [](const PicturePtr&) {}));
  }
}

void CardCutin::Dress(SkeletonFigure& frame, const SvrAssetManager& loader, Missing missing) const {
  for (const Layer& layer : LayersOf(*this)) {
    PicturePtr sprite = loader.GetSprite(layer.address);
    // Only a picture that was expected and is absent may keep the old look. A slot with an empty
    // address goes on to the default sprite in either mode.
    if (!sprite && !layer.address.empty() && missing == Missing::KEEPS_ITS_LOOK) continue;
    if (!sprite) sprite = Util::LoadDefaultSprite();
    const std::string base = Format("ConcertSpine/{0}/spi_51_concert_fullscreen_{1}_Material{2}",
                                    NAMES[kind].folder, NAMES[kind].material, layer.material);
    // A copy, so that the texture set here doesn't reach other users of the loaded material.
    const MaterialPtr material = LoadMaterial(base)->Copy();
    material->Set("_MainTex", sprite->texture);
    const int slot = frame.FindSlot(layer.slot);
    frame.SetSlotMaterial(slot, material);
    frame.SetSlotPicture(slot, sprite);
  }
}

const char* CardCutin::Motion(bool isRight) const {
  if (kind >= SSR) return "spi_start";
  if (kind == SR) return isRight ? "spi_start_R" : "spi_start_L";
  return isRight ? "spi_start_R_R" : "spi_start_R_L";
}

void CardCutin::Play(const Frames& frames, const char* motion) {
  for (const Ref<SkeletonFigure>& frame : frames) {
    // Without mixing, a reused frame doesn't blend out of the motion it played for the card
    // before.
    if (const SkeletonEntryPtr entry = frame->Set(0, motion, false)) entry->SetMixSeconds(0);
    frame->SetAlpha(1);
    // Advancing by no time applies the first pose at once, before the frame can be seen in an old
    // one.
    frame->Advance(0);
  }
}

}  // namespace game
