// How far the wind moves a place: long waves that run over the land, with a flutter on top.
#global _Wind_Dir 0.5 0 0.35 0
#global _Wind_Size 1

#vertex
vec3 wind(vec3 at) {
    float wave = dot(at.xz, vec2(0.35, 0.22)) + Eye.w * 1.3;
    float flutter = dot(at, vec3(2.3, 1.1, 1.9)) + Eye.w * 3.7;
    return _Wind_Dir.xyz * (sin(wave) * 0.6 + sin(wave * 2.3) * 0.25 + sin(flutter) * 0.18);
}
