// Leaves of trees and bushes. They sway in the wind, and some sunlight shines through them.
#shader Tamsel/Leaves
#fades
#texture _MainTex white
#value _Color 1 1 1 1
#include surface
#include light
#include wind

#vertex
void main() {
    placeVertex();
    // The triangles of large round crowns lie below the curve that they stand for.
    shadowLift = 0.4;
    vec3 swayed = place + wind(place) * 0.1;
    light(tint.rgb * _Color.rgb, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    float through = max(dot(normalize(place - Eye.xyz), SunDirection.xyz), 0.0);
    shade.rgb += shine.rgb * 0.15 + toLight(tint.rgb * _Color.rgb) * SunColor.rgb * (through * through * 0.35);
    setPosition(swayed);
}

#fragment
void main() {
    fade();
    result = vec4(lit(picture(_MainTex, uv).rgb), 1);
}
