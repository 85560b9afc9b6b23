// A picture seen through moving water. Distant parts waver more.
#shader Tamsel/Underwater
#cull none
#depth off
#texture _MainTex black
#texture _Depth depth
#texture _Noise clouds
#value _NoiseScale 1
#value _NoiseFrequency 1
#value _NoiseSpeed 1
#value _PixelOffset 0.005
#value _DepthStart 0
#value _DepthDistance 30
#include screen
#include distance

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() {
    float far = clamp((distanceAt(texture(_Depth, uv).r) - _DepthStart) / max(_DepthDistance, 0.01), 0.0, 1.0);
    vec2 at = uv * _NoiseFrequency * 0.5 + Eye.w * _NoiseSpeed * 0.03;
    vec2 waver = vec2(texture(_Noise, at).g, texture(_Noise, at.yx + 0.37).g) - 0.5;
    result = texture(_MainTex, uv + waver * _NoiseScale * _PixelOffset * far);
}
