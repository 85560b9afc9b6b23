// The light of the sun, the sky and the lamps, and the fog. Almost everything is computed per vertex, including the colour
// of the surface. Pixels only read the shadow map. The varyings are packed, because each one takes time.
uniform sampler2DShadow ShadowMap;
#global _Vk_Global_Ambient_Color 1 1 1 1
#global _Vk_Global_Ambient_Mult_Color 1 1 1 1

varying vec4 shade;  // the colour without sunlight; w: how much fog
varying vec4 shine;  // what the sun adds to it; w: depth in the shadow map
varying vec4 spot;   // xy: position in the shadow map; zw: texture coordinates

// Makes colours stronger. toScreen() takes that away again from bright tones.
vec3 rich(vec3 color) { return max(mix(vec3(dot(color, vec3(0.3, 0.59, 0.11))), color, 1.13), 0.0); }

#vertex
vec3 ambient = _Vk_Global_Ambient_Color.rgb; // materials can replace it
// How far from the surface the shadow map is read, so that surfaces don't shade themselves. Materials can replace it.
float shadowLift = SunDirection.w;

// The light of sky and lamps at the position from placeVertex().
vec3 lightAround() {
    vec3 around = mix(SideLight.rgb, normal.y > 0.0 ? SkyLight.rgb : GroundLight.rgb, abs(normal.y)) * ambient;
    vec3 lamps = vec3(0), brightest = vec3(0);
    for (int i = 0; i < int(FogRange.z); i++) {
        vec3 towards = LightPlaces[i].xyz - place;
        float distance2 = dot(towards, towards) + 1e-4;
        float near = max(1.0 - distance2 * LightPlaces[i].w, 0.0);
        vec3 direction = towards * inversesqrt(distance2);
        float cone = clamp((-dot(direction, LightAxes[i].xyz) - LightAxes[i].w) * LightColors[i].w, 0.0, 1.0);
        vec3 lamp = LightColors[i].rgb * (near * near * cone * max((dot(normal, direction) + 0.3) / 1.3, 0.0));
        lamps += lamp;
        brightest = max(brightest, lamp);
    }
    // Only the brightest lamp counts in full. With the sum of all, a room with many lamps would be white.
    vec3 others = lamps - brightest;
    return around + brightest + others / (1.0 + 5.0 * others);
}

// The colour of a surface in linear light.
vec3 surfaceColor(vec3 color) { return rich(toLight(color * _Vk_Global_Ambient_Mult_Color.rgb * _Vk_Global_Ambient_Mult_Color.a)); }

// Computes the light for a surface colour. Uses the position and normal from placeVertex().
void light(vec3 color, vec2 uv) {
    color = surfaceColor(color);
    vec3 map = (ShadowPlace * vec4(place + normal * shadowLift, 1)).xyz;
    shade = vec4(color * lightAround(), fogAtPlace());
    // Surfaces that face slightly away from the sun still get some light. That looks softer on round objects.
    shine = vec4(color * SunColor.rgb * max((dot(normal, SunDirection.xyz) + 0.12) / 1.12, 0.0), map.z);
    spot = vec4(shadowed ? map.xy : vec2(-1), uv);
}

#fragment
#define uv spot.zw

// The share of the sunlight that reaches the pixel.
float sunShare() {
#ifdef SOFT_SHADOWS
    // The mean of four places. One place alone would show the pixels of the shadow map as saw-teeth.
    vec2 near = 0.35 / vec2(textureSize(ShadowMap, 0)), far = near * 2.4;
    return 0.25 * (texture(ShadowMap, vec3(spot.xy + vec2(near.x, far.y), shine.w)) + texture(ShadowMap, vec3(spot.xy + vec2(far.x, -near.y), shine.w))
        + texture(ShadowMap, vec3(spot.xy - vec2(near.x, far.y), shine.w)) + texture(ShadowMap, vec3(spot.xy - vec2(far.x, -near.y), shine.w)));
#else
    return texture(ShadowMap, vec3(spot.xy, shine.w));
#endif
}

// The final colour of a pixel.
// color: the colour of the surface, in linear light
// own: the light that the surface gives by itself, which is seen where there is less
vec3 litSurface(vec3 color, float own) {
    return mix(toScreen(color * max(shade.rgb + shine.rgb * sunShare(), own)), FogColor.rgb, shade.w);
}
vec3 litSurface(vec3 color) { return litSurface(color, 0.0); }

// The final colour of a pixel.
// color: the colour from the texture
vec3 lit(vec3 color, float own) {
#ifndef BARE
    color = rich(toLight(color));
#endif
    return litSurface(color, own);
}
vec3 lit(vec3 color) { return lit(color, 0.0); }
