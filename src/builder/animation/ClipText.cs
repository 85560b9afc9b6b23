using System.Globalization;
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Reads animation clips from text. Values are relative to the joint at rest. Keys without a time are spread evenly. A loop
/// returns from its last key to the first one by itself.
/// <code>
/// clip walk 0.8 loop
///   body    move  0 0 0 | 0 0.03 0 | 0 0 0 | 0 0.03 0
///   leg_fl  turn  -25 0 0 | 0 0 0 | 25 0 0 | 10 0 0
///   mirror  leg_fl leg_fr 0.5
///   event   0.25 Step left
/// </code>
/// A key can have a time, as a share of the clip's length: <c>0: 0 0 0 | 0.3: 10 0 0</c>. A word after "turn", "move" or "scale"
/// sets how values change between keys: smooth (the default), linear or step. "||" instead of "|" is a jump: a cut between two shots
/// of a camera, whose own joint is called "@root".
/// Feet can stay in place on the ground while the body moves. The legs above them are then bent to reach them, which needs the
/// joints of the model:
/// <code>
/// joints joints.model
/// clip trot 0.3 loop
///   hips  move 0 0 0 | 0 0.03 0
///   step  hand_l length 1 ground 0.4 at 0.5 lift 0.08
///   feet  foot_l foot_r
/// </code>
/// The keys of such a foot are its position and rotation relative to the ground.
/// The line "use ../fox/moves.clips" takes over the clips of another file, computed for the joints of this file. A clip that
/// follows replaces one of the same name. "clip sit" without a length only changes single joints of the clip that exists.
/// </summary>
internal sealed class ClipText
{
    private enum Ease { Smooth, Linear, Step }

    private readonly Func<string, IReadOnlyList<ModelJoint>>? _openJoints;
    private readonly Func<string, string>? _openText;
    private readonly List<AnimationClip> _clips = [];
    private readonly List<string> _feet = [];
    private FootWork? _footWork;

    private ClipText(Func<string, IReadOnlyList<ModelJoint>>? openJoints, Func<string, string>? openText) =>
        (_openJoints, _openText) = (openJoints, openText);

    /// <param name="openJoints">Reads the joints of a model beside the file.</param>
    /// <param name="openText">Reads another file of clips.</param>
    internal static List<AnimationClip> Read(string text, Action<int, string> report, Func<string, IReadOnlyList<ModelJoint>>? openJoints = null,
        Func<string, string>? openText = null)
    {
        var reader = new ClipText(openJoints, openText);
        reader.ReadLines(text, report);
        return reader._clips;
    }

    private void ReadLines(string text, Action<int, string> report)
    {
        string[] lines = text.Split('\n');
        for (int i = 0; i <= lines.Length; i++)
        {
            try
            {
                if (i == lines.Length)
                    EndClip();
                else if (lines[i].Split('#')[0].Trim() is { Length: > 0 } line)
                    ReadLine(line);
            }
            catch (FormatException exception)
            {
                report(Math.Min(i + 1, lines.Length), exception.Message);
            }
        }
    }

    /// <summary>Bends the legs of the current clip. This comes last, when all movements of the body are known.</summary>
    private void EndClip()
    {
        string[] feet = [.. _feet];
        _feet.Clear();
        foreach (string foot in feet)
            _footWork!.Solve(_clips[^1], foot);
    }

    private void ReadLine(string line)
    {
        string[] words = line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (words[0] == "joints")
        {
            if (words.Length != 2 || _openJoints is null)
                throw new FormatException("write: joints MODEL, a file beside this one");
            // When another file uses these clips, its own joints are set already and stay.
            _footWork ??= new FootWork(_openJoints(words[1]));
            return;
        }
        if (words[0] == "use")
        {
            if (words.Length != 2 || _openText is null)
                throw new FormatException("write: use CLIPS, another file of clips");
            ReadLines(_openText(words[1]), (line, message) => throw new FormatException($"{words[1]}, line {line}: {message}"));
            return;
        }
        if (words[0] == "clip")
        {
            EndClip();
            if (words.Length == 2 && _clips.FindIndex(clip => clip.Name == words[1]) is >= 0 and var known)
            {
                (_clips[known], _clips[^1]) = (_clips[^1], _clips[known]);
                return;
            }
            if (words.Length is < 3 or > 4 || words.Length == 4 && words[3] != "loop")
                throw new FormatException("write: clip NAME SECONDS [loop]");
            _clips.RemoveAll(clip => clip.Name == words[1]);
            _clips.Add(new AnimationClip { Name = words[1], Length = Number(words[2]), Loops = words.Length == 4 });
            return;
        }
        if (_clips.Count == 0)
            throw new FormatException("begin with: clip NAME SECONDS [loop]");
        var clip = _clips[^1];
        if (words[0] == "event")
        {
            if (words.Length is < 3 or > 4)
                throw new FormatException("write: event SHARE METHOD [value]");
            clip.Events.Add(new ClipEvent
            {
                Time = Number(words[1]) * clip.Length,
                Method = words[2],
                Value = words.Length == 4 ? words[3] : default(CallValue)
            });
        }
        else if (words[0] is "step" or "feet")
        {
            if (_footWork is null)
                throw new FormatException("say whose feet these are, above the first clip: joints MODEL");
            if (words[0] == "step")
                ReadStep(clip, words);
            _feet.AddRange(words[0] == "step" ? words[1..2] : words[1..]);
        }
        else if (words[0] == "mirror")
        {
            if (words.Length is < 3 or > 4)
                throw new FormatException("write: mirror JOINT OTHER [shift]");
            if (_feet.Contains(words[1]))
                _feet.Add(words[2]);
            Mirror(clip, words[1], words[2], words.Length == 4 ? Number(words[3]) : 0);
        }
        else
        {
            ReadKeys(clip, words[0], line[words[0].Length..].Trim());
        }
    }

    private static void ReadStep(AnimationClip clip, string[] words)
    {
        if (words.Length < 4 || words.Length % 2 != 0)
            throw new FormatException("write: step FOOT length 1 [ground 0.5] [at 0] [lift 0.06] [reach 0] [roll 35]");
        float length = 0, ground = 0.5f, at = 0, lift = 0.06f, reach = 0, roll = 35;
        for (int i = 2; i < words.Length; i += 2)
        {
            float value = Number(words[i + 1]);
            switch (words[i])
            {
                case "length": length = value; break;
                case "ground": ground = Math.Clamp(value, 0.05f, 0.95f); break;
                case "at": at = value; break;
                case "lift": lift = value; break;
                case "reach": reach = value; break;
                case "roll": roll = value; break;
                default: throw new FormatException($"a step has no \"{words[i]}\": there are length, ground, at, lift, reach and roll");
            }
        }
        FootWork.Step(TrackOf(clip, words[1]), length, ground, at, lift, reach, roll);
    }

    private static void ReadKeys(AnimationClip clip, string joint, string rest)
    {
        string action = rest.Split(' ')[0];
        if (action is not ("turn" or "move" or "scale"))
            throw new FormatException($"\"{action}\" is unknown: a joint can turn, move or scale");
        rest = rest[action.Length..].TrimStart();
        var ease = Ease.Smooth;
        foreach (var kind in Enum.GetValues<Ease>())
        {
            string word = kind.ToString().ToLowerInvariant();
            if (!rest.StartsWith(word + " ", StringComparison.Ordinal))
                continue;
            ease = kind;
            rest = rest[word.Length..];
        }
        string[] shots = rest.Split("||");
        var baked = Bake(clip, Keys(clip, action, shots[0]), ease);
        var track = TrackOf(clip, joint);
        foreach (string shot in shots.Skip(1))
        {
            var keys = Keys(clip, action, shot);
            int from = Math.Clamp((int)MathF.Round(keys[0].Time * (baked.Length - 1)), 1, baked.Length - 1);
            Bake(clip, keys, ease).AsSpan(from).CopyTo(baked.AsSpan(from));
            track.Cuts = [.. track.Cuts.Append(from).Distinct()];
        }
        if (action == "turn")
            track.Turns = [.. baked.Select(Rotations.FromAngles)];
        else if (action == "move")
            track.Moves = baked;
        else
            track.Scales = baked;
    }

    private static List<(float Time, Vector3 Value)> Keys(AnimationClip clip, string action, string text)
    {
        string[] parts = text.Split('|');
        var keys = new List<(float Time, Vector3 Value)>();
        for (int i = 0; i < parts.Length; i++)
        {
            string part = parts[i].Trim();
            int colon = part.IndexOf(':');
            // In a loop a time above 1 means the same moment of the next round.
            float time = colon >= 0 ? Number(part[..colon]) is > 1 and var later && clip.Loops ? later - 1 : Number(part[..colon])
                : clip.Loops ? (float)i / parts.Length
                : parts.Length == 1 ? 0 : (float)i / (parts.Length - 1);
            float[] values = [.. part[(colon + 1)..].Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Number)];
            if (values.Length is not (1 or 3) || values.Length == 1 && action != "scale")
                throw new FormatException($"\"{part}\" should have three values");
            keys.Add((time, values.Length == 1 ? new Vector3(values[0]) : new Vector3(values[0], values[1], values[2])));
        }
        keys.Sort((a, b) => a.Time.CompareTo(b.Time));
        return keys;
    }

    private static JointTrack TrackOf(AnimationClip clip, string joint)
    {
        var track = clip.Tracks.Find(t => t.Joint == joint);
        if (track is null)
            clip.Tracks.Add(track = new JointTrack { Joint = joint });
        return track;
    }

    private static Vector3[] Bake(AnimationClip clip, List<(float Time, Vector3 Value)> keys, Ease ease)
    {
        var frames = new Vector3[Math.Max(2, (int)MathF.Round(clip.Length * AnimationClip.Rate) + 1)];
        for (int i = 0; i < frames.Length; i++)
            frames[i] = At((float)i / (frames.Length - 1));
        return frames;

        Vector3 At(float time)
        {
            int after = keys.FindIndex(key => key.Time > time);
            int before = after < 0 ? keys.Count - 1 : after - 1;
            if (keys.Count == 1 || !clip.Loops && (after < 0 || before < 0))
                return keys[Math.Clamp(after < 0 ? keys.Count - 1 : after, 0, keys.Count - 1)].Value;
            var a = Key(before);
            var b = Key(before + 1);
            float share = b.Time > a.Time ? (time - a.Time) / (b.Time - a.Time) : 0;
            if (ease == Ease.Step)
                return a.Value;
            if (ease == Ease.Linear)
                return Vector3.Lerp(a.Value, b.Value, share);
            var slopeA = Slope(Key(before - 1), a, b) * (b.Time - a.Time);
            var slopeB = Slope(a, b, Key(before + 2)) * (b.Time - a.Time);
            float s2 = share * share, s3 = s2 * share;
            return a.Value * (2 * s3 - 3 * s2 + 1) + slopeA * (s3 - 2 * s2 + share) + b.Value * (3 * s2 - 2 * s3) + slopeB * (s3 - s2);
        }

        // A key by its index. Beyond the ends a loop continues with its next round, and other clips repeat their last key.
        (float Time, Vector3 Value) Key(int index)
        {
            if (!clip.Loops)
                return keys[Math.Clamp(index, 0, keys.Count - 1)];
            int round = (int)MathF.Floor((float)index / keys.Count);
            var key = keys[index - round * keys.Count];
            return (key.Time + round, key.Value);
        }

        // The slope of the curve at a key. It is 0 at peaks and valleys, so that values never go beyond their keys.
        static Vector3 Slope((float Time, Vector3 Value) before, (float Time, Vector3 Value) at, (float Time, Vector3 Value) after)
        {
            if (after.Time <= at.Time || at.Time <= before.Time)
                return Vector3.Zero;
            var left = (at.Value - before.Value) / (at.Time - before.Time);
            var right = (after.Value - at.Value) / (after.Time - at.Time);
            return new Vector3(Level(left.X, right.X), Level(left.Y, right.Y), Level(left.Z, right.Z));
        }

        static float Level(float left, float right) => left * right <= 0 ? 0 : 2 * left * right / (left + right);
    }

    /// <summary>Copies the movement of a joint to its counterpart on the other side of the body.</summary>
    /// <param name="shift">How much later the other side moves, as a share of the clip's length.</param>
    private static void Mirror(AnimationClip clip, string joint, string other, float shift)
    {
        var from = clip.Tracks.Find(track => track.Joint == joint) ?? throw new FormatException($"\"{joint}\" has no keys to mirror yet");
        var to = TrackOf(clip, other);
        to.Moves = Shifted(from.Moves, v => v with { X = -v.X });
        to.Turns = Shifted(from.Turns, q => new Quaternion(q.X, -q.Y, -q.Z, q.W));
        to.Scales = Shifted(from.Scales, v => v);

        T[] Shifted<T>(T[] frames, Func<T, T> flip)
        {
            if (frames.Length == 0)
                return [];
            int period = frames.Length - 1, by = (int)MathF.Round(shift * period);
            return [.. Enumerable.Range(0, frames.Length).Select(i => flip(frames[((i + by) % period + period) % period]))];
        }
    }

    private static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value
            : throw new FormatException($"\"{text}\" is no number");
}
