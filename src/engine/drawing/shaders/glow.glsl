// Objects that shine by themselves, such as lamps, runes and fireflies. The light around them has no effect.
#shader Tamsel/Glow
#fades
#texture _MainTex white
#value _Color 1 1 1 1
#value _Strength 1
#include surface
#include creature

varying vec2 uv;
varying vec4 color; // w: how much fog

#vertex
void main() {
    placeVertex();
    uv = VertexUvs.xy * place_MainTex.xy + place_MainTex.zw;
    color = vec4(tint.rgb * _Color.rgb * _Strength, fogAtPlace());
    setPosition(place);
#ifdef FADES
    // What shines on a creature fades together with it.
    if (_FadesNear != 0.0)
        fadePlace = vec3(_FadesNear > 0.5 ? creatureShare() : 1000.0, 0, 0) * _DitherFade_StartDistance.x;
#endif
}

#fragment
void main() {
    result = vec4(mix(picture(_MainTex, uv).rgb * color.rgb, FogColor.rgb, color.w), 1);
    fade();
}
