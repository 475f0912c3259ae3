// A picture on its way to a silhouette in one colour: 0 shows the picture, 1 the plain shape.
plain until changed;
property float _FillPhase = 0;
property vec4 _FillColor = 1 1 1 1;

vec4 Paint() {
  vec4 pixel = Main();
  return mix(pixel, vec4(_FillColor.rgb, 1.0) * _FillColor.a * pixel.a, _FillPhase) * Tint;
}
