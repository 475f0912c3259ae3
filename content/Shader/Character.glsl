// A waist-up character put together from nine pictures on one canvas. A part's vector holds its middle, from the middle
// of the canvas in pixels with y down, and its size.
property float _ScreenWidth = 1334;
property float _ScreenHeight = 750;
property float _Below = 0;      // so far the lowest line goes on below the canvas: people who hop are not cut off
property vec4 _Color = 1 1 1 1;
property texture _BodyTex = clear;
property vec4 _BodyTexVec = 0 0 0 0;
property texture _EyeTex = clear;
property vec4 _EyeTexVec = 0 0 0 0;
property texture _MouthTex = clear;
property vec4 _MouthTexVec = 0 0 0 0;
property texture _HairTex = clear;
property vec4 _HairTexVec = 0 0 0 0;
property texture _Acce1Tex = clear;
property vec4 _Acce1TexVec = 0 0 0 0;
property int _Acce1Bool = 1;
property texture _Acce2Tex = clear;
property vec4 _Acce2TexVec = 0 0 0 0;
property int _Acce2Bool = 1;
property texture _Acce3Tex = clear;
property vec4 _Acce3TexVec = 0 0 0 0;
property int _Acce3Bool = 1;
property texture _Acce4Tex = clear;
property vec4 _Acce4TexVec = 0 0 0 0;
property int _Acce4Bool = 1;
property texture _Acce5Tex = clear;
property vec4 _Acce5TexVec = 0 0 0 0;
property int _Acce5Bool = 1;

void Lay(sampler2D part, vec4 area, int shown, inout vec4 pixel) {
  vec2 point = vec2((Place.x - 0.5) * _ScreenWidth, (1.0 - Place.y) * (_ScreenHeight + _Below) - _ScreenHeight * 0.5);
  point = vec2(point.x, min(point.y, _ScreenHeight * 0.5 - 1.0)) - area.xy;
  if (shown == 0 || any(greaterThan(abs(point) * 2.0, area.zw))) return;
  vec4 over = textureLod(part, point / area.zw * vec2(1.0, -1.0) + 0.5, 0.0);
  pixel = over + pixel * (1.0 - over.a);
}

vec4 Paint() {
  vec4 pixel = vec4(0.0);
  Lay(_BodyTex, _BodyTexVec, 1, pixel);
  Lay(_EyeTex, _EyeTexVec, 1, pixel);
  Lay(_MouthTex, _MouthTexVec, 1, pixel);
  Lay(_HairTex, _HairTexVec, 1, pixel);
  Lay(_Acce3Tex, _Acce3TexVec, _Acce3Bool, pixel);  // clothes and hair, below what is held in a hand
  Lay(_Acce2Tex, _Acce2TexVec, _Acce2Bool, pixel);
  Lay(_Acce1Tex, _Acce1TexVec, _Acce1Bool, pixel);
  Lay(_Acce4Tex, _Acce4TexVec, _Acce4Bool, pixel);
  Lay(_Acce5Tex, _Acce5TexVec, _Acce5Bool, pixel);
  return pixel * vec4(_Color.rgb * _Color.a, _Color.a) * Tint;
}
