// The land. It never fades before the eye.
#shader Tamsel/Ground
#queue 2100
#texture _MainTex white
#value _Color 1 1 1 1
#include surface
#include light

#vertex
void main() {
    stand();
    light(tint.rgb * _Color.rgb, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    put(place);
}

#fragment
void main() { result = vec4(lit(picture(_MainTex, uv).rgb), 1); }
