// Adds fog to the finished picture of a camera, by the distance of each pixel.
#shader Tamsel/Depth Fog
#cull none
#depth off
#texture _MainTex black
#texture _Depth depth
#value _FogColor 0.78 0.92 0.98 1
#value _DepthStart 10
#value _DepthDistance 100
#include screen
#include distance

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() {
    float fog = clamp((distanceAt(texture(_Depth, uv).r) - _DepthStart) / max(_DepthDistance, 0.01), 0.0, 1.0);
    vec4 seen = texture(_MainTex, uv);
    result = vec4(mix(seen.rgb, _FogColor.rgb, fog * _FogColor.a), seen.a);
}
