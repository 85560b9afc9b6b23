// Ground, walls and things.
#shader Tamsel/World
#texture _MainTex white
#value _Color 1 1 1 1
#include surface
#include light

varying vec2 uv;
varying vec3 color;

#vertex
void main() {
    stand();
    shine();
    uv = VertexUvs.xy * place_MainTex.xy + place_MainTex.zw;
    color = tint.rgb * _Color.rgb;
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
void main() {
    result = vec4(lit(picture(_MainTex, uv).rgb * color), 1);
}
