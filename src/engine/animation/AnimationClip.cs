using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What one joint does in a clip. All values are relative to the joint's pose at rest, so a clip fits every body.</summary>
[Authored]
public sealed class JointTrack
{
    /// <summary>The joint's name, or a path below the animated object.</summary>
    public string Joint = "";

    /// <summary>One value a frame each, or none where the joint does not do this.</summary>
    public Vector3[] Moves = [];
    public Quaternion[] Turns = [];
    public Vector3[] Scales = [];
}

/// <summary>Calls a <see cref="CallableAttribute"/> method on the components of the animated object.</summary>
[Authored]
public sealed class ClipEvent
{
    public float Time;
    public string Method = "";
    public CallValue Value;
}

public sealed class AnimationClip : Asset
{
    /// <summary>Frames a second of all tracks.</summary>
    public const float Rate = 30;

    public float Length;
    public bool Loops;
    public List<JointTrack> Tracks = [];
    public List<ClipEvent> Events = [];

    /// <summary>The track that moves the animated object itself.</summary>
    public const string RootTrack = "@root";

    /// <summary>Poses an object as it stands at a time of the clip; nothing else of it changes.</summary>
    public void Sample(SceneObject on, float time)
    {
        var skeleton = new Skeleton(on);
        var pose = new SkeletonPose(skeleton);
        pose.Clear();
        pose.Add(this, Length > 0 ? time / Length : 0, 1);
        pose.Finish();
        skeleton.Apply(pose);
    }

    /// <summary>The two frames around a time, and how far it lies between them.</summary>
    internal static void Frames(int count, float share, bool loops, out int from, out int to, out float between)
    {
        if (count <= 1)
        {
            (from, to, between) = (0, 0, 0);
            return;
        }
        // The last frame of a loop stands at its end and equals the first one.
        float at = share * (count - 1);
        from = Math.Clamp((int)at, 0, count - 1);
        between = Math.Clamp(at - from, 0, 1);
        to = from + 1 < count ? from + 1 : loops ? Math.Min(1, count - 1) : from;
    }
}
