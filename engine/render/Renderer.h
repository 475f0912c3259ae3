// Draws the scene. The game sees one screen size for the whole run and draws into a texture of that size,
// which the host scales into its window.
#pragma once

#include <string>

#include "engine/render/Texture.h"

namespace engine::renderer {

// Once a graphics context is current. False, with a log line, when the context cannot do what is needed.
bool Start();
void Stop();
bool IsStarted();
bool HasCard();  // a graphics card draws; without one the processor does, much more slowly

void PrepareFrame();  // meshes and texts; runs with or without drawing
void DrawFrame();     // sorting, batches, the graphics calls
void FinishFrame();   // draws this frame if that has been left out
// For textures whose content is only worth making when somebody looks, such as those of films. It is known by
// then which are covered. The function returns true when a texture's opaque or painted part has changed.
void CallBeforeDrawing(bool (*function)());

// In screen pixels, for the part that is being prepared: a world unit where its canvas lies, and a unit of
// that canvas.
struct UnitScale {
  float worldUnit = 100;
  float canvasUnit = 1;
};
const UnitScale& PreparedScale();

// The finished picture of this frame.
Pixels ReadScreen();
// Scaled into the window with bars; for the host.
void ShowIn(int windowWidth, int windowHeight);

struct Figures {
  int drawCalls = 0;
  int passes = 0;            // blurs, filters, glass, textures drawn into
  double sortSeconds = 0;    // sorting and batching, without the driver
  double screensFilled = 0;  // pixels that were painted, the way into the window included; 0 unless counted
};
void CountPixels(bool counts);
const Figures& LastFigures();

}  // namespace engine::renderer
