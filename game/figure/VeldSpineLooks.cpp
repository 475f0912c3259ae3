// The clothes of a small figure, and how much is seen of it.
#include "game/figure/VeldSpine.h"
#include "game/frame/Root.h"

namespace game {

namespace {

constexpr std::string_view ITEM_MATERIAL = "item_Material", ITEM3_MATERIAL = "item_item3",
                           ITEM4_MATERIAL = "item_item4";

}  // namespace

// The wish is remembered apart from m_BaseAlpha, so it survives a load. SetAlpha(0.5) while the
// clothes are under way shows 1 x 0.5 only after Dress has set the base back to 1; until then the
// product is 0.
VeldSpine& VeldSpine::SetAlpha(float alpha) {
  m_TargeAlpha = alpha;
  m_SkeletonAnimation->SetAlpha(m_BaseAlpha * alpha);
  return *this;
}

void VeldSpine::SetShadowActive(bool isActive) {
  m_IsShadowActive = isActive;
  UpdateMotion();
}

void VeldSpine::SetPropActive(bool isActive) {
  m_IsPropActive = isActive;
  UpdateMotion();
}

// The set-up pose shows them again.
void VeldSpine::HideParts() {
  const auto hide = [this](std::string_view slot) {
    m_SkeletonAnimation->SetSlotColor(m_SkeletonAnimation->FindSlot(slot), CLEAR);
  };
  if (!m_IsShadowActive) hide("09_shadow");
  if (!m_IsPropActive) hide("prop"), hide("prop-2");
}

// The limits are kept as well as applied, because Dress makes new material copies later and they
// need the same values.
void VeldSpine::SetClippingX(float left, float right) {
  m_ClippingLeft = left;
  m_ClippingRight = right;
  ClipMaterials();
}

void VeldSpine::ClipMaterials() {
  for (const MaterialPtr& material : m_NewMaterials) {
    material->Set("_ClippingLeft", m_ClippingLeft);
    material->Set("_ClippingRight", m_ClippingRight);
  }
}

// --- Clothes ---

struct VeldSpine::Clothes {
  struct Sheet {
    std::string address, key;
    bool isLoading = true;
    TexturePtr texture;
  };

  // Runs for success and failure alike; a failed sheet arrives with a null texture. Its key is
  // taken off the figure here, while the figure's third key stays until both sheets are settled.
  void Arrive(int index, const TexturePtr& texture) {
    sheets[index].isLoading = false;
    sheets[index].texture = texture;
    if (figure) figure->RemoveKey(sheets[index].key);
  }
  // Tells whether an answer can still come. A sheet whose loader is gone, or whose status is NONE
  // or RELEASED, counts as finished without a texture, so that the figure does not stay hidden for
  // ever.
  bool IsWaiting(const Sheet& sheet) const {
    if (!sheet.isLoading) return false;
    // A loader that lets go of everything calls nobody any more.
    const std::shared_ptr<SvrAssetManager> held = loader.lock();
    const SeverAsset::Status status = held ? held->GetTextureStatus(sheet.address) : SeverAsset::Status::NONE;
    return status != SeverAsset::Status::NONE && status != SeverAsset::Status::RELEASED;
  }
  // Dresses the figure once, when neither sheet is waited for any more. A figure that no longer
  // exists has nothing left to wait for, so that counts as done too.
  bool IsDone() {
    if (!figure) return true;
    if (IsWaiting(sheets[0]) || IsWaiting(sheets[1])) return false;
    figure->SetMainTexture(sheets[0].texture, sheets[1].texture);
    return true;
  }

  Ref<VeldSpine> figure;
  std::weak_ptr<SvrAssetManager> loader;
  Sheet sheets[2];
};

// The counter is shared by all figures, so two of them loading at the same time never get the same
// key in the common reserve.
std::string VeldSpine::AddKey() {
  static int count = 0;
  m_LoadTexKey.push_back(Format("figure {0}", ++count));
  return m_LoadTexKey.back();
}

void VeldSpine::Hide() {
  m_BaseAlpha = 0;
  m_SkeletonAnimation->SetAlpha(0);
}

void VeldSpine::StartLoadTexture(SvrAssetManager& loader, const std::string& address) {
  Hide();
  const std::string key = AddKey();
  // A failed load goes the same way with a null texture: Dress then leaves the copied material's
  // texture alone, but still makes the figure visible.
  const auto arrive = [figure = Ref<VeldSpine>(this)](const TexturePtr& texture) {
    if (figure) figure->SetMainTexture(texture);
  };
  Root::Get()->m_Reserve.Add(key, loader.ReserveLoadTexture(address, arrive, [arrive] { arrive(nullptr); }));
}

void VeldSpine::StartLoadTexture(SvrAssetManager& loader, const std::string& address3,
                                 const std::string& address4) {
  Hide();
  ReserveFuncGroup& reserve = Root::Get()->m_Reserve;
  // Shared by both pairs of callbacks and by the final check, so it lives until the last of them
  // is dropped. Both sheets start out as loading, before the first request is made.
  const std::shared_ptr<Clothes> clothes(
      new Clothes{this, loader.weak_from_this(), {{address3}, {address4}}});
  for (const int index : {0, 1}) {
    Clothes::Sheet& sheet = clothes->sheets[index];
    sheet.key = AddKey();
    reserve.Add(
        sheet.key,
        loader.ReserveLoadTexture(
            sheet.address, [clothes, index](const TexturePtr& texture) { clothes->Arrive(index, texture); },
            [clothes, index] { clothes->Arrive(index, nullptr); }));
  }
  // This third key keeps m_IsTextureLoad true after both sheets have arrived, until IsDone has
  // really put them on.
  reserve.Add(AddKey(), [clothes] { return clothes->IsDone(); });
}

void VeldSpine::SetMainTexture(const TexturePtr& texture) {
  Dress({{ITEM_MATERIAL, texture}});
}

void VeldSpine::SetMainTexture(const TexturePtr& item3, const TexturePtr& item4) {
  Dress({{ITEM3_MATERIAL, item3}, {ITEM4_MATERIAL, item4}});
}

// Figures of one skeleton share its materials, so each gets copies for its own clothes.
void VeldSpine::Dress(const std::vector<std::pair<std::string_view, TexturePtr>>& sheets) {
  if (const SkeletonDataPtr& skeleton = m_SkeletonAnimation->GetData()) {
    for (const MaterialPtr& original : skeleton->Materials()) {
      const MaterialPtr own = m_NewMaterials.emplace_back(original->Copy());
      for (const auto& [name, texture] : sheets) {
        // Without a texture, or under another name, the copy keeps what the original had.
        if (texture && original->Name() == name) own->Set(SkeletonSheet::TEXTURE, texture);
      }
      m_SkeletonAnimation->ReplaceMaterial(original, own);
    }
  }
  // The fresh copies know nothing of this figure's limits yet, so they are set before it is shown.
  ClipMaterials();
  UpdateMotion();
  m_LoadTexKey.clear();
  m_BaseAlpha = 1;
  SetAlpha(m_TargeAlpha);
}

void VeldSpine::Release() {
  m_NewMaterials.clear();
  // Loads still under way are taken out of the common reserve by the keys that this figure noted
  // in AddKey.
  for (const std::string& key : m_LoadTexKey) Root::Get()->m_Reserve.RemoveKey(key);
  m_LoadTexKey.clear();
}

}  // namespace game
