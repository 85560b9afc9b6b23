// Glowing veins in the ground, such as lava. Their light flows along them. Texture coordinates run across and along the vein.
#shader Tamsel/Vein
#texture _Noise clouds
#value _Color 1 1 1 1
#value _Speed 0.05
#include surface

varying vec4 color; // w: how much fog
varying vec4 flow;  // xy, zw: two positions in the noise, which move at different speeds

#vertex
void main() {
    placeVertex();
    color = vec4(tint.rgb * _Color.rgb, fogAtPlace());
    vec2 at = vec2(VertexUvs.x * 0.3, VertexUvs.y * 4.0);
    flow = vec4(at - vec2(0, Eye.w * _Speed), at * vec2(0.7, 0.45) - vec2(0.3, Eye.w * _Speed * 0.4));
    setPosition(place);
}

#fragment
void main() {
    float glow = texture(_Noise, flow.xy).g + texture(_Noise, flow.zw).r;
    result = vec4(mix(color.rgb * (0.62 + 0.42 * glow), FogColor.rgb, color.w), 1);
}
