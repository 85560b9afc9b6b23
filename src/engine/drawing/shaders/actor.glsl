// Creatures and their clothes. Up to four areas can be dyed, each in its own colour. The vertex colours or the texture
// "_ColorIDTex", or both together, say which areas are where. Decals use the second texture coordinates.
#shader Tamsel/Actor
#queue 2050
#fades
#texture _MainTex white
#texture _ColorIDTex white
#texture _DecalTex clear
#texture _Decal2Tex clear
#value _Color 1 1 1 1
#value _ColorID1HSV 0 0 1 1
#value _ColorID2HSV 0 0 1 1
#value _ColorID3HSV 0 0 1 1
#value _ColorID4HSV 0 0 1 1
#value _FakeMultColor 1 1 1 1
#value _FakeAddColor 0 0 0 0
#value _EmissionColor 0 0 0 1
#value _ScrollSpeeds 0 0 0 0
#value _DecalArea 0 1 0 0
#value _Inset 0
#value _EyePlace 0.5 0.5 0.2 0
#value _EyePose 0 0 1 0
#value _MainTexTintFloor -100000
#value _Disable_Vk_Global_Ambient_Color 0
#global _BRDFLightPos 0 0 0 0
#keyword USECOLORID
#keyword USEDECAL
#keyword USEDECAL2
#keyword USEHQ
#keyword USEOUTLINE
#keyword REALTIMEDECALS
#keyword REALTIMEEYES
#include surface
#define SOFT_SHADOWS
#include light
#include hsv
#include creature

#ifndef BARE
varying vec4 paint;      // how much this point belongs to each area
flat varying vec4 dye1;  // the colours of the four areas, white for unused ones; w: see dyeFrom
flat varying vec4 dye2;
flat varying vec4 dye3;
flat varying vec4 dye4;
varying vec4 uv2;        // texture coordinates of the first and the second decal (the eyes)
varying vec4 uses;       // whether the material uses areas, the first decal and the second decal; w: how bright shining dyes are here
#endif

#vertex
void main() {
    placeVertex();
    if (_Disable_Vk_Global_Ambient_Color > 0.5)
        ambient = vec3(1);
    // What shines by itself is brightest where it faces the camera. So it still looks round.
    float facing = max(dot(normal, normalize(Eye.xyz - place)), 0.0), glow = 0.4 + 0.8 * facing;
    vec3 own = _Color.rgb * _FakeMultColor.rgb;
    vec2 at = VertexUvs.xy * place_MainTex.xy + place_MainTex.zw + _ScrollSpeeds.xy * Eye.w;
#ifdef BARE
    vec4 color = vec4(tint.rgb, 0);
    if (USECOLORID)
        color = tint.r * dyeFrom(_ColorID1HSV) + tint.g * dyeFrom(_ColorID2HSV) + tint.b * dyeFrom(_ColorID3HSV) + tint.a * dyeFrom(_ColorID4HSV);
    light(color.rgb * own, at);
    shade.rgb = max(shade.rgb, surfaceColor(color.rgb) * (color.w * glow));
#else
    dye1 = dyeFrom(_ColorID1HSV);
    dye2 = dyeFrom(_ColorID2HSV);
    dye3 = dyeFrom(_ColorID3HSV);
    dye4 = dyeFrom(_ColorID4HSV);
    paint = tint;
    // The eyes are a decal. They look around by small moves of their texture, and close by squeezing it to a line.
    vec2 eyes = VertexUvs.zw - _EyePose.xy * _EyePlace.z * 0.12;
    float lid = _EyePlace.y - (1.0 - min(_EyePose.z, 1.0)) * _EyePlace.z * 0.16;
    uv2 = vec4((VertexUvs.z - _DecalArea.x) / _DecalArea.y, VertexUvs.w, eyes.x, _EyePlace.y + (eyes.y - lid) / max(_EyePose.z, 0.07));
    uses = vec4(USECOLORID, USEDECAL, USEDECAL2, glow);
    light(own, at);
#endif
    // Make the body a little darker near the ground, and let the sky brighten its edges.
    float low = clamp((place.y - _MainTexTintFloor) * 3.0, 0.0, 1.0);
    shade.rgb *= 0.75 + 0.25 * low;
    float rim = 1.0 - facing;
    shade.rgb += SkyLight.rgb * (rim * rim * rim * 0.28 * (normal.y * 0.5 + 0.5)) + toLight(_EmissionColor.rgb) + _FakeAddColor.rgb;
    // In high quality, fur shines softly where it reflects the light to the viewer.
    if (USEHQ && _BRDFLightPos != vec4(0)) {
        vec3 between = normalize(normalize(_BRDFLightPos.xyz) + normalize(Eye.xyz - place));
        float sheen = max(dot(normal, between), 0.0);
        sheen *= sheen * sheen;
        shine.rgb += SunColor.rgb * (sheen * sheen * sheen * 0.22);
    }
    setPosition(place);
    // Parts of a creature overlap, and their skins lie close together there. Those with an inset give way to the others.
    if (_Inset > 0.0) {
        vec4 further = ViewProjection * vec4(place + normalize(place - Eye.xyz) * _Inset, 1);
        gl_Position.z = further.z / further.w * gl_Position.w;
    }
#ifdef FADES
    fadePlace = vec3(_FadesNear > 0.5 ? creatureShare() : 1000.0, 0, 0) * _DitherFade_StartDistance.x;
#endif
}

#fragment
void main() {
    float glow = 0.0;
#ifdef BARE
    vec3 color = vec3(1);
#else
    vec3 color = texture(_MainTex, uv).rgb;
    if (uses.x > 0.5) {
        vec4 area = texture(_ColorIDTex, uv) * paint;
        vec4 dye = area.r * dye1 + area.g * dye2 + area.b * dye3 + area.a * dye4;
        color *= dye.rgb + max(1.0 - dot(area, vec4(1)), 0.0);
        glow = dye.a * uses.w;
    } else {
        color *= paint.rgb;
    }
    if (uses.y > 0.5) {
        vec4 decal = texture(_DecalTex, uv2.xy);
        color = color * (1.0 - decal.a) + decal.rgb;
    }
    if (uses.z > 0.5) {
        vec4 decal = texture(_Decal2Tex, uv2.zw);
        color = color * (1.0 - decal.a) + decal.rgb;
    }
#endif
    fade();
    result = vec4(lit(color, glow), 1);
}
