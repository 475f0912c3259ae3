// A blurred picture; the size is the reach in pixels of its texture.
property float _BlurSize = 8;

vec4 Paint() {
  vec2 reach = _BlurSize / vec2(textureSize(Picture, 0));
  vec4 sum = textureLod(Picture, Place, 0.0) * 0.16;
  for (int i = 0; i < 6; ++i) {
    float turn = float(i) * 1.0472;
    vec2 inner = vec2(cos(turn), sin(turn)), outer = vec2(cos(turn + 0.5236), sin(turn + 0.5236));
    sum += textureLod(Picture, Place + inner * reach * 0.45, 0.0) * 0.09;
    sum += textureLod(Picture, Place + outer * reach, 0.0) * 0.05;
  }
  return sum * Tint;
}
