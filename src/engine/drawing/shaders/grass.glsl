// Blades and flowers. The lower a corner's alpha, the farther the wind bends it; lit like the ground that they grow on.
#shader Tamsel/Grass
#fades
#cull none
#texture _MainTex white
#value _Color 1 1 1 1
#include surface
#include light
#include wind

#vertex
void main() {
    stand();
    normal = vec3(0, 1, 0);
    vec3 bent = place + wind(place) * (1.0 - tint.a) * 0.3;
    light(tint.rgb * _Color.rgb, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    put(bent);
}

#fragment
void main() {
    fade();
    result = vec4(lit(picture(_MainTex, uv).rgb), 1);
}
