// A sky that is bright at the horizon and deep blue above, with soft moving clouds. It is drawn as a grid over the picture.
// Its colours are computed at the corners of the grid, and pixels only read the cloud texture.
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
#value _CloudTint 1 1 1 1
#include screen

varying vec3 sky, cloud;
varying vec3 drift; // xy: position in the cloud texture; z: how visible the clouds are

#vertex
void main() {
    vec2 corner = gridCorner();
    vec3 direction = normalize(Ahead.xyz + Right.xyz * corner.x + Up.xyz * corner.y);
    float height = max(direction.y, 0.0);
    sky = mix(_Color3.rgb, mix(_Color2.rgb, _Color1.rgb, smoothstep(0.1, 0.7, height)), smoothstep(0.0, 0.22, height));
    // Near the horizon the sky has the colour of the fog, so that it matches the distant land.
    sky = mix(sky, FogColor.rgb, FogColor.w * (1.0 - smoothstep(-0.02, 0.16, direction.y)));
    float glow = max(dot(direction, SunDirection.xyz), 0.0);
    sky += vec3(0.3, 0.22, 0.1) * (pow(glow, 6.0) * 0.6);
    sky *= _Tint.rgb;
    cloud = _Color.rgb * _CloudTint.rgb * _Tint.rgb;
    drift = vec3(direction.xz / (height + 0.16) * 0.3 + vec2(Eye.w * 0.0015, 0), _Color.a * smoothstep(0.03, 0.14, height));
}

#fragment
void main() {
    result = vec4(mix(sky, cloud, texture(_Clouds, drift.xy).r * drift.z), 1);
}
