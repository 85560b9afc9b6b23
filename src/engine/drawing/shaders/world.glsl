// Solid objects with one or many colours, such as walls, stones and furniture.
#shader Tamsel/World
#fades
#texture _MainTex white
#value _Color 1 1 1 1
#value _EmissionColor 0 0 0 1
#value _Disable_Vk_Global_Ambient_Color 0
#value _IsWall 0
#value _LiesFlat 0
#global _WallsStayWhole 0
#include surface
#define SOFT_SHADOWS
#include light

#vertex
void main() {
    placeVertex();
    if (_Disable_Vk_Global_Ambient_Color > 0.5)
        ambient = vec3(1);
    // Paving casts no shadow, so the shadows of low things can lie on it; see also ground.glsl.
    if (_LiesFlat > 0.5)
        shadowLift = 0.03;
    light(tint.rgb * _Color.rgb, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    shade.rgb += toLight(_EmissionColor.rgb);
    setPosition(place);
}

#fragment
void main() {
    vec3 color = picture(_MainTex, uv).rgb;
    // In a room, the camera never looks through a wall from outside. A transparent wall would only show that nothing is behind it.
    if (_IsWall < 0.5 || _WallsStayWhole.x < 0.5)
        fadeBeforeCreature();
    result = vec4(lit(color), 1);
}
