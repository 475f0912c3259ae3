/*
 * Builds a layered figure from a layout file and one texture per part, loaded in stages. SetFigure
 * only notes the name and drops the old handles. OnUpdate then polls frame by frame: it waits for
 * the catalog, asks for the layout, has ReadLayout request the textures, and calls Build once none
 * is pending. Blink runs beside this from the start and only switches whichever eye nodes exist.
 */
#include "game/showroom/WaistUp.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Description.h"
#include "engine/ui/Image.h"

namespace game {

ENGINE_COMPONENT(WaistUp);

namespace {
// Back to front. Of the mouths the face's own is shown.
constexpr const char* ORDER[] = {"body", "m0",          "e0",          "e1",        "e2",
                                 "hair", "acce3_cheek", "acce2_tears", "acce1_inst"};
constexpr const char* EYES[] = {"e0", "e1", "e2"};
}  // namespace

void WaistUp::Describe(Description& description) {
  description.Field("figure", &WaistUp::Figure, &WaistUp::SetFigure);
}

void WaistUp::SetFigure(const std::string& figure) {
  // Setting the same name again must not throw away what is loaded or on its way.
  if (m_Figure == figure) return;
  m_Figure = figure;
  m_Waiting = !figure.empty();
  m_Layout.Release();
  // An empty list is what tells OnUpdate to read the layout again. The nodes of the old figure
  // stay until Build replaces them.
  m_Parts.clear();
}

void WaistUp::OnCreated() {
  StartRoutine(Blink());
}

void WaistUp::OnUpdate() {
  if (!m_Waiting || !assets::HasCatalog()) return;
  if (m_Layout.Status() == assets::AssetStatus::NONE || m_Layout.Status() == assets::AssetStatus::RELEASED) {
    m_Layout = assets::Load<Bytes>("wu_" + m_Figure);
  }
  if (m_Layout.Status() == assets::AssetStatus::FAILED) m_Waiting = false;
  const std::shared_ptr<Bytes> layout = m_Layout.Get();
  if (!layout) return;
  if (m_Parts.empty()) ReadLayout(*layout);
  for (const Part& part : m_Parts) {
    // Only a texture still on its way holds the figure back; one that failed does not, and Build
    // leaves that part out.
    if (part.texture.Status() == assets::AssetStatus::REQUESTED) return;
  }
  Build();
  m_Waiting = false;
}

void WaistUp::ReadLayout(const std::string& text) {
  // With exceptions turned off a broken text gives a discarded value, which is no object and so
  // ends in the warning below.
  const nlohmann::json json = nlohmann::json::parse(text, nullptr, false);
  const nlohmann::json::json_pointer regions("/skins/default");
  if (!json.is_object() || !json.contains(regions) || !json[regions].is_object()) {
    LogWarning("wu_{0}: expected the places of its parts", m_Figure);
    m_Waiting = false;
    return;
  }
  for (const char* name : ORDER) {
    const nlohmann::json::json_pointer place(std::string("/skins/default/") + name + "/" + name);
    // A figure need not have each part. Those that are there are added in the sequence of ORDER,
    // which becomes the sequence of the nodes.
    if (!json.contains(place) || !json[place].is_object()) continue;
    const nlohmann::json& region = json[place];
    const Rect area{region.value("x", 0.0f), region.value("y", 0.0f), region.value("width", 0.0f),
                    region.value("height", 0.0f)};
    m_Parts.push_back({name, area, assets::Load<Texture>("wu_" + m_Figure + "_" + name)});
  }
}

void WaistUp::Build() {
  for (const Ref<Node>& old : GetNode()->Children()) Destroy(old);
  for (const Part& part : m_Parts) {
    const TexturePtr texture = part.texture.Get();
    if (!texture) continue;
    const Ref<Node> node = Node::CreateWithRect(part.name, GetNode());
    node->SetLayer(GetNode()->Layer());
    node->SetSizeDelta(part.place.Size());
    node->SetAnchoredPosition(part.place.Min());
    const Ref<Image> image = node->Add<Image>();
    image->SetPicture(WholePicture(texture, part.name));
    image->SetCatchesTouches(false);
  }
  ShowEyes(0);
}

void WaistUp::ShowEyes(int opening) {
  for (int eyes = 0; eyes < 3; ++eyes) {
    if (const Ref<Node> node = Find(EYES[eyes])) node->SetActive(eyes == opening);
  }
}

Step WaistUp::Blink() {
  while (true) {
    co_await Seconds(random::Between(2.0f, 5.0f));
    for (const int opening : {1, 2, 1, 0}) {
      ShowEyes(opening);
      co_await Seconds(0.05);
    }
  }
}

}  // namespace game
