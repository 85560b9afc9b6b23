// Pictures, lines and trails in the world. Light has no effect on them.
#shader Tamsel/Sprite
#queue 3000
#blend alpha
#cull none
#depth read
#texture _MainTex white
#value _Color 1 1 1 1
#value _MainTexHSV 0 0 1 0
#include surface
#include hsv

varying vec2 uv;
varying vec4 color;

#vertex
void main() {
    placeVertex();
    uv = VertexUvs.xy * place_MainTex.xy + place_MainTex.zw;
    color = tint * _Color;
    // Dye the picture, if the material has set a colour for that.
    if (_MainTexHSV.w > 0.5)
        color.rgb *= fromHsv(_MainTexHSV.xyz);
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
void main() { result = picture(_MainTex, uv) * color; }
