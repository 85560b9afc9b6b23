// Sun with soft shadow, light of the sky, lamps and fog. All is worked out at the corners, the surface's colour with it;
// a pixel only looks up the shadow. Few numbers go from corner to pixel: each costs time.
uniform sampler2DShadow ShadowMap;
#global _Vk_Global_Ambient_Color 1 1 1 1
#global _Vk_Global_Ambient_Mult_Color 1 1 1 1

varying vec4 shade;  // what the surface sends back without the sun; w: fog
varying vec4 shine;  // what the sun adds; w: depth in the shadow map
varying vec4 spot;   // place in the shadow map and in the texture

// What the roll-off of bright tones will take from a colour is given to it before.
vec3 rich(vec3 color) { return max(mix(vec3(dot(color, vec3(0.3, 0.59, 0.11))), color, 1.13), 0.0); }

#vertex
vec3 ambient = _Vk_Global_Ambient_Color.rgb; // a material may have its own

// For a surface of this colour, at the place and with the normal that stand() found.
void light(vec3 color, vec2 uv) {
    vec3 around = mix(SideLight.rgb, normal.y > 0.0 ? SkyLight.rgb : GroundLight.rgb, abs(normal.y)) * ambient;
    for (int i = 0; i < int(FogRange.z); i++) {
        vec3 towards = LightPlaces[i].xyz - place;
        float distance2 = dot(towards, towards) + 1e-4;
        float near = max(1.0 - distance2 * LightPlaces[i].w, 0.0);
        vec3 direction = towards * inversesqrt(distance2);
        float cone = clamp((-dot(direction, LightAxes[i].xyz) - LightAxes[i].w) * LightColors[i].w, 0.0, 1.0);
        around += LightColors[i].rgb * (near * near * cone * max((dot(normal, direction) + 0.3) / 1.3, 0.0));
    }
    color = rich(toLight(color * _Vk_Global_Ambient_Mult_Color.rgb * _Vk_Global_Ambient_Mult_Color.a));
    float fog = clamp((distance(place, Eye.xyz) - FogRange.x) * FogRange.y, 0.0, 1.0);
    vec3 map = (ShadowPlace * vec4(place + normal * 0.03, 1)).xyz;
    shade = vec4(color * around, FogColor.w * fog * fog * (3.0 - 2.0 * fog));
    // Light wraps a little around round things.
    shine = vec4(color * SunColor.rgb * max((dot(normal, SunDirection.xyz) + 0.12) / 1.12, 0.0), map.z);
    spot = vec4(shadowed ? map.xy : vec2(-1), uv);
}

#fragment
#define uv spot.zw

// What is seen, given the texture's colour.
vec3 lit(vec3 color) {
    float sun = texture(ShadowMap, vec3(spot.xy, shine.w));
#ifndef BARE
    color = rich(toLight(color));
#endif
    return mix(toScreen(color * (shade.rgb + shine.rgb * sun)), FogColor.rgb, shade.w);
}
