// The ground of a land. It does not become transparent near the camera.
#shader Tamsel/Ground
#queue 2100
#texture _MainTex white
#value _Color 1 1 1 1
#include surface
#include light

#vertex
void main() {
    placeVertex();
    light(tint.rgb * _Color.rgb, VertexUvs.xy * place_MainTex.xy + place_MainTex.zw);
    setPosition(place);
}

#fragment
void main() { result = vec4(lit(picture(_MainTex, uv).rgb), 1); }
