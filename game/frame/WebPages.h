// Pages of the publisher inside the game and in the player's browser, and what only the application as a
// whole can tell or do.
#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "engine/base/Step.h"
#include "engine/scene/Node.h"
#include "game/util/Versions.h"

namespace game::Util {

// --- The one page that can be open inside the game ---

inline int WebViewErr = 0;  // -1 when the page could not be loaded; whoever opened it sets it back

// The numbers are its distances from the left, top, right and bottom of the screen, in pixels. An address
// that does not begin with "http" names a page that ships with the game.
engine::Step CreateWebView3(std::string url_, int x, int y, int width, int height);
void ReleaseWebView();
// Those distances, for a rectangle on a canvas.
std::array<float, 4> CalcurateScreenSpaceRect(const engine::Node& rect);

// --- Outside the game ---

void OpenURL(const std::string& url);
void OpenBrowserContactForm();  // the support desk, told who asks
void OpenMailer(const std::string& adress, const std::string& subject, const std::string& body);

// --- The application and its device. Their versions are in Versions.h ---

std::int64_t GetFreeStorageSize();  // bytes, where downloads go
void ApplicationQuit();
void SetMultiTouch(bool on);

}  // namespace game::Util
