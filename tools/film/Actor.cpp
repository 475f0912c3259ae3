/*
 * Plays timed acts and faces on a skeleton figure dressed in its wearer's textures. On creation
 * the figure is dressed and updated once; each later update compares the present act and face with
 * the remembered ones and sets motions only on a change. A cue merely carries a frame for whoever
 * starts the sounds.
 */
#include "tools/film/Actor.h"

#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/scene/Description.h"
#include "game/figure/BodyFaces.h"

namespace film {

using namespace engine;

namespace {

// Body, mouth and eyes run on tracks of their own, so a face can change while the body's motion
// goes on.
constexpr int BODY = 0, MOUTH = 2, EYES = 3;

// The last one whose time has come, without the time.
std::string Present(const std::vector<std::string>& acts) {
  // Stays empty until an entry's time has passed. The last fitting entry in the list wins, not the
  // latest time, so lists must be in order of time.
  std::string present;
  for (const std::string& act : acts) {
    const std::size_t space = act.find(' ');
    const std::optional<int> frame = ReadInt(act.substr(0, space));
    // At frame 76 "75 wave once" gives "wave once"; at 75 it does not yet count. Entries without a
    // number or a space are skipped.
    if (frame && *frame < clock::FrameNumber() && space != std::string::npos) present = act.substr(space + 1);
  }
  return present;
}

}  // namespace

ENGINE_COMPONENT(Actor);
ENGINE_COMPONENT(Cue);

void Actor::Describe(Description& description) {
  description.Field("wearer", &Actor::m_Wearer);
  description.Field("acts", &Actor::m_Acts);
  description.Field("faces", &Actor::m_Faces);
}

void Actor::OnCreated() {
  Dress();
  OnUpdate();
}

void Actor::Dress() {
  const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>();
  if (!figure->GetData()) return;
  for (const SkeletonSheet& sheet : figure->GetData()->sheets) {
    // For wearer 0010000, "item_hat" loads minichara_0010000/hat. A sheet without such a texture
    // keeps its look.
    const std::string file = sheet.name == "item_Material" ? "item" : ReplaceAll(sheet.name, "item_", "");
    const TexturePtr texture = resources::Load<Texture>(Format("minichara_{0}/{1}", m_Wearer, file));
    if (!texture) continue;
    // The sheet's material belongs to the skeleton data, so the texture goes into a copy that only
    // this figure uses.
    const MaterialPtr own = sheet.material->Copy();
    own->Set(SkeletonSheet::TEXTURE, texture);
    figure->ReplaceMaterial(sheet.material, own);
  }
}

void Actor::OnUpdate() {
  const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>();
  // Without this comparison the motion would start anew at each update.
  if (const std::string act = Present(m_Acts); act != m_Act) {
    m_Act = act;
    const bool once = act.ends_with(" once");
    if (const SkeletonEntryPtr entry = figure->Set(BODY, act.substr(0, act.find(' ')), !once)) {
      entry->SetMixSeconds(0.15f);
      ShowFace(std::string(game::bodyFaces::Take(figure->GetData(), entry->Motion())));
    }
  }
  // Comes after the act, so a face named for the same frame replaces the one the act brought. A
  // later act brings its own face again.
  if (const std::string face = Present(m_Faces); face != m_Face) {
    m_Face = face;
    ShowFace(face);
  }
}

void Actor::ShowFace(const std::string& face) {
  const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>();
  for (const auto& [track, part] : {std::pair(EYES, "_eye"), std::pair(MOUTH, "_mouth")}) {
    // A part that the skeleton lacks leaves its track as it was.
    if (figure->HasMotion(face + part)) figure->Set(track, face + part, true);
  }
}

void Cue::Describe(Description& description) {
  description.Field("frame", &Cue::m_Frame);
}

}  // namespace film
