// Parts of a creature's eye, dyed in the colour of the iris. Middle grey in the texture becomes that colour, and darker grey
// becomes a darker shade. White stays white, for the reflections in the eye.
#shader Tamsel/EyeSprite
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
    color.rgb *= fromHsv(_MainTexHSV.xyz);
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
const float OWN = 0.6;

void main() {
    vec4 drawn = picture(_MainTex, uv);
    vec3 dyed = mix(color.rgb * min(drawn.rgb / OWN, 1.0), vec3(1), max(drawn.rgb - OWN, 0.0) / (1.0 - OWN));
    result = vec4(dyed, drawn.a * color.a);
}
