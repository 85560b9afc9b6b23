// Furniture, and the walls, floors and ceilings of homes. They look as with "Tamsel/World", but up to four areas can be dyed.
// The alpha of a vertex names its area: 1 for none, 0.8 for the first area, and so on down to 0.2 for the fourth. With USECOLORID, the
// texture "_ColorIDTex" marks the first three areas instead, in red, green and blue.
// A dye replaces the area's usual colour, "_Undyed1HSV" and so on. What was lighter or darker than that stays so.
#shader Tamsel/ActorHome
#fades
#texture _MainTex white
#texture _ColorIDTex white
#value _Color 1 1 1 1
#value _ColorID1HSV 0 0 1 0
#value _ColorID2HSV 0 0 1 0
#value _ColorID3HSV 0 0 1 0
#value _ColorID4HSV 0 0 1 0
#value _Undyed1HSV 0 0 1 0
#value _Undyed2HSV 0 0 1 0
#value _Undyed3HSV 0 0 1 0
#value _Undyed4HSV 0 0 1 0
#value _EmissionColor 0 0 0 1
#value _Disable_Vk_Global_Ambient_Color 0
#value _IsWall 0
#global _WallsStayWhole 0
#keyword USECOLORID
#include surface
#define SOFT_SHADOWS
#include light
#include hsv

#ifndef BARE
flat varying vec4 dye1; // what the areas of the texture are multiplied by; w: whether they shine by themselves, -1 without such a texture
flat varying vec4 dye2;
flat varying vec4 dye3;
#endif

#vertex
// What turns the usual colour of an area into its dye. White without a dye, and without a usual colour.
vec3 change(vec4 dye, vec4 undyed) {
    return dye.w * undyed.w > 0.5 ? max(fromHsv(dye.xyz), 0.05) / max(fromHsv(undyed.xyz), 0.05) : vec3(1);
}

float shines(vec4 dye) { return dye.w > 1.5 ? 1.0 : 0.0; }

void main() {
    placeVertex();
    if (_Disable_Vk_Global_Ambient_Color > 0.5)
        ambient = vec3(1);
    int area = int((1.0 - VertexColor.a) * 5.0 + 0.5);
    vec3 color = tint.rgb * _Color.rgb;
    if (area == 1)
        color *= change(_ColorID1HSV, _Undyed1HSV);
    else if (area == 2)
        color *= change(_ColorID2HSV, _Undyed2HSV);
    else if (area == 3)
        color *= change(_ColorID3HSV, _Undyed3HSV);
    else if (area == 4)
        color *= change(_ColorID4HSV, _Undyed4HSV);
#ifndef BARE
    dye1 = vec4(change(_ColorID1HSV, _Undyed1HSV), USECOLORID ? shines(_ColorID1HSV) : -1.0);
    dye2 = vec4(change(_ColorID2HSV, _Undyed2HSV), shines(_ColorID2HSV));
    dye3 = vec4(change(_ColorID3HSV, _Undyed3HSV), shines(_ColorID3HSV));
#endif
    light(color, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    // Some dyes shine by themselves, see dyeFrom.
    if (shines(area == 1 ? _ColorID1HSV : area == 2 ? _ColorID2HSV : area == 3 ? _ColorID3HSV : area == 4 ? _ColorID4HSV : vec4(0)) > 0.5)
        shade.rgb = max(shade.rgb, surfaceColor(color));
    shade.rgb += toLight(_EmissionColor.rgb);
    setPosition(place);
}

#fragment
void main() {
    vec3 color = picture(_MainTex, uv).rgb;
    float own = 0.0;
#ifndef BARE
    if (dye1.w > -0.5) {
        vec3 area = texture(_ColorIDTex, uv).rgb;
        color *= area.r * dye1.rgb + area.g * dye2.rgb + area.b * dye3.rgb + max(1.0 - area.r - area.g - area.b, 0.0);
        own = dot(area, vec3(dye1.w, dye2.w, dye3.w));
    }
#endif
    // As in "Tamsel/World": in a room, the camera never looks through a wall from outside.
    if (_IsWall < 0.5 || _WallsStayWhole.x < 0.5)
        fadeBeforeCreature();
    result = vec4(lit(color, own), 1);
}
