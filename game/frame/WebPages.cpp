/*
 * Opens one web page inside the game and hands other addresses to the device. CreateWebView3
 * replaces the page that was open, places a WebPanel by its margins and gives it an address or the
 * path of an unpacked file. The panel reports a failed load through WebViewErr. The remaining
 * functions build addresses for support and mail, or pass on calls to the device and the engine.
 */
#include "game/frame/WebPages.h"

#include "engine/assets/Resources.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/WebPanel.h"
#include "game/player/UserData.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game::Util {
namespace {

constexpr char SUPPORT_PAGE[] = "web/support";
constexpr char SUPPORT_FORM[] = "1";

engine::Ref<WebPanel> open_page;

// Copies a page that ships with the game, with its script and picture, to where it can be opened. Gives its
// file, or nothing when there is no such page.
std::string UnpackPage(const std::string& page) {
  // The name becomes part of a path that is written to, so anything but a plain inner name is
  // turned away first.
  if (!engine::files::IsInnerName(page) || !page.ends_with(".html")) return {};
  const std::string name = page.substr(0, page.size() - 5);
  std::string target;
  // For help.html this copies help.jpg, help.js and help.html. The page comes last on purpose:
  // target is set anew in each round, so a missing picture or script is forgotten and only a
  // failure with the page itself gives an empty result.
  for (const char* ending : {"jpg", "js", "html"}) {
    const std::string source = engine::resources::FindFile(name, {ending});
    const std::optional<std::string> bytes = source.empty() ? std::nullopt : engine::files::Read(source);
    target = engine::files::PersistentFolder() + name + "." + ending;
    if (!bytes || !engine::files::Write(target, *bytes)) target.clear();
  }
  return target;
}

}  // namespace

engine::Step CreateWebView3(std::string url_, int x, int y, int width, int height) {
  ReleaseWebView();
  // Set back before loading, because the panel can report a missing file while LoadAddress is
  // still running.
  WebViewErr = 0;
  open_page = engine::Instantiate<WebPanel>(engine::LoadTemplate("Prefab/Common/WebView"));
  open_page->SetMargins(x, y, width, height);
  if (url_.starts_with("http")) {
    open_page->LoadAddress(engine::ReplaceAll(std::move(url_), " ", "%20"));
  } else {
    open_page->LoadAddress(UnpackPage(url_));
  }
  // The step does not wait for the page. An address from the net may still fail later, so
  // WebViewErr has to be watched after this returns.
  co_return;
}

void ReleaseWebView() {
  if (open_page) DestroyGameObject(open_page->GetNode());
  open_page = nullptr;
}

std::array<float, 4> CalcurateScreenSpaceRect(const engine::Node& rect) {
  const engine::Ref<engine::Camera> camera = engine::Canvas::Of(&rect)->GetCamera();
  const engine::Rect area = rect.Area();
  // Screen points count from the bottom, so the distance to the top is the height less the upper
  // corner. On a screen of 1080 by 1920, corners at (90, 300) and (990, 1700) give 90, 220, 90 and
  // 300, in the order that CreateWebView3 takes them.
  const engine::Vec3 low = ScreenPosition(rect.ToWorld({area.x, area.y, 0}), camera.Get());
  const engine::Vec3 high =
      ScreenPosition(rect.ToWorld({area.x + area.width, area.y + area.height, 0}), camera.Get());
  const engine::Vec2 screen = engine::device::Facts().screen;
  return {low.x, screen.y - high.y, screen.x - high.x, low.y};
}

void OpenURL(const std::string& url) {
  engine::device::OpenAddress(url);
}

void OpenBrowserContactForm() {
  const UserData& user = *UserData::Get();
  const engine::http::Pairs pairs{
      {"ticket_form_id", SUPPORT_FORM}, {"user-id", user.m_ShowID},
      {"name", user.user_name},         {"ver-info", std::string(ConstData::Revision)},
      {"platform", "android"},          {"os-version", engine::device::Facts().system}};
  std::string address = ConstData::webServer + SUPPORT_PAGE;
  char separator = '?';
  for (const auto& [key, value] : pairs) {
    // The values are escaped, since a player's name may hold spaces or an ampersand that would
    // break the query.
    address += separator + key + "=" + engine::http::Escape(value);
    separator = '&';
  }
  OpenURL(address);
}

void OpenMailer(const std::string& adress, const std::string& subject, const std::string& body) {
  OpenURL("mailto:" + adress + "?subject=" + engine::http::Escape(subject) +
          "&body=" + engine::http::Escape(body));
}

std::int64_t GetFreeStorageSize() {
  return engine::files::FreeBytes();
}

void ApplicationQuit() {
  // The engine is told to quit last, after the scene and Root have finished their part.
  SceneBase::ApplicationQuit();
  Root::Get()->Release();
  engine::frame::Quit();
}

void SetMultiTouch(bool on) {
  engine::pointer::SetMultiTouch(on);
}

}  // namespace game::Util
