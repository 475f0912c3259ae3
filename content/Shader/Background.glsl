// A place behind a story, tinted and faded as a whole.
plain until changed;
property vec4 _Color = 1 1 1 1;
property int _Alpha = 255;

vec4 Paint() { return Main() * vec4(_Color.rgb, 1.0) * (float(_Alpha) / 255.0) * Tint; }
