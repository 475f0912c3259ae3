/*
 * Shows a simple page as rows of labels and buttons. LoadAddress gets the text from a file or the
 * net, and Show turns its parts into clones of the templates under m_Kinds. A tapped link goes
 * through Follow, which either loads another page into the same panel or leaves it to the browser.
 * Failures are reported through Util::WebViewErr.
 */
#include "game/frame/WebPanel.h"

#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Description.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/frame/PageText.h"
#include "game/frame/WebPages.h"
#include "game/util/ScreenPoints.h"

namespace game {

void WebPanel::Describe(Description& description) {
  description.Field("panel", &WebPanel::m_Panel);
  description.Field("area", &WebPanel::m_Area);
  description.Field("kinds", &WebPanel::m_Kinds);
}

void WebPanel::SetMargins(int left, int top, int right, int bottom) {
  // Margins come in pixels while offsets are in canvas units: at a scale of 2, a left margin of 90
  // becomes 45. Right and top are negative because they are measured inwards from the upper
  // corner.
  const float unit = Canvas::Of(m_Panel)->ScaleFactor();
  m_Panel->SetOffsetMin({left / unit, bottom / unit});
  m_Panel->SetOffsetMax({-right / unit, -top / unit});
}

void WebPanel::LoadAddress(const std::string& address) {
  if (!address.starts_with("http")) {
    const std::optional<std::string> page = files::Read(address);
    if (page) return Show(*page);
    Util::WebViewErr = -1;
    return;
  }
  http::Get(this, address, {}, [this, address](http::Reply& reply) {
    // Keeps everything up to the last slash before the query: news/list.html?back=/top gives
    // news/. A page read from a file does not set the folder.
    m_Folder = address.substr(0, address.rfind('/', address.find('?')) + 1);
    if (reply.IsSuccess()) return Show(reply.body);
    LogWarning("Page {0}: {1}", reply.status, reply.error);
    Util::WebViewErr = -1;
  });
}

void WebPanel::Show(std::string_view html) {
  // The kind of a part is used as an index here, so the names must stay in the order of
  // PagePart::Kind.
  static constexpr const char* NAMES[] = {"Heading", "Text", "Item", "Link", "Rule"};
  for (const Ref<Node>& row : m_Area->Content()->Children()) Destroy(row.Get());
  for (const PagePart& part : ReadPage(html)) {
    const Ref<Node> row = Clone(m_Kinds->Need(NAMES[static_cast<int>(part.kind)]), m_Area->Content());
    if (const Ref<Label> label = row->GetBelow<Label>()) {
      label->SetText(part.kind == PagePart::Kind::ITEM ? "・" + part.text : part.text);
    }
    if (const Ref<Button> button = row->Get<Button>()) {
      // The address is copied into the handler, because the parts are gone by the time somebody
      // taps.
      button->SetOnClick([this, address = part.address] { Follow(address); });
    }
  }
  m_Area->SetVerticalPosition(1);
}

// The publisher's other pages open here, those of others in the browser.
void WebPanel::Follow(const std::string& link) {
  const bool isWhole = link.find(':') != std::string::npos;
  if (isWhole) return TakeMessage(link);
  if (!m_Folder.empty() && !link.empty()) LoadAddress(m_Folder + link);
}

void WebPanel::TakeMessage(const std::string& message) {
  // Links of other kinds, such as mailto, are dropped here.
  if (message.starts_with("http://") || message.starts_with("https://")) Util::OpenURL(message);
}

ENGINE_COMPONENT(WebPanel);

}  // namespace game
