using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The joints below an animated object, and their rest poses. They are looked up once. Joints that are renamed, added or
/// moved later change nothing.
/// </summary>
internal sealed class Skeleton
{
    internal readonly Transform Root;
    internal readonly Transform[] Joints;
    internal readonly Vector3[] RestPositions;
    internal readonly Quaternion[] RestRotations;
    internal readonly Vector3[] RestScales;
    private readonly Dictionary<string, int> _byName = [];
    private readonly Dictionary<AnimationClip, int[]> _bindings = new(ReferenceEqualityComparer.Instance);

    /// <param name="withRoot">Whether clips can also move the object itself, as the joint <see cref="AnimationClip.RootTrack"/>.</param>
    internal Skeleton(SceneObject root, bool withRoot = false)
    {
        Root = root.Transform;
        var joints = new List<Transform>();
        if (withRoot)
        {
            _byName[AnimationClip.RootTrack] = 0;
            joints.Add(root.Transform);
        }
        Collect(root, "");
        Joints = [.. joints];
        RestPositions = [.. joints.Select(joint => joint.LocalPosition)];
        RestRotations = [.. joints.Select(joint => joint.LocalRotation)];
        RestScales = [.. joints.Select(joint => joint.LocalScale)];

        void Collect(SceneObject from, string path)
        {
            foreach (var child in from.Children)
            {
                string childPath = path + child.Name;
                _byName.TryAdd(child.Name, joints.Count);
                _byName.TryAdd(childPath, joints.Count);
                joints.Add(child.Transform);
                Collect(child, childPath + "/");
            }
        }
    }

    /// <summary>Index of a joint by its name or path. -1 if there is none.</summary>
    internal int Find(string name) => _byName.GetValueOrDefault(name, -1);

    /// <summary>For each track of a clip, the index of its joint, or -1.</summary>
    internal int[] Bind(AnimationClip clip)
    {
        if (!_bindings.TryGetValue(clip, out var binding))
            _bindings[clip] = binding = [.. clip.Tracks.Select(track => Find(track.Joint))];
        return binding;
    }

    /// <summary>A weight for each joint: 1 for the named joints and all joints below them. Null if no joints are named.</summary>
    internal float[]? Mask(List<string> names)
    {
        if (names.Count == 0)
            return null;
        var mask = new float[Joints.Length];
        foreach (string name in names)
        {
            int at = Find(name);
            if (at < 0)
                continue;
            for (int i = 0; i < Joints.Length; i++)
            {
                if (Joints[i].SceneObject.IsBelowOrSame(Joints[at].SceneObject))
                    mask[i] = 1;
            }
        }
        return mask;
    }

    internal void Apply(SkeletonPose pose)
    {
        foreach (int i in pose.Touched)
        {
            if (Joints[i].IsDead)
                continue;
            Joints[i].SetLocal(
                RestPositions[i] + pose.Moves[i],
                Quaternion.Normalize(RestRotations[i] * pose.Turns[i]),
                RestScales[i] * pose.Scales[i]);
        }
    }

    /// <summary>Puts all joints into their rest pose.</summary>
    internal void Rest()
    {
        for (int i = 0; i < Joints.Length; i++)
        {
            if (!Joints[i].IsDead)
                Joints[i].SetLocal(RestPositions[i], RestRotations[i], RestScales[i]);
        }
    }
}
