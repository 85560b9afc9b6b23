// Dust, smoke, drops and leaves. Without a texture, each particle is a round spot with a sharp or soft edge.
#shader Tamsel/Particle
#queue 3000
#blend alpha
#cull none
#depth read
#texture _MainTex white
#value _Color 1 1 1 1
#value _Softness 1
#value _Lit 1
#value _Near 0
#value _Clear 0
#include surface

varying vec2 uv;
varying vec4 color;
varying float fog;

#vertex
void main() {
    placeVertex();
    uv = VertexUvs.xy;
    color = tint * _Color;
    // Drops would be large stripes right in front of the camera.
    if (_Clear > 0.0)
        color.a *= smoothstep(_Clear * 0.3, _Clear, distance(place, Eye.xyz));
    // Particles have no front and no back, so they get light from all directions.
    vec3 light = (SkyLight.rgb + SideLight.rgb + GroundLight.rgb) / 3.0 + SunColor.rgb * 0.55;
    color.rgb = mix(color.rgb, toScreen(toLight(color.rgb) * light), _Lit);
    fog = fogAtPlace();
    gl_Position = ViewProjection * vec4(place, 1);
    // Draw the particle slightly nearer to the camera. Otherwise the ground would cut off the lower half of a dust cloud.
    // But never behind the camera: there it would be cut off.
    vec4 front = ViewProjection * vec4(mix(place, Eye.xyz, min(_Near / max(distance(place, Eye.xyz), 0.01), 0.75)), 1);
    gl_Position.z = front.z / front.w * gl_Position.w;
}

#fragment
void main() {
#ifdef BARE
    float edge = length(uv * 2.0 - 1.0);
    float spot = 1.0 - smoothstep(mix(0.85, 0.0, _Softness), 1.0, edge);
    result = vec4(color.rgb, color.a * spot);
#else
    result = texture(_MainTex, uv * place_MainTex.xy + place_MainTex.zw) * color;
#endif
    result.rgb = mix(result.rgb, FogColor.rgb, fog);
}
