/*
 * Holds the shader source for canvases and compiles one variant of it per instance. The
 * constructor turns its three flags into #define lines, and With puts them into both sources. The
 * vertex shader reads matrices, colours and clip boxes from the records buffer, so a vertex
 * carries little more than a position and a record number. CanvasPainter creates variants on
 * demand and calls Use before each draw call.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Draws all kinds of graphics: a texture times a colour. Round clipping and colour effects are needed by few elements, so they
/// are separate variants of the shader. Every line in it runs for every pixel, which is slow without a graphics card.
/// </summary>
internal sealed class CanvasShader
{
    /// <summary>
    /// A record is five texels. A record value of 7 means record 3, starting at texel 15, with the
    /// vertex's own colour kept. Texels 0, 1 and the x of 2 place the vertex on its carrier, whose
    /// record is then applied. A negative c.y also asks for pixel snapping: -3 means carrier 2. The
    /// shift comes from the element's origin, so its vertices move together: an origin at pixel
    /// 10.3 moves by -0.3. The record numbered c.z maps the place into clip space, and a negative
    /// distance to a side of its box cuts the pixel off.
    /// </summary>
    private const string Vertex = """
        #version 330 core
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec2 uv;
        layout(location = 2) in vec4 extra;
        layout(location = 3) in vec4 color;   // alpha, blue, green, red
        layout(location = 4) in int record;   // record number * 2, plus 1 if the vertex keeps its colour

        uniform samplerBuffer records;
        uniform mat4 toClip;
        uniform vec4 halfTarget;              // in pixels

        out vec2 pictureAt;
        out vec4 tint;
        #ifdef ROUND
        out vec2 clipAt;
        flat out vec4 rounding;
        flat out float radius;
        #endif
        #ifdef EFFECT
        flat out vec4 values;
        out vec4 free;
        #endif

        const int size = 5;

        void main()
        {
            int at = (record >> 1) * size;
            vec4 a = texelFetch(records, at), b = texelFetch(records, at + 1), c = texelFetch(records, at + 2);
            vec4 place = vec4(a.xyz * position.x + b.xyz * position.y + vec3(a.w, b.w, c.x), 1);
            vec4 origin = vec4(a.w, b.w, c.x, 1);

            int carrier = int(c.y < 0 ? -1 - c.y : c.y) * size;
            vec4 x = texelFetch(records, carrier), y = texelFetch(records, carrier + 1), z = texelFetch(records, carrier + 2);
            place = vec4(dot(x, place), dot(y, place), dot(z, place), 1);
            gl_Position = toClip * place;
            if (c.y < 0)
            {
                // Glyphs are drawn for exact pixels, so the element's origin is moved to the nearest pixel.
                origin = toClip * vec4(dot(x, origin), dot(y, origin), dot(z, origin), 1);
                vec2 pixel = origin.xy / origin.w * halfTarget.xy;
                gl_Position.xy += (floor(pixel + 0.5) - pixel) / halfTarget.xy * gl_Position.w;
            }

            int clip = int(c.z) * size;
            vec4 u = texelFetch(records, clip), v = texelFetch(records, clip + 1), box = texelFetch(records, clip + 2);
            vec2 inClip = vec2(dot(u.xyz, vec3(place.xy, 1)), dot(v.xyz, vec3(place.xy, 1)));
            gl_ClipDistance[0] = inClip.x - box.x;
            gl_ClipDistance[1] = inClip.y - box.y;
            gl_ClipDistance[2] = box.z - inClip.x;
            gl_ClipDistance[3] = box.w - inClip.y;
            #ifdef ROUND
            clipAt = inClip;
            radius = u.w;
            rounding = texelFetch(records, clip + 3);
            #endif

            vec4 own = (record & 1) == 1 ? vec4(1, 1, 1, c.w) : texelFetch(records, at + 3);
            tint = color.abgr * own;
            tint.rgb *= tint.a;
            pictureAt = uv;
            #ifdef EFFECT
            values = texelFetch(records, at + 4);
            free = extra;
            #endif
        }
        """;

    /// <summary>
    /// Works with colours multiplied by alpha, so effects 2 and 3 limit the result to its alpha.
    /// Effect 4 takes the red channel as the amount of tint and green as that of a second colour.
    /// Effect 5 widens the shape by the largest alpha of 12 samples, 30 degrees apart. Effect 3
    /// moves a band of light through 4000 pixels in about 3 seconds. With ROUND, outside is the
    /// distance to the rounded edge, negative inside. It fades over one pixel: on the edge half
    /// remains, half a pixel inside all of it.
    /// </summary>
    private const string Fragment = """
        #version 330 core
        uniform sampler2D picture;
        in vec2 pictureAt;
        in vec4 tint;
        out vec4 result;
        #ifdef ROUND
        in vec2 clipAt;
        flat in vec4 rounding;
        flat in float radius;
        #endif
        #ifdef EFFECT
        uniform int effect;
        uniform float time;
        flat in vec4 values;
        in vec4 free;

        vec3 turned(vec3 color, vec3 shift)
        {
            // Rotates the colour around the axis of greys.
            float angle = shift.x * 6.2831853;
            vec3 axis = vec3(0.57735);
            color = color * cos(angle) + cross(axis, color) * sin(angle) + axis * dot(axis, color) * (1 - cos(angle));
            float grey = dot(color, vec3(0.299, 0.587, 0.114));
            return mix(vec3(grey), color, shift.y) * shift.z;
        }
        #endif

        void main()
        {
            vec4 texel = texture(picture, pictureAt);
            #ifdef STRAIGHT
            texel.rgb *= texel.a;
            #endif
            #ifdef EFFECT
            float factor = values.x;
            if (effect == 4)
            {
                vec4 second = vec4(free.xyz, 1) * free.w * tint.a;
                result = tint * texel.r + second * texel.g;
            }
            else if (effect == 5)
            {
                float shape = texel.a;
                for (int i = 0; i < 12; i++)
                {
                    float angle = i * 0.5235988;
                    shape = max(shape, texture(picture, pictureAt + vec2(cos(angle), sin(angle)) * values.y).a);
                }
                result = tint * shape * factor;
            }
            else
            {
                result = texel * tint;
                if (effect == 1)
                    result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114))), factor);
                else if (effect == 2)
                    result.rgb = clamp(mix(result.rgb, turned(result.rgb, values.yzw), factor), vec3(0), vec3(result.a));
                else if (effect == 3)
                {
                    float band = gl_FragCoord.x + gl_FragCoord.y * 0.5;
                    float from = fract(time * 0.33) * 4000 - 600;
                    float light = 1 - smoothstep(0, 60, abs(band - from));
                    result.rgb = min(result.rgb + light * factor * 0.6 * result.a, vec3(result.a));
                }
            }
            #else
            result = texel * tint;
            #endif
            #ifdef ROUND
            vec2 reach = (rounding.zw - rounding.xy) * 0.5;
            vec2 beyond = abs(clipAt - rounding.xy - reach) - reach + radius;
            float outside = length(max(beyond, vec2(0))) + min(max(beyond.x, beyond.y), 0) - radius;
            result *= clamp(0.5 - outside / max(fwidth(clipAt.x), 1e-4), 0, 1);
            #endif
        }
        """;

    private readonly ShaderProgram _program;
    /// <summary>
    /// The uniforms for effect and time exist only in variants with EFFECT.
    /// </summary>
    private readonly int _toClip, _halfTarget, _effect, _time;

    internal CanvasShader(bool isRound, bool hasEffect, bool isStraight)
    {
        string variant = (isRound ? "#define ROUND\n" : "") + (hasEffect ? "#define EFFECT\n" : "") + (isStraight ? "#define STRAIGHT\n" : "");
        // The samplers are named in the order of the units that CanvasPainter binds: 0 for the
        // picture, 1 for the records.
        _program = new ShaderProgram("Canvas", With(Vertex, variant), With(Fragment, variant), ["picture", "records"]);
        _toClip = _program.Find("toClip");
        _halfTarget = _program.Find("halfTarget");
        _effect = _program.Find("effect");
        _time = _program.Find("time");
    }

    /// <summary>
    /// Puts the defines after the first line, because GLSL requires #version to come before them.
    /// </summary>
    private static string With(string source, string variant)
    {
        int firstLine = source.IndexOf('\n') + 1;
        return source.Insert(firstLine, variant);
    }

    internal void Use(in Matrix4x4 toClip, Vector2 targetSize, EffectKind effect)
    {
        _program.Set(_toClip, toClip);
        // Clip space runs from -1 to 1, so one unit is half the target: 960 pixels at a width of
        // 1920.
        _program.Set(_halfTarget, new Vector4(targetSize / 2, 0, 0));
        // Without an effect the variant has no uniforms for the lines below.
        if (effect == EffectKind.None)
            return;
        // The numbers compared in the fragment shader are the values of EffectKind, so both must
        // change together.
        _program.Set(_effect, (int)effect);
        _program.Set(_time, Clock.Wrap(Clock.UnscaledTime));
    }

    internal void Free() => _program.Dispose();
}
