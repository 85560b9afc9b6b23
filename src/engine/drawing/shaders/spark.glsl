// Glowing particles such as sparks, embers and magic. They brighten what is behind them. They also cover it a little, or they
// would lose their colour in daylight. Without a texture, each is a bright core with a halo and, if wanted, a star of thin rays.
#shader Tamsel/Spark
#queue 3100
#blend premultiplied
#cull none
#depth read
#texture _MainTex white
#value _Color 1 1 1 1
#value _Core 0.35
#value _Rays 0
#value _Cover 0.6
#include surface

varying vec2 uv;
varying vec4 color;

#vertex
void main() {
    placeVertex();
    uv = VertexUvs.xy;
    color = tint * _Color;
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
void main() {
#ifdef BARE
    vec2 at = abs(uv * 2.0 - 1.0);
    float far = length(at);
    float fade = max(1.0 - far, 0.0);
    float core = 1.0 - smoothstep(_Core * 0.3, max(_Core, 0.001), far);
    float rays = _Rays * max(1.0 - at.x, 0.0) * max(1.0 - at.y, 0.0) * 0.02 / (min(at.x, at.y) + 0.02);
    float shine = fade * fade * fade * 0.7 + core + rays * fade;
    // The core is so bright that it is almost white.
    result = vec4(mix(color.rgb, vec3(1), core * 0.75), color.a * min(shine, 1.0));
#else
    result = texture(_MainTex, uv * place_MainTex.xy + place_MainTex.zw) * color;
#endif
    result = vec4(result.rgb * result.a, result.a * _Cover);
}
