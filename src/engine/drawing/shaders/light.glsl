// Sun with soft shadow, light of the sky, lamps and fog. Worked out at the corners; a pixel only looks up the shadow.
uniform sampler2DShadow ShadowMap;
#global _Vk_Global_Ambient_Color 1 1 1 1

varying vec3 softLight; // from everywhere and from lamps
varying vec4 sunLight;  // w: fog
varying vec3 shadowPlace;

#vertex
void shine() {
    vec3 around = mix(SideLight.rgb, normal.y > 0.0 ? SkyLight.rgb : GroundLight.rgb, abs(normal.y));
    softLight = around * _Vk_Global_Ambient_Color.rgb;
    // Light wraps a little around round things.
    sunLight.rgb = SunColor.rgb * max((dot(normal, SunDirection.xyz) + 0.12) / 1.12, 0.0);
    for (int i = 0; i < int(FogRange.z); i++) {
        vec3 towards = LightPlaces[i].xyz - place;
        float distance2 = dot(towards, towards) + 1e-4;
        float near = max(1.0 - distance2 * LightPlaces[i].w, 0.0);
        vec3 direction = towards * inversesqrt(distance2);
        float cone = clamp((-dot(direction, LightAxes[i].xyz) - LightAxes[i].w) * LightColors[i].w, 0.0, 1.0);
        softLight += LightColors[i].rgb * (near * near * cone * max((dot(normal, direction) + 0.3) / 1.3, 0.0));
    }
    shadowPlace = (ShadowPlace * vec4(place + normal * 0.03, 1)).xyz;
    sunLight.w = FogColor.w * clamp((distance(place, Eye.xyz) - FogRange.x) * FogRange.y, 0.0, 1.0);
    sunLight.w *= sunLight.w * (3.0 - 2.0 * sunLight.w);
}

#fragment
// From the surface's own colour to what is seen.
vec3 lit(vec3 color) {
    float sun = texture(ShadowMap, shadowPlace);
    vec3 light = toLight(color) * (softLight + sunLight.rgb * sun);
    return mix(toScreen(light), FogColor.rgb, sunLight.w);
}
