// A sky from warm at the horizon to deep above, with soft clouds that drift.
#shader Tamsel/Sky
#queue 2400
#cull none
#depth read
#texture _Clouds black
#value _Tint 1 1 1 1
#value _Color1 0.33 0.62 0.93 1
#value _Color2 0.62 0.84 0.98 1
#value _Color3 0.97 0.94 0.86 1
#value _Color 1 0.99 0.96 0.85
#include screen

varying vec3 ray;

#vertex
void main() {
    vec2 corner = cover();
    ray = Ahead.xyz + Right.xyz * corner.x + Up.xyz * corner.y;
}

#fragment
void main() {
    vec3 direction = normalize(ray);
    float height = max(direction.y, 0.0);
    vec3 sky = mix(_Color3.rgb, mix(_Color2.rgb, _Color1.rgb, smoothstep(0.1, 0.7, height)), smoothstep(0.0, 0.22, height));
    float glow = max(dot(direction, SunDirection.xyz), 0.0);
    sky += vec3(0.3, 0.22, 0.1) * (glow * glow * glow * glow * 0.5);
    vec2 at = direction.xz / (height + 0.25) * 0.22 + vec2(Eye.w * 0.0015, 0);
    float cloud = texture(_Clouds, at).r * smoothstep(0.03, 0.25, height);
    result = vec4(mix(sky, _Color.rgb, cloud * _Color.a) * _Tint.rgb, 1);
}
