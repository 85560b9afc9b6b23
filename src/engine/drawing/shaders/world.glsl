// Ground, walls and things.
#shader Tamsel/World
#texture _MainTex white
#value _Color 1 1 1 1
#include surface
#include light

#vertex
void main() {
    stand();
    light(tint.rgb * _Color.rgb, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
void main() { result = vec4(lit(picture(_MainTex, uv).rgb), 1); }
