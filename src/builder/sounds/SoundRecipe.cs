/*
 * Computes the samples of a sound or a piece of music from its XML recipe. Render picks Sound or
 * Music, and both mix their parts into one Track of fixed length, sample by sample: an oscillator
 * or filtered noise, times an envelope, times a volume. The room is added after all parts are
 * mixed, and the level is set after that, so volumes only count relative to each other. Mistakes
 * in a recipe are thrown, and SoundBankRecipe reports them. It also reads the curves of event
 * parameters through CurveOf.
 */
using System.Globalization;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Renders a sound or a piece of music from its recipe. A sound is made of tones and noises, music of lines of notes.
/// <code>
/// &lt;Sound name="drop" length="0.3" room="0.2"&gt;
///   &lt;Tone wave="sine" pitch="A5" slide="0:0 0.1:-12" attack="0.002" decay="0.1" volume="0.8" /&gt;
///   &lt;Noise low="300" high="2000" decay="0.05" volume="0.2" /&gt;
/// &lt;/Sound&gt;
/// &lt;Music name="walk" tempo="92" beats="32"&gt;
///   &lt;Line wave="pluck" volume="0.5" pan="-0.3" notes="C4:1 E4:1 G4:2 -:1 C4+E4+G4:3" /&gt;
/// &lt;/Music&gt;
/// </code>
/// </summary>
internal static class SoundRecipe
{
    internal static SoundClip Render(XElement recipe)
    {
        string name = recipe.Text("name") ?? throw new FormatException("a sound needs a name");
        var clip = recipe.Name.LocalName == "Music" ? Music(recipe, name) : Sound(recipe, name);
        RecipeAttributes.RejectUnread(recipe);
        return clip;
    }

    private static SoundClip Sound(XElement recipe, string name)
    {
        var track = new Track(recipe.Number("length", 0.5f));
        bool loops = recipe.Flag("loop");
        foreach (var part in recipe.Elements())
        {
            if (part.Name.LocalName == "Tone")
                Tone(track, part, loops);
            else if (part.Name.LocalName == "Noise")
                Noise(track, part, loops);
            else
                throw new FormatException($"a sound is made of Tone and Noise, not of {part.Name.LocalName}");
        }
        // The echoes change the level, so they must come before Normalize. There, a loudest sample
        // of 1.6 and a peak of 0.8 give a gain of 0.5.
        track.Reverb(recipe.Number("room", 0), loops);
        track.Normalize(recipe.Number("peak", 0.8f));
        return new SoundClip(name, track.ToSamples(stereo: false), 1, Track.Rate);
    }

    private static void Tone(Track track, XElement tone, bool loops)
    {
        string wave = tone.Text("wave") ?? "sine";
        float pitch = Pitch.Parse(tone.Text("pitch") ?? "A4");
        var slide = Curve(tone, "slide");
        // Without a length, the tone lasts to the end of the track: 0.4 seconds if it starts at
        // 0.1 in a sound of 0.5. Its release then runs over the end, where it is cut off, or
        // wrapped to the beginning in a loop.
        float at = tone.Number("at", 0), length = tone.Number("length", track.Left.Length / (float)Track.Rate - at);
        float volume = tone.Number("volume", 1), shake = tone.Number("shake", 0), shakeSpeed = tone.Number("shakeSpeed", 6);
        var envelope = Shape(tone);
        // The phase is summed up because slide and shake change the pitch on the way. Multiplying
        // the present pitch by the time would make the wave jump.
        double phase = 0;
        int start = (int)(at * Track.Rate), frames = (int)((length + envelope.Release) * Track.Rate);
        for (int i = 0; i < frames; i++)
        {
            float time = (float)i / Track.Rate;
            float half = slide.Keys.Count > 0 ? slide.Evaluate(time) : 0;
            if (shake > 0)
                half += shake * MathF.Sin(time * shakeSpeed * MathF.Tau);
            // Slide and shake count in semitones: -12 gives a factor of 0.5, so 440 becomes 220.
            phase += pitch * MathF.Pow(2, half / 12) / Track.Rate;
            track.Add(start + i, Oscillator.At(wave, phase, time) * envelope.At(time, length) * volume, 0, loops);
        }
    }

    private static void Noise(Track track, XElement noise, bool loops)
    {
        float at = noise.Number("at", 0), length = noise.Number("length", track.Left.Length / (float)Track.Rate - at);
        float volume = noise.Number("volume", 1), swell = noise.Number("swell", 0), swellSpeed = noise.Number("swellSpeed", 0.2f);
        var low = Curve(noise, "low", 60);
        var high = Curve(noise, "high", 8000);
        var envelope = Shape(noise);
        // The loops of a land begin together. If they had the same noise, they would add up to one that is too loud.
        int own = loops ? noise.Parent!.Text("name")!.Sum(static letter => letter) : 0;
        // The fixed seed makes a recipe give the same noise each time it is built.
        var random = new Random(12345 + own + (int)(at * 1000));
        float smooth1 = 0, smooth2 = 0, floor = 0;
        int start = (int)(at * Track.Rate), frames = (int)((length + envelope.Release) * Track.Rate);
        // A looping noise fills the whole track at a steady level, so its length and envelope have
        // no effect.
        if (loops)
            frames = track.Left.Length;
        for (int i = 0; i < frames; i++)
        {
            float time = (float)i / Track.Rate;
            float top = Share(high.Evaluate(time)), bottom = Share(low.Evaluate(time));
            // Two low-pass steps in a row take away what lies above the high frequency. A third
            // follows the part below the low one, which is subtracted when the sample is added.
            smooth1 += ((float)random.NextDouble() * 2 - 1 - smooth1) * top;
            smooth2 += (smooth1 - smooth2) * top;
            floor += (smooth2 - floor) * bottom;
            float level = loops ? 1 : envelope.At(time, length);
            // With a swell of 0.4, the level starts at 0.6, reaches 1 after half a period and
            // falls back.
            if (swell > 0)
                level *= 1 - swell * (0.5f + 0.5f * MathF.Cos(time * swellSpeed * MathF.Tau));
            track.Add(start + i, (smooth2 - floor) * level * volume, 0, loops);
        }
        // Works on the whole track, so parts that were mixed in before this noise are blended as
        // well.
        if (loops)
            BlendEnds(track);

        // The part of the distance to its input that a filter covers per sample: about 0.68 for
        // 8000, and 0.0085 for 60.
        static float Share(float frequency) => 1 - MathF.Exp(-MathF.Tau * frequency / Track.Rate);
    }

    /// <summary>Blends the end of a looping noise into its beginning, so that the loop does not click.</summary>
    private static void BlendEnds(Track track)
    {
        // A quarter of a second, or a quarter of the track if that is shorter. So the samples read
        // at the beginning are never those written at the end.
        int blend = Math.Min(Track.Rate / 4, track.Left.Length / 4);
        foreach (var side in (float[][])[track.Left, track.Right])
        {
            for (int i = 0; i < blend; i++)
            {
                float share = (float)i / blend;
                int end = side.Length - blend + i;
                // The beginning is mixed in backwards, so that the last sample leans on the first
                // one, where the loop goes on. The square roots keep the loudness of unrelated
                // noises even: halfway, both weigh about 0.71.
                side[end] = side[end] * MathF.Sqrt(1 - share) + side[blend - 1 - i] * MathF.Sqrt(share) * 0.9f;
            }
        }
    }

    private static SoundClip Music(XElement recipe, string name)
    {
        // Seconds per beat: a tempo of 100 gives 0.6, so the default 16 beats last 9.6 seconds.
        float beat = 60 / recipe.Number("tempo", 100);
        var track = new Track(recipe.Number("beats", 16) * beat);
        foreach (var line in recipe.Elements("Line"))
        {
            string wave = line.Text("wave") ?? "pluck";
            float volume = line.Number("volume", 0.5f), pan = line.Number("pan", 0), swing = line.Number("swing", 0);
            var envelope = Shape(line);
            // Counted in beats, not in seconds as for a Tone. It is not reset between repeats, so
            // each one follows the last. Notes beyond the end of the track wrap and sound over its
            // beginning.
            float at = line.Number("at", 0);
            int repeat = (int)line.Number("repeat", 1);
            var notes = (line.Text("notes") ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            for (; repeat > 0; repeat--)
            {
                foreach (string note in notes)
                {
                    int colon = note.LastIndexOf(':');
                    // A colon below 1 means that there is none, as in "C4", or that nothing stands
                    // before it, as in ":1".
                    if (colon < 1 || !float.TryParse(note.AsSpan(colon + 1), NumberStyles.Float, CultureInfo.InvariantCulture, out float beats))
                        throw new FormatException($"\"{note}\" is no note with a length: write C4:1, C4+E4:2 or -:1 for silence");
                    if (note[0] != '-')
                    {
                        // Delays notes near the half beat: a swing of 0.2 at tempo 100 makes them
                        // 0.12 seconds late. The range allows for rounding in the summed lengths.
                        // As at itself does not change, later notes stay in time.
                        float late = at % 1 is > 0.4f and < 0.6f ? swing * beat : 0;
                        string[] chord = note[..colon].Split('+');
                        // The notes of a chord start 12 milliseconds apart, as if strummed:
                        // C4+E4+G4 at 0, 0.012 and 0.024 seconds.
                        for (int i = 0; i < chord.Length; i++)
                            Note(track, wave, Pitch.Parse(chord[i]), at * beat + late + i * 0.012f, beats * beat, volume, pan, envelope);
                    }
                    at += beats;
                }
            }
        }
        track.Reverb(recipe.Number("room", 0.3f), wraps: true);
        track.Normalize(recipe.Number("peak", 0.7f));
        return new SoundClip(name, track.ToSamples(stereo: true), 2, Track.Rate);
    }

    private static void Note(Track track, string wave, float pitch, float at, float length, float volume, float pan, Envelope envelope)
    {
        // The release comes on top of the length: 0.3 and 0.05 seconds make about 15435 samples.
        int start = (int)(at * Track.Rate), frames = (int)((length + envelope.Release) * Track.Rate);
        for (int i = 0; i < frames; i++)
        {
            float time = (float)i / Track.Rate;
            track.Add(start + i, Oscillator.At(wave, pitch * (double)time, time) * envelope.At(time, length) * volume, pan, wraps: true);
        }
    }

    private static Envelope Shape(XElement part) =>
        new(part.Number("attack", 0.004f), part.Number("decay", 0.3f), part.Number("sustain", 0), part.Number("release", 0.05f));

    /// <summary>Reads a curve. Null if the attribute is missing.</summary>
    internal static Curve? CurveOf(XElement from, string name) => from.Text(name) is null ? null : Curve(from, name);

    /// <summary>Reads "time:value time:value" as a curve with straight lines between the values, or one number as a constant.</summary>
    private static Curve Curve(XElement from, string name, float? otherwise = null)
    {
        var curve = new Curve();
        if (from.Text(name) is not { } text)
        {
            // Without a default, the curve stays empty. Tone checks for that before it evaluates
            // its slide.
            if (otherwise is { } steady)
                curve.Keys.Add(new CurveKey(0, steady));
            return curve;
        }
        foreach (string key in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            int colon = key.IndexOf(':');
            // Without a colon, the index is -1, so the whole text is the value and the time is 0:
            // "300" means 0:300.
            curve.Keys.Add(new CurveKey(colon < 0 ? 0 : Parse(key[..colon]), Parse(key[(colon + 1)..])));
        }
        for (int i = 0; i + 1 < curve.Keys.Count; i++)
        {
            var (a, b) = (curve.Keys[i], curve.Keys[i + 1]);
            // Equal slopes at both ends make the line straight: "0:0 0.1:-12" gives -120. Keys are
            // joined in the order written, without sorting.
            float slope = (b.Value - a.Value) / (b.Time - a.Time);
            curve.Keys[i] = a with { Out = slope };
            curve.Keys[i + 1] = b with { In = slope };
        }
        return curve;

        static float Parse(string number) => float.Parse(number, NumberStyles.Float, CultureInfo.InvariantCulture);
    }
}
