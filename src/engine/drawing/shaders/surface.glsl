// Common to all objects in the world: reads position, joints and material values.
#include view
uniform samplerBuffer Materials;
flat varying int materialRow;

vec4 value(int row) { return texelFetch(Materials, materialRow + row); }
bool keyword(int bit) { return (int(value(0).x) >> bit & 1) != 0; }

// The colour of a texture. White if the material has no texture.
#ifdef BARE
#define picture(map, at) vec4(1)
#else
#define picture(map, at) texture(map, at)
#endif

// Objects very near to the camera become transparent: more and more of their pixels are left out.
#ifdef FADES
#global _DitherFade_StartDistance 2.5
#global _DitherFade_TransparentScale 1
#global _CreatureSight 0 0 1 0
varying vec3 fadePlace;
#endif

#vertex
uniform samplerBuffer Instances, Joints;
uniform int FirstInstance;

layout(location = 0) in vec3 VertexPlace;
layout(location = 1) in vec3 VertexNormal;
layout(location = 2) in vec4 VertexUvs;
layout(location = 3) in vec4 VertexColor;
layout(location = 4) in vec4 VertexJoints;
layout(location = 5) in vec4 VertexShares;

vec3 place, normal; // in the world
vec4 tint;          // colour of the vertex, multiplied by that of the object
vec3 origin;        // position of the object
bool shadowed;      // whether other objects can cast shadows on this one

// Reads the data of a vertex into the variables above.
void placeVertex() {
    int row = (FirstInstance + gl_InstanceID) * 4;
    vec4 about = texelFetch(Instances, row + 3);
    materialRow = int(about.x);
    vec4 x, y, z;
#ifdef SKINNED
    x = y = z = vec4(0);
    for (int i = 0; i < 4; i++) {
        int joint = int(about.y) + int(VertexJoints[i]) * 3;
        float share = VertexShares[i];
        x += texelFetch(Joints, joint) * share;
        y += texelFetch(Joints, joint + 1) * share;
        z += texelFetch(Joints, joint + 2) * share;
    }
#else
    x = texelFetch(Instances, row);
    y = texelFetch(Instances, row + 1);
    z = texelFetch(Instances, row + 2);
#endif
    origin = vec3(x.w, y.w, z.w);
    vec4 point = vec4(VertexPlace, 1);
    place = vec3(dot(x, point), dot(y, point), dot(z, point));
    normal = normalize(vec3(dot(x.xyz, VertexNormal), dot(y.xyz, VertexNormal), dot(z.xyz, VertexNormal)));
    int color = int(about.w);
    tint = VertexColor * vec4(vec3(color >> 16, color >> 8 & 255, color & 255) / 255.0, abs(about.z));
    shadowed = about.z >= 0.0;
}

// How much fog there is between the camera and the vertex: its colour's strength, growing softly with the distance.
float fogAtPlace() {
    float fog = clamp((distance(place, Eye.xyz) - FogRange.x) * FogRange.y, 0.0, 1.0);
    return FogColor.w * fog * fog * (3.0 - 2.0 * fog);
}

// Sets the final position of the vertex, given in the world.
void setPosition(vec3 at) {
#ifdef FADES
    fadePlace = at - Eye.xyz;
#endif
    gl_Position = ViewProjection * vec4(at, 1);
}

#fragment
#ifdef FADES
// Leaves out pixels in a fine pattern. 0 leaves out all, 1 none. Read textures before that: graphics cards find the right size of a
// texture by comparing neighbouring pixels, and those may be gone afterwards.
void show(float share) {
    ivec2 at = ivec2(gl_FragCoord.xy);
    int mixed = at.x ^ at.y;
    float net = float((mixed & 1) << 3 | (at.x & 1) << 2 | (mixed & 2) | (at.x & 2) >> 1) / 16.0;
    if (share < net + 0.03)
        discard;
}
#endif

#ifdef FADES
// The visible share of what is near the camera. The last pixels of something very near would lie over the picture like dust.
float shareByDistance() {
    float near = length(fadePlace) / max(_DitherFade_StartDistance.x * _DitherFade_TransparentScale.x, 0.01);
    return near < 0.4 ? 0.0 : near * near;
}
#endif

void fade() {
#ifdef FADES
    show(shareByDistance());
#endif
}

// Like fade, but also makes objects transparent where they hide the player's creature. _CreatureSight has the direction from the camera to
// the creature, and the distance.
void fadeBeforeCreature() {
#ifdef FADES
    float ahead = dot(fadePlace, _CreatureSight.xyz);
    float shown = shareByDistance();
    // Things right beside the creature stay whole, and so does the paving below its paws.
    float paws = min(_CreatureSight.y * _CreatureSight.w - 0.4, 0.0);
    if (ahead > 0.0 && ahead < _CreatureSight.w - 0.6 && fadePlace.y > paws) {
        // How far the pixel is from the creature's middle, in metres at the creature's distance.
        float aside = length(fadePlace - _CreatureSight.xyz * ahead) * _CreatureSight.w / max(ahead, 0.01);
        shown = min(shown, 0.12 + max(aside - 0.45, 0.0) * 4.0);
    }
    show(shown);
#endif
}

layout(location = 0) out vec4 result;
