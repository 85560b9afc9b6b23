using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>A mix of weighted clips, relative to the rest pose. Add clips after <see cref="Clear"/>, then call <see cref="Finish"/>.</summary>
internal sealed class SkeletonPose
{
    private const float NoWeight = 1e-4f, FullWeight = 1 - NoWeight;

    // Joints without any weight have their rest pose here.
    internal readonly Vector3[] Moves;
    internal readonly Quaternion[] Turns;
    internal readonly Vector3[] Scales;

    /// <summary>For each joint, the total weight of the clips that move it, from 0 to 1.</summary>
    internal readonly float[] Weights;

    private readonly Skeleton _skeleton;
    private readonly bool[] _isTouched;
    private readonly int[] _touched;
    private int _touchedCount;

    internal SkeletonPose(Skeleton skeleton)
    {
        int count = skeleton.Joints.Length;
        _skeleton = skeleton;
        Moves = new Vector3[count];
        Turns = new Quaternion[count];
        Scales = new Vector3[count];
        Weights = new float[count];
        _isTouched = new bool[count];
        _touched = new int[count];
        Array.Fill(Turns, Quaternion.Identity);
        Array.Fill(Scales, Vector3.One);
    }

    /// <summary>Joints that any clip has ever moved. They are set in each frame, so they go back to rest when no clip moves them.</summary>
    internal ReadOnlySpan<int> Touched => _touched.AsSpan(0, _touchedCount);

    internal void Touch(AnimationClip clip)
    {
        foreach (int joint in _skeleton.Bind(clip))
        {
            if (joint >= 0)
                Touch(joint);
        }
    }

    internal void Touch(int joint)
    {
        if (_isTouched[joint])
            return;
        _isTouched[joint] = true;
        _touched[_touchedCount++] = joint;
    }

    /// <summary>Puts all joints into their rest pose.</summary>
    internal void Clear()
    {
        foreach (int i in Touched)
            Rest(i);
    }

    private void Rest(int joint)
    {
        Moves[joint] = Vector3.Zero;
        Turns[joint] = Quaternion.Identity;
        Scales[joint] = Vector3.One;
        Weights[joint] = 0;
    }

    /// <summary>Adds the pose of a clip at a fraction of its length.</summary>
    internal void Add(AnimationClip clip, float share, float weight)
    {
        if (weight <= 0)
            return;
        var binding = _skeleton.Bind(clip);
        for (int t = 0; t < binding.Length; t++)
        {
            int joint = binding[t];
            if (joint < 0)
                continue;
            var track = clip.Tracks[t];
            var (move, turn, scale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
            if (track.Moves.Length > 0)
            {
                track.Frames(track.Moves.Length, share, clip.Loops, out int from, out int to, out float between);
                move = Vector3.Lerp(track.Moves[from], track.Moves[to], between);
            }
            if (track.Turns.Length > 0)
            {
                track.Frames(track.Turns.Length, share, clip.Loops, out int from, out int to, out float between);
                turn = Quaternion.Lerp(track.Turns[from], track.Turns[to], between);
            }
            if (track.Scales.Length > 0)
            {
                track.Frames(track.Scales.Length, share, clip.Loops, out int from, out int to, out float between);
                scale = Vector3.Lerp(track.Scales[from], track.Scales[to], between);
            }
            Add(joint, move, turn, scale, weight);
        }
    }

    /// <summary>Adds another pose with a weight.</summary>
    internal void Add(SkeletonPose other, float weight)
    {
        if (weight <= 0)
            return;
        foreach (int i in other.Touched)
        {
            if (other.Weights[i] * weight is > 0 and var share)
                Add(i, other.Moves[i], other.Turns[i], other.Scales[i], share);
        }
    }

    // Inlined, because passing the values takes longer than adding them.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Add(int joint, Vector3 move, Quaternion turn, Vector3 scale, float weight)
    {
        if (Weights[joint] == 0)
        {
            Touch(joint);
            Moves[joint] = move * weight;
            Turns[joint] = turn * weight;
            Scales[joint] = scale * weight;
        }
        else
        {
            Moves[joint] += move * weight;
            // A rotation and its negative are the same. The sign is chosen so that the two add up instead of cancelling out.
            Turns[joint] += (Quaternion.Dot(Turns[joint], turn) < 0 ? -turn : turn) * weight;
            Scales[joint] += scale * weight;
        }
        Weights[joint] += weight;
    }

    /// <summary>Divides the sums by their weights.</summary>
    internal void Finish()
    {
        foreach (int i in Touched)
        {
            float weight = Weights[i];
            if (weight <= 1e-5f)
            {
                Rest(i);
                continue;
            }
            Moves[i] /= weight;
            Scales[i] /= weight;
            Turns[i] = Quaternion.Normalize(Turns[i]);
            Weights[i] = MathF.Min(1, weight);
        }
    }

    /// <summary>Puts a layer's pose on top of this one. The layer must be finished.</summary>
    internal void Lay(SkeletonPose layer, float weight, float[]? mask, bool additive)
    {
        foreach (int i in layer.Touched)
        {
            Touch(i);
            float share = layer.Weights[i] * weight * (mask is null ? 1 : mask[i]);
            if (share <= NoWeight)
                continue;
            if (additive)
            {
                Moves[i] += layer.Moves[i] * share;
                var turn = share >= FullWeight ? layer.Turns[i] : Quaternion.Slerp(Quaternion.Identity, layer.Turns[i], share);
                Turns[i] = Quaternion.Normalize(Turns[i] * turn);
                Scales[i] *= Vector3.Lerp(Vector3.One, layer.Scales[i], share);
            }
            else if (share >= FullWeight)
            {
                Moves[i] = layer.Moves[i];
                Turns[i] = layer.Turns[i];
                Scales[i] = layer.Scales[i];
            }
            else
            {
                Moves[i] = Vector3.Lerp(Moves[i], layer.Moves[i], share);
                Turns[i] = Quaternion.Slerp(Turns[i], layer.Turns[i], share);
                Scales[i] = Vector3.Lerp(Scales[i], layer.Scales[i], share);
            }
        }
    }

    internal void CopyFrom(SkeletonPose other)
    {
        Clear();
        foreach (int i in other.Touched)
        {
            Touch(i);
            Moves[i] = other.Moves[i];
            Turns[i] = other.Turns[i];
            Scales[i] = other.Scales[i];
            Weights[i] = other.Weights[i];
        }
    }
}
