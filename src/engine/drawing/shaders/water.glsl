// Calm water. Clear with moving foam at the shore, deep blue further out, with reflections of the sun.
#shader Tamsel/Water
#queue 2450
#blend alpha
#cull none
#texture _Depths white
#texture _Noise clouds
#value _Color 0.13 0.55 0.74 1
#value _ShallowColor 0.42 0.88 0.84 0.45
#value _EdgeFoamColor 1 1 1 1
#value _SparkleColor 1 0.98 0.9 1
#include surface

varying vec4 around;  // position in the depth map and in the noise texture
varying vec4 mirror;  // reflected colour of the sky; w: how strong the reflection is
varying vec4 fog;
varying vec2 state;   // x: how many glints there are, less than 1 in calm areas; y: how bright the water is, less than 1 at night

#vertex
void main() {
    placeVertex();
    vec3 towards = normalize(Eye.xyz - place);
    // Bent a little, so that the waves don't stand in rows when one looks at them from above.
    vec2 bend = sin(place.zx * vec2(0.017, 0.021) + vec2(1, 4)) + 0.5 * sin(place.xz * vec2(0.034, 0.029));
    around = vec4(VertexUvs.xy, place.xz * 0.06 + bend * 0.7);
    state = vec2(0.92 + 0.2 * bend.x * bend.y, min(dot(SkyLight.rgb, vec3(0.3, 0.59, 0.11)) * 4.0, 1.0));
    float flat_ = 1.0 - max(towards.y, 0.0);
    mirror = vec4(mix(SkyLight.rgb, FogColor.rgb, flat_), flat_ * flat_ * flat_ * flat_ * 0.75);
    fog = vec4(FogColor.rgb, fogAtPlace());
    setPosition(place);
}

#fragment
void main() {
    float time = Eye.w;
    float wave = texture(_Noise, around.zw + vec2(time * 0.011, time * 0.007)).g;
    float ripple = texture(_Noise, around.wz * 4.3 - vec2(time * 0.019, -time * 0.013)).g;
    // The shallows are stored once more in finer steps. Otherwise one would see these steps in the foam.
    vec2 depths = texture(_Depths, around.xy).rg + (wave - 0.5) * vec2(0.04, 0.16);
    float depth = depths.x, shallow = depths.y * 0.25;
    float deep = clamp(depth * 1.3, 0.0, 1.0);
    vec4 color = mix(_ShallowColor, _Color, deep * (2.0 - deep));
    // Nearly opaque where one looks over it at a low angle. Otherwise the end of the sea bed would be visible there.
    color.a = mix(color.a, 1.0, clamp(depth * 2.4 + mirror.w * 1.2, 0.0, 1.0));
    color.rgb = mix(color.rgb * (0.92 + 0.2 * ripple) * state.y, mirror.rgb, mirror.w);
    // Lines of foam that move towards the shore, and one that stays at the edge.
    float run = fract(shallow * 5.0 + time * 0.12 + ripple * 0.35);
    float foam = smoothstep(0.82, 0.9, run) * (1.0 - smoothstep(0.94, 1.0, run)) * clamp(1.0 - shallow * 4.5, 0.0, 1.0) * 0.7;
    foam = max(foam, 1.0 - smoothstep(0.025, 0.075, shallow + (ripple - 0.5) * 0.04));
    float spark = smoothstep(0.5, 0.62, wave * ripple * state.x) * 0.55 * deep;
    color = mix(color, vec4(_EdgeFoamColor.rgb * state.y, 0.95), foam);
    color.rgb = mix(mix(color.rgb, _SparkleColor.rgb * state.y, spark), fog.rgb, fog.w);
    result = vec4(color.rgb, max(color.a, fog.w));
}
