/*
 * Brings textures from the server onto images and skeletons that were created before them.
 * FetchCatalog gets the catalog; until it is there, the OnUpdate of both components returns early,
 * so they may be created at any time. After that each requests what it needs, looks again every
 * frame and stops working once its textures are in place.
 */
#include "game/showroom/Served.h"

#include "engine/base/Random.h"
#include "engine/scene/Description.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Image.h"

namespace game {

ENGINE_COMPONENT(ServedPicture);
ENGINE_COMPONENT(SmallFigure);

Step FetchCatalog() {
  if (assets::HasCatalog()) co_return;
  // The update starts only after the check is done, and the routine gives up the frame while it
  // waits for either.
  const assets::Task check = assets::CheckForUpdates();
  while (!check.IsDone()) co_await NextFrame();
  const assets::Task update = assets::Update();
  while (!update.IsDone()) co_await NextFrame();
}

void ServedPicture::Describe(Description& description) {
  description.Field("address", &ServedPicture::Address, &ServedPicture::SetAddress);
}

void ServedPicture::SetAddress(const std::string& address) {
  if (m_Address == address) return;
  m_Address = address;
  // An empty address asks for nothing, and the image is left as it is.
  m_Waiting = !address.empty();
  m_Picture.Release();
}

void ServedPicture::OnUpdate() {
  if (!m_Waiting || !assets::HasCatalog()) return;
  // Neither a texture nor a request means that nothing was loaded yet or that loading failed. A
  // failure ends the waiting, otherwise the same address would be requested again every frame.
  if (!m_Picture.Get() && m_Picture.Status() != assets::AssetStatus::REQUESTED) {
    if (m_Picture.Status() == assets::AssetStatus::FAILED) {
      m_Waiting = false;
      return;
    }
    m_Picture = assets::Load<Texture>(m_Address);
  }
  const TexturePtr texture = m_Picture.Get();
  const Ref<Image> image = Get<Image>();
  if (!texture || !image) return;
  image->SetPicture(WholePicture(texture, m_Address));
  m_Waiting = false;
}

void SmallFigure::Describe(Description& description) {
  description.Field("wearer", &SmallFigure::m_Wearer);
}

void SmallFigure::OnCreated() {
  if (const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>()) figure->SetAlpha(0);
  StartRoutine(Blink());
}

void SmallFigure::OnUpdate() {
  const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>();
  if (m_IsDressed || !figure || !figure->GetData() || !assets::HasCatalog()) return;
  const std::vector<SkeletonSheet>& sheets = figure->GetData()->sheets;
  // The requests go out once, on the first frame with skeleton and catalog. For the wearer "M2080"
  // the sheet "item_item3" is loaded from "minichara_M2080/item3".
  if (m_Sheets.empty()) {
    for (std::size_t index = 0; index < sheets.size(); ++index) {
      // "item_item3" lies in the costume's folder as "item3", the single sheet of animals as "item".
      if (!sheets[index].name.starts_with("item_")) continue;
      const std::string file = sheets[index].name == "item_Material" ? "item" : sheets[index].name.substr(5);
      m_Sheets.push_back({assets::Load<Texture>("minichara_" + m_Wearer + "/" + file), index});
    }
  }
  // The figure is dressed in one go: while a single sheet is lacking it stays invisible, so it is
  // not seen half dressed.
  for (const Sheet& sheet : m_Sheets) {
    if (!sheet.texture.Get()) return;
  }
  for (const Sheet& sheet : m_Sheets) {
    // The material belongs to the skeleton's data, so the texture goes into a copy and this figure
    // alone is given it.
    const MaterialPtr original = sheets[sheet.index].material, own = original->Copy();
    own->Set(SkeletonSheet::TEXTURE, sheet.texture.Get());
    figure->ReplaceMaterial(original, own);
  }
  figure->SetAlpha(1);
  m_IsDressed = true;
}

Step SmallFigure::Blink() {
  constexpr int TRACK = 3;
  while (true) {
    // The pause is drawn anew each time, so figures side by side don't blink in step.
    co_await Seconds(random::Between(2.0f, 5.0f));
    const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>();
    if (figure && figure->HasMotion("011_common_mepachi")) figure->Set(TRACK, "011_common_mepachi", false);
  }
}

}  // namespace game
