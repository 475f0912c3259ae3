// A picture in shades of one tone: white for grey, a warm one for sepia.
property vec4 _Color = 1 1 1 1;
property float _Strength = 1;

vec4 Paint() {
  vec4 pixel = Main();
  vec3 shade = dot(pixel.rgb, vec3(0.299, 0.587, 0.114)) * _Color.rgb;
  return vec4(mix(pixel.rgb, min(shade, pixel.a), _Strength), pixel.a) * Tint;
}
