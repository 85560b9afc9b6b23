// Falling water: light streaks that run down. Texture coordinates run across and along the water.
#shader Tamsel/Fall
#queue 2455
#blend alpha
#cull none
#texture _Noise clouds
#value _Color 1 1 1 1
#value _Speed 0.35
#value _Shine 0
#value _FoamColor 1 1 1 1
#include surface
#include light

varying vec4 look; // xy: position in the noise; zw: texture coordinates

#vertex
void main() {
    placeVertex();
    normal = vec3(0, 1, 0);
    light(tint.rgb * _Color.rgb, VertexUvs.xy);
    shade.rgb += toLight(tint.rgb * _Color.rgb) * _Shine;
    look = vec4(VertexUvs.x * 0.5, VertexUvs.y * 0.35 - Eye.w * _Speed, VertexUvs.xy);
    setPosition(place);
}

#fragment
void main() {
    float streak = texture(_Noise, look.xy * vec2(1.0, 0.45)).g * 0.6 + texture(_Noise, look.xy * vec2(2.3, 0.8)).g * 0.5;
    float rim = min(look.z, 1.0 - look.z) * 6.0 + streak - 0.55;
    float foam = smoothstep(0.5, 0.85, streak);
    // Take the fog away from the surface while its colour changes. Otherwise distant foam would shine through the fog.
    vec3 fog = FogColor.rgb * shade.w;
    vec3 color = mix((lit(vec3(1)) - fog) * 0.82, _FoamColor.rgb * (1.0 - shade.w), foam * 0.8) + fog;
    result = vec4(color, clamp(rim, 0.0, 1.0) * (0.72 + foam * 0.28));
}
