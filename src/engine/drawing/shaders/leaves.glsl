// Leaves of trees and bushes, light and dark. They sway in the wind, and some sunlight shines through them.
#shader Tamsel/Leaves
#fades
#texture _Leaves turf
#value _Color 1 1 1 1
#include surface
#include light
#include wind

#vertex
void main() {
    placeVertex();
    // Round crowns have few triangles, which lie inside the round shape. With a smaller distance, they would shade themselves.
    shadowLift = 0.4;
    vec3 swayed = place + wind(place) * 0.1;
    // The pattern runs aslant through the crown. So it is not stretched on the sides that players usually see.
    light(tint.rgb * _Color.rgb, vec2(place.x + place.z * 0.6, place.y + place.z * 0.45 - place.x * 0.2) / 6.5);
    float through = max(dot(normalize(place - Eye.xyz), SunDirection.xyz), 0.0);
    shade.rgb += shine.rgb * 0.15 + toLight(tint.rgb * _Color.rgb) * SunColor.rgb * (through * through * 0.35);
    setPosition(swayed);
}

#fragment
void main() {
    float leaf = texture(_Leaves, uv).r;
    fadeBeforeCreature();
    result = vec4(lit(vec3(0.55 + 0.9 * leaf)), 1);
}
