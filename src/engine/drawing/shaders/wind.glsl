// How far the wind moves a point: long waves that run over the land, with a quick flutter on top.
#global _Wind_Dir 0.5 0 0.35 0
#global _Wind_Size 15
#global _Tree_Sway_Speed 1
#global _Tree_Sway_Disp 0.3
#global _Tree_Sway_Stutter 1.5
#global _Tree_Sway_Stutter_Influence 0.2
#global _Leaves_Wiggle_Disp 0.07
#global _Leaves_Wiggle_Speed 0.01

#vertex
vec3 wind(vec3 at) {
    float size = _Wind_Size.x / 15.0, time = Eye.w * _Tree_Sway_Speed.x;
    float wave = dot(at.xz, vec2(0.35, 0.22)) * size + time * 1.3;
    float stutter = sin(wave * _Tree_Sway_Stutter.x * 1.53) * _Tree_Sway_Stutter_Influence.x * 1.25;
    float flutter = dot(at, vec3(2.3, 1.1, 1.9)) * size + Eye.w * _Leaves_Wiggle_Speed.x * 370.0;
    return _Wind_Dir.xyz * ((sin(wave) * 0.6 + stutter) * _Tree_Sway_Disp.x / 0.3 + sin(flutter) * 0.18 * _Leaves_Wiggle_Disp.x / 0.07);
}
