using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Bends legs so that feet stay where a clip puts them, however the body above them moves. The keys of such a foot are its
/// distance from its place at rest, and its rotation relative to the ground.
/// </summary>
internal sealed class FootWork(IReadOnlyList<ModelJoint> joints)
{
    /// <summary>The number of frames that are computed for each leg. Enough for the quickest step.</summary>
    private const int Frames = 49;

    private readonly Vector3[] _places = new Vector3[joints.Count];
    private readonly Quaternion[] _turns = new Quaternion[joints.Count];
    private readonly Vector3[] _scales = new Vector3[joints.Count];

    /// <summary>
    /// Makes the keys of a walking foot. It is set down in front, stays on the ground while the body moves on, rolls over the toes
    /// and swings forward again.
    /// </summary>
    /// <param name="length">The distance that the creature walks in one round of the clip.</param>
    /// <param name="ground">The part of the round during which the foot is on the ground, from 0 to 1.</param>
    /// <param name="at">When the foot is set down, as a share of the round.</param>
    /// <param name="lift">How high the foot swings above the ground.</param>
    /// <param name="reach">Moves the whole step forward, or backward if negative.</param>
    /// <param name="roll">Angle of the foot, in degrees, when the toes leave the ground.</param>
    internal static void Step(JointTrack foot, float length, float ground, float at, float lift, float reach, float roll)
    {
        foot.Moves = new Vector3[Frames];
        foot.Turns = new Quaternion[Frames];
        float travel = length * ground;
        for (int i = 0; i < Frames; i++)
        {
            float share = (float)i / (Frames - 1) - at;
            share -= MathF.Floor(share);
            float ahead, up, pitch;
            if (share < ground)
            {
                float stood = share / ground;
                ahead = travel * (0.5f - stood);
                up = 0;
                pitch = roll * MathF.Pow(Maths.Clamp01((stood - 0.6f) / 0.4f), 2);
            }
            else
            {
                // The foot still moves backward when it leaves the ground, and again when it touches it. So the movement has no jerk.
                float swung = (share - ground) / (1 - ground), slope = -length * (1 - ground) * 0.35f;
                float s2 = swung * swung, s3 = s2 * swung;
                ahead = travel * (-0.5f + 3 * s2 - 2 * s3) + slope * (s3 - 2 * s2 + swung + s3 - s2);
                up = lift * MathF.Pow(4 * swung * (1 - swung), 1.2f);
                pitch = swung < 0.75f ? Maths.SmoothStep(roll, -roll * 0.3f, swung / 0.75f) : Maths.SmoothStep(-roll * 0.3f, 0, (swung - 0.75f) * 4);
            }
            foot.Moves[i] = new Vector3(0, up, ahead + reach);
            foot.Turns[i] = Rotations.FromAngles(pitch, 0, 0);
        }
    }

    /// <summary>Rotates the two joints above a foot so that the foot reaches the places that its keys say.</summary>
    internal void Solve(AnimationClip clip, string footName)
    {
        int foot = Find(footName);
        int lower = joints[foot].Parent, upper = lower < 0 ? -1 : joints[lower].Parent;
        if (upper < 0)
            throw new FormatException($"\"{footName}\" has no two joints above it to bend");
        var keys = Track(clip, foot);
        var (moves, turns) = (keys.Moves, keys.Turns);
        keys.Moves = [];
        var upperTrack = Track(clip, upper);
        var lowerTrack = Track(clip, lower);
        var solved = (Upper: new Quaternion[Frames], Lower: new Quaternion[Frames], Foot: new Quaternion[Frames]);
        for (int i = 0; i < Frames; i++)
        {
            float share = (float)i / (Frames - 1);
            Pose(clip, share, upper);
            var turn = At(turns, share, clip.Loops, Quaternion.Identity, Quaternion.Lerp);
            var target = joints[foot].At + At(moves, share, clip.Loops, Vector3.Zero, Vector3.Lerp) + RollOver(foot, turn);
            var body = Parent(upper);
            var (thigh, shin) = Bend(_places[upper], target, joints[lower].At - joints[upper].At, joints[foot].At - joints[lower].At, body);
            solved.Upper[i] = Quaternion.Inverse(body) * thigh;
            solved.Lower[i] = Quaternion.Inverse(thigh) * shin;
            solved.Foot[i] = Quaternion.Inverse(shin) * turn;
        }
        (upperTrack.Turns, lowerTrack.Turns, keys.Turns) = solved;
    }

    /// <summary>How far the ankle moves up and forward when the foot turns around its toes.</summary>
    private Vector3 RollOver(int foot, Quaternion turn)
    {
        var toes = new Vector3(0, -joints[foot].At.Y, 0.06f);
        return toes - Vector3.Transform(toes, turn);
    }

    /// <returns>The rotations of the upper and the lower bone in the world.</returns>
    private static (Quaternion Upper, Quaternion Lower) Bend(Vector3 hip, Vector3 target, Vector3 upperBone, Vector3 lowerBone, Quaternion body)
    {
        float a = upperBone.Length(), b = lowerBone.Length();
        var way = target - hip;
        float reach = Math.Clamp(way.Length(), MathF.Abs(a - b) + 0.001f, (a + b) * 0.9995f);
        way = way.Normalized();
        // The knee is slightly bent at rest. It bends further to the same side.
        var whole = upperBone + lowerBone;
        var lean = upperBone - whole * (Vector3.Dot(upperBone, whole) / whole.LengthSquared());
        if (lean.LengthSquared() < 1e-8f)
            lean = Vector3.UnitZ;
        var side = Maths.OnPlane(Vector3.Transform(lean, body), way).Normalized();
        float along = (a * a - b * b + reach * reach) / (2 * reach);
        var knee = way * along + side * MathF.Sqrt(MathF.Max(0, a * a - along * along));
        var upper = Rotations.Between(Vector3.Transform(upperBone, body), knee) * body;
        var lower = Rotations.Between(Vector3.Transform(lowerBone, upper), way * reach - knee) * upper;
        return (upper, lower);
    }

    private Quaternion Parent(int joint) => joints[joint].Parent < 0 ? Quaternion.Identity : _turns[joints[joint].Parent];

    /// <summary>Computes position, rotation and scale of a joint and of all joints above it.</summary>
    private void Pose(AnimationClip clip, float share, int joint)
    {
        var (_, parent, at) = joints[joint];
        if (parent >= 0)
            Pose(clip, share, parent);
        var track = clip.Tracks.Find(it => it.Joint == joints[joint].Name);
        var move = track is null ? Vector3.Zero : At(track.Moves, share, clip.Loops, Vector3.Zero, Vector3.Lerp);
        var turn = track is null ? Quaternion.Identity : At(track.Turns, share, clip.Loops, Quaternion.Identity, Quaternion.Lerp);
        var scale = track is null ? Vector3.One : At(track.Scales, share, clip.Loops, Vector3.One, Vector3.Lerp);
        if (parent < 0)
        {
            (_places[joint], _turns[joint], _scales[joint]) = (at + move, turn, scale);
            return;
        }
        _places[joint] = _places[parent] + Vector3.Transform((at - joints[parent].At + move) * _scales[parent], _turns[parent]);
        _turns[joint] = _turns[parent] * turn;
        _scales[joint] = _scales[parent] * scale;
    }

    private static T At<T>(T[] frames, float share, bool loops, T otherwise, Func<T, T, float, T> blend)
    {
        if (frames.Length == 0)
            return otherwise;
        AnimationClip.Frames(frames.Length, share, loops, out int from, out int to, out float between);
        return blend(frames[from], frames[to], between);
    }

    private int Find(string name)
    {
        for (int i = 0; i < joints.Count; i++)
        {
            if (joints[i].Name == name)
                return i;
        }
        throw new FormatException($"there is no joint \"{name}\" in the model that the clips are for");
    }

    private JointTrack Track(AnimationClip clip, int joint)
    {
        var track = clip.Tracks.Find(it => it.Joint == joints[joint].Name);
        if (track is null)
            clip.Tracks.Add(track = new JointTrack { Joint = joints[joint].Name });
        return track;
    }
}
