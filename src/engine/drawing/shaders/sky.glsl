// A sky from warm at the horizon to deep above, with soft clouds that drift. Drawn as a net over the picture,
// so that its colours are worked out at the knots and a pixel only looks up the clouds.
#shader Tamsel/Sky
#queue 2400
#cull none
#depth read
#texture _Clouds clouds
#value _Tint 1 1 1 1
#value _Color1 0.29 0.557 0.898 1
#value _Color2 0.44 0.74 0.97 1
#value _Color3 0.78 0.93 0.98 1
#value _Color 1 0.99 0.96 0.85
#include screen

varying vec3 sky, cloud;
varying vec3 drift; // z: how thick clouds are

#vertex
void main() {
    vec2 corner = knot();
    vec3 direction = normalize(Ahead.xyz + Right.xyz * corner.x + Up.xyz * corner.y);
    float height = max(direction.y, 0.0);
    sky = mix(_Color3.rgb, mix(_Color2.rgb, _Color1.rgb, smoothstep(0.1, 0.7, height)), smoothstep(0.0, 0.22, height));
    // The farthest land has become fog: the sky begins with the same colour.
    sky = mix(sky, FogColor.rgb, FogColor.w * (1.0 - smoothstep(-0.02, 0.16, direction.y)));
    float glow = max(dot(direction, SunDirection.xyz), 0.0);
    sky += vec3(0.3, 0.22, 0.1) * (pow(glow, 6.0) * 0.6);
    sky *= _Tint.rgb;
    cloud = _Color.rgb * _Tint.rgb;
    drift = vec3(direction.xz / (height + 0.16) * 0.3 + vec2(Eye.w * 0.0015, 0), _Color.a * smoothstep(0.03, 0.14, height));
}

#fragment
void main() {
    result = vec4(mix(sky, cloud, texture(_Clouds, drift.xy).r * drift.z), 1);
}
