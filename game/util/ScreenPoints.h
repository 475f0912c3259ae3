// From screen to canvas to world and back, and what the player's finger and back key do.
//
// Screen points are pixels from the lower left; the design is 1334 × 750 units. Without a camera the scene's
// main one counts.
#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "game/util/Maths.h"

namespace game::Util {

using engine::Camera;
using engine::Node;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

// --- Input ---

inline bool IsEnablePressEscape = true;
bool IsPressEscape();  // the back key, in the frame in which it is released
bool IsTouch();
// In design units from the upper left; y runs down to -750.
Vec2 GetScreenPosition2D();
Vec2 GetScreenPosition2D(Vec2 screen);

// --- The screen and the design ---

inline constexpr float DESIGN_RATIO = 1.7786666f;

Vec2 ScreenScale();           // pixels a design unit
Vec2 ScreenScaleNormalize();  // the share of each side that the fitted design takes
Rect ScreenViewPort();        // its place, as a camera's view
Rect ScreenViewPort(float x, float y, float width, float height);  // that of a part of the design
float SetObjectScaleScreenRaito(
    Node& obj);  // shrinks it on screens narrower than the design; gives the scale
Rect SafeArea();
float ScreenOrthoScaleFloat(const Camera* camera = nullptr);
Vec3 ScreenOrthoScaleVector(const Camera* camera = nullptr);

// --- Points ---

Vec3 ScreenPosition(Vec3 world, const Camera* camera = nullptr);
Vec3 WorldPosition(Vec3 screen, const Camera* camera = nullptr);  // on the ground of a tilted view
Vec3 WorldPosition();                                             // under the finger
Vec3 WorldToWorld(Vec3 world, const Camera& beforeCamera, const Camera& afterCamera);
// From the middle of a canvas.
Vec2 ScreenToCanvasPostion(Vec2 screen, const Camera& camera, const Node& canvasRect);
Vec3 ScreenToCanvasPostion3D(Vec2 screen, const Camera& camera, const Node& canvasRect);
Vec2 WorldToCanvas(Vec3 world, const Camera& worldCamera, const Camera& canvasCamera, const Node& canvasRect);
// In the plane of a canvas, in the world.
Vec3 WorldToCanvas3D(Vec3 world, const Camera& worldCamera, const Camera& canvasCamera,
                     const Node& canvasRect);
Vec3 CanvasToWorld(const Node& rect, const Camera& canvasCamera, const Node& canvasRect,
                   const Camera& worldCamera);
Vec3 CanvasToWorld(Vec3 position, const Camera& canvasCamera, const Node& canvasRect,
                   const Camera& worldCamera);
Vec2 GetRectTransFormToLocalPos(const Node& rect, Vec2 screen, const Camera& camera);
Vec2 RectTransformToCanvasPos(const Node& rect);          // its middle, from that of the top canvas
Vec2 TransformTouchPoint(const Node& rect, Vec2 screen);  // from its upper left, y downwards
bool IsInRect(const Node& rect, Vec2 point);
bool IsGazingObject(Vec3 target, const Camera& camera, float angle);
engine::Rotation RotateBillboard(const Camera& camera);  // turns a flat thing towards it

}  // namespace game::Util
