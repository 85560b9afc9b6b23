// Grass and flowers. The wind bends vertices with a low alpha most, and the player's creature presses them aside. They are lit like the
// ground below them.
#shader Tamsel/Grass
#fades
#cull none
#texture _MainTex white
#value _Color 1 1 1 1
#global PlayerPosition 0 -1000 0 0
#include surface
#include light
#include wind

#vertex
void main() {
    placeVertex();
    normal = vec3(0, 1, 0);
    shadowLift = 0.03;
    vec3 bent = place + wind(place) * (1.0 - tint.a) * 0.3;
    vec3 aside = place - PlayerPosition.xyz;
    float pressed = max(1.0 - dot(aside, aside) * 1.6, 0.0) * (1.0 - tint.a);
    bent += vec3(aside.x, -0.22, aside.z) * pressed;
    light(tint.rgb * _Color.rgb, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    setPosition(bent);
}

#fragment
void main() {
    vec3 color = picture(_MainTex, uv).rgb;
    fade();
    result = vec4(lit(color), 1);
}
