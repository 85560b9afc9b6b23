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
#value _DecalWidth 1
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
#include light
#include hsv
#include creature

#ifndef BARE
varying vec4 paint;      // how much this point belongs to each area
flat varying vec3 dye1;  // the colours of the four areas; white for unused ones
flat varying vec3 dye2;
flat varying vec3 dye3;
flat varying vec3 dye4;
varying vec4 uv2;        // texture coordinates of the first and the second decal (the eyes)
flat varying vec3 uses;  // whether the material uses areas, the first decal and the second decal
#endif

#vertex
void main() {
    placeVertex();
    if (_Disable_Vk_Global_Ambient_Color > 0.5)
        ambient = vec3(1);
    vec3 own = _Color.rgb * _FakeMultColor.rgb;
    vec2 at = VertexUvs.xy * place_MainTex.xy + place_MainTex.zw + _ScrollSpeeds.xy * Eye.w;
#ifdef BARE
    vec3 color = tint.rgb;
    if (USECOLORID)
        color = tint.r * fromHsv(_ColorID1HSV.xyz) + tint.g * fromHsv(_ColorID2HSV.xyz)
            + tint.b * fromHsv(_ColorID3HSV.xyz) + tint.a * fromHsv(_ColorID4HSV.xyz);
    light(color * own, at);
#else
    dye1 = fromHsv(_ColorID1HSV.xyz);
    dye2 = fromHsv(_ColorID2HSV.xyz);
    dye3 = fromHsv(_ColorID3HSV.xyz);
    dye4 = fromHsv(_ColorID4HSV.xyz);
    paint = tint;
    // The eyes are a decal. They look around by small moves of their texture, and close by squeezing it to a line.
    vec2 eyes = VertexUvs.zw - _EyePose.xy * _EyePlace.z * 0.12;
    float lid = _EyePlace.y - (1.0 - min(_EyePose.z, 1.0)) * _EyePlace.z * 0.16;
    uv2 = vec4(VertexUvs.z / _DecalWidth, VertexUvs.w, eyes.x, _EyePlace.y + (eyes.y - lid) / max(_EyePose.z, 0.07));
    uses = vec3(USECOLORID, USEDECAL, USEDECAL2);
    light(own, at);
#endif
    // Make the body a little darker near the ground, and let the sky brighten its edges.
    float low = clamp((place.y - _MainTexTintFloor) * 3.0, 0.0, 1.0);
    shade.rgb *= 0.75 + 0.25 * low;
    float rim = 1.0 - max(dot(normal, normalize(Eye.xyz - place)), 0.0);
    shade.rgb += SkyLight.rgb * (rim * rim * rim * 0.28 * (normal.y * 0.5 + 0.5)) + toLight(_EmissionColor.rgb) + _FakeAddColor.rgb;
    // In high quality, fur shines softly where it reflects the light to the viewer.
    if (USEHQ && _BRDFLightPos != vec4(0)) {
        vec3 between = normalize(normalize(_BRDFLightPos.xyz) + normalize(Eye.xyz - place));
        float sheen = max(dot(normal, between), 0.0);
        sheen *= sheen * sheen;
        shine.rgb += SunColor.rgb * (sheen * sheen * sheen * 0.22);
    }
    setPosition(place);
#ifdef FADES
    fadePlace = vec3(_FadesNear > 0.5 ? creatureShare() : 1000.0, 0, 0) * _DitherFade_StartDistance.x;
#endif
}

#fragment
void main() {
#ifdef BARE
    vec3 color = vec3(1);
#else
    vec3 color = texture(_MainTex, uv).rgb;
    if (uses.x > 0.5) {
        vec4 area = texture(_ColorIDTex, uv) * paint;
        color *= area.r * dye1 + area.g * dye2 + area.b * dye3 + area.a * dye4 + max(1.0 - dot(area, vec4(1)), 0.0);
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
    result = vec4(lit(color), 1);
}
