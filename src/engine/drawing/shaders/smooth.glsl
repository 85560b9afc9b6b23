// Smooths jagged edges: blends each pixel with its neighbours along the edge.
#shader Hidden/Smooth
#cull none
#depth off
#texture _MainTex white
#include screen

#vertex
void main() { screenCorner(); }

#fragment
float bright(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    vec3 middle = texelFetch(_MainTex, at, 0).rgb;
    float m = bright(middle);
    float a = bright(texelFetchOffset(_MainTex, at, 0, ivec2(-1, 1)).rgb), b = bright(texelFetchOffset(_MainTex, at, 0, ivec2(1, 1)).rgb);
    float c = bright(texelFetchOffset(_MainTex, at, 0, ivec2(-1, -1)).rgb), d = bright(texelFetchOffset(_MainTex, at, 0, ivec2(1, -1)).rgb);
    float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float least = min(abs(along.x), abs(along.y)) + (a + b + c + d) * 0.03 + 0.004;
    along = clamp(along / least, -2.5, 2.5);
    vec2 size = 1.0 / vec2(textureSize(_MainTex, 0)), uv = gl_FragCoord.xy * size;
    along *= size * 0.3;
    vec3 soft = 0.5 * (texture(_MainTex, uv - along).rgb + texture(_MainTex, uv + along).rgb);
    result = vec4(high - low < max(0.04, high * 0.1) ? middle : soft, 1);
}
