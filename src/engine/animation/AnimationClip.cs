using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The motion of one joint in a clip. All values are relative to the joint's rest pose, so that a clip fits bodies of
/// different shapes.
/// </summary>
[Authored]
public sealed class JointTrack
{
    /// <summary>The joint's name, or its path below the animated object.</summary>
    public string Joint = "";

    /// <summary>One value per frame. Empty if the clip does not move, turn or scale this joint.</summary>
    public Vector3[] Moves = [];
    public Quaternion[] Turns = [];
    public Vector3[] Scales = [];

    /// <summary>The frames at which the joint jumps to another place, such as a camera to its next shot.</summary>
    public int[] Cuts = [];

    /// <summary>Finds the two frames around a time, and how far the time lies between them. Before a jump, the old frame stays.</summary>
    internal void Frames(int count, float share, bool loops, out int from, out int to, out float between)
    {
        AnimationClip.Frames(count, share, loops, out from, out to, out between);
        if (Cuts.Length > 0 && between < 1 && Array.IndexOf(Cuts, to) >= 0)
            between = 0;
    }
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
    /// <summary>Frames per second of all tracks.</summary>
    public const float Rate = 30;

    public float Length;
    public bool Loops;
    public List<JointTrack> Tracks = [];
    public List<ClipEvent> Events = [];
    public List<ValueTrack> Values = [];

    /// <summary>A track with this joint name moves the animated object itself.</summary>
    public const string RootTrack = "@root";

    /// <summary>Puts the joints of an object into the pose of the clip at a time. Joints without a track don't change.</summary>
    public void Sample(SceneObject on, float time)
    {
        var skeleton = new Skeleton(on, Tracks.Exists(static track => track.Joint == RootTrack));
        var pose = new SkeletonPose(skeleton);
        pose.Clear();
        pose.Add(this, Length > 0 ? time / Length : 0, 1);
        pose.Finish();
        skeleton.Apply(pose);
        ClipValues.Apply(on, this, time);
    }

    /// <summary>Finds the two frames around a time, and how far the time lies between them.</summary>
    internal static void Frames(int count, float share, bool loops, out int from, out int to, out float between)
    {
        if (count <= 1)
        {
            (from, to, between) = (0, 0, 0);
            return;
        }
        // A looping clip ends with a copy of its first frame.
        float at = share * (count - 1);
        from = Math.Clamp((int)at, 0, count - 1);
        between = Math.Clamp(at - from, 0, 1);
        to = from + 1 < count ? from + 1 : loops ? Math.Min(1, count - 1) : from;
    }
}
