// A hologram: thin lines run over it, and sometimes a part of it jumps to the side.
#shader FX/Hologram
#queue 3000
#blend add
#cull none
#depth read
#texture _MainTex white
#texture _AlphaTexture white
#value _Color 0.45 0.85 1 1
#value _GlowIntensity 1
#value _GlitchIntensity 0
#include surface

varying vec2 uv;
varying vec4 color; // w: phase of the lines

#vertex
void main() {
    placeVertex();
    uv = VertexUvs.xy * place_MainTex.xy + place_MainTex.zw;
    float band = step(0.7, sin(place.y * 9.0 + floor(Eye.w * 12.0) * 2.7));
    float rim = 1.0 - abs(dot(normal, normalize(Eye.xyz - place)));
    color = vec4(tint.rgb * _Color.rgb * (0.35 + rim) * _GlowIntensity, place.y * 60.0 - Eye.w * 5.0);
    setPosition(place + Right.xyz * (band * _GlitchIntensity * 0.1));
}

#fragment
void main() {
    float alpha = picture(_AlphaTexture, uv).r * (0.65 + 0.35 * sin(color.w));
    result = vec4(picture(_MainTex, uv).rgb * color.rgb, alpha);
}
