using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A mix of weighted clips, relative to the rest pose. Add clips after <see cref="Clear"/>, then call <see cref="Finish"/>.</summary>
internal sealed class SkeletonPose
{
    internal readonly Vector3[] Moves;
    internal readonly Quaternion[] Turns;
    internal readonly Vector3[] Scales;

    /// <summary>For each joint, the total weight of the clips that move it, from 0 to 1.</summary>
    internal readonly float[] Weights;

    /// <summary>Joints that any clip has ever moved. They are set in each frame, so they go back to rest when no clip moves them.</summary>
    internal readonly bool[] Touched;

    private readonly Skeleton _skeleton;

    internal SkeletonPose(Skeleton skeleton)
    {
        int count = skeleton.Joints.Length;
        _skeleton = skeleton;
        Moves = new Vector3[count];
        Turns = new Quaternion[count];
        Scales = new Vector3[count];
        Weights = new float[count];
        Touched = new bool[count];
    }

    internal void Touch(AnimationClip clip)
    {
        foreach (int joint in _skeleton.Bind(clip))
        {
            if (joint >= 0)
                Touched[joint] = true;
        }
    }

    internal void Clear()
    {
        Array.Clear(Moves);
        Array.Clear(Turns);
        Array.Clear(Scales);
        Array.Clear(Weights);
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
            Weights[joint] += weight;
            Touched[joint] = true;
            if (track.Moves.Length > 0)
            {
                track.Frames(track.Moves.Length, share, clip.Loops, out int from, out int to, out float between);
                Moves[joint] += Vector3.Lerp(track.Moves[from], track.Moves[to], between) * weight;
            }
            if (track.Turns.Length > 0)
            {
                track.Frames(track.Turns.Length, share, clip.Loops, out int from, out int to, out float between);
                Turns[joint] = AddWeighted(Turns[joint], Quaternion.Lerp(track.Turns[from], track.Turns[to], between), weight);
            }
            else
            {
                Turns[joint] = AddWeighted(Turns[joint], Quaternion.Identity, weight);
            }
            if (track.Scales.Length > 0)
            {
                track.Frames(track.Scales.Length, share, clip.Loops, out int from, out int to, out float between);
                Scales[joint] += Vector3.Lerp(track.Scales[from], track.Scales[to], between) * weight;
            }
            else
            {
                Scales[joint] += new Vector3(weight);
            }
        }
    }

    /// <summary>Adds another pose with a weight.</summary>
    internal void Add(SkeletonPose other, float weight)
    {
        if (weight <= 0)
            return;
        for (int i = 0; i < Weights.Length; i++)
        {
            float share = other.Weights[i] * weight;
            if (share <= 0)
                continue;
            Weights[i] += share;
            Touched[i] = true;
            Moves[i] += other.Moves[i] * share;
            Turns[i] = AddWeighted(Turns[i], other.Turns[i], share);
            Scales[i] += other.Scales[i] * share;
        }
    }

    /// <summary>A rotation and its negative are the same. The sign is chosen so that the two add up instead of cancelling out.</summary>
    private static Quaternion AddWeighted(Quaternion sum, Quaternion add, float weight) =>
        sum + (Quaternion.Dot(sum, add) < 0 ? -add : add) * weight;

    /// <summary>Divides the sums by their weights. Joints without any weight get their rest pose.</summary>
    internal void Finish()
    {
        for (int i = 0; i < Weights.Length; i++)
        {
            float weight = Weights[i];
            if (weight <= 1e-5f)
            {
                Moves[i] = Vector3.Zero;
                Turns[i] = Quaternion.Identity;
                Scales[i] = Vector3.One;
                Weights[i] = 0;
                continue;
            }
            Moves[i] /= weight;
            Scales[i] /= weight;
            Turns[i] = Quaternion.Normalize(Turns[i]);
            Weights[i] = MathF.Min(1, weight);
        }
    }

    /// <summary>Puts a layer's pose on top of this one. Both must be finished.</summary>
    internal void Lay(SkeletonPose layer, float weight, float[]? mask, bool additive)
    {
        for (int i = 0; i < Weights.Length; i++)
        {
            float share = layer.Weights[i] * weight * (mask is null ? 1 : mask[i]);
            Touched[i] |= layer.Touched[i];
            if (share <= 1e-4f)
                continue;
            if (additive)
            {
                Moves[i] += layer.Moves[i] * share;
                Turns[i] = Quaternion.Normalize(Turns[i] * Quaternion.Slerp(Quaternion.Identity, layer.Turns[i], share));
                Scales[i] *= Vector3.Lerp(Vector3.One, layer.Scales[i], share);
            }
            else
            {
                Moves[i] = Vector3.Lerp(Moves[i], layer.Moves[i], share);
                Turns[i] = share >= 1 ? layer.Turns[i] : Quaternion.Slerp(Turns[i], layer.Turns[i], share);
                Scales[i] = Vector3.Lerp(Scales[i], layer.Scales[i], share);
            }
        }
    }

    internal void CopyFrom(SkeletonPose other)
    {
        other.Moves.CopyTo(Moves, 0);
        other.Turns.CopyTo(Turns, 0);
        other.Scales.CopyTo(Scales, 0);
        other.Weights.CopyTo(Weights, 0);
    }
}
