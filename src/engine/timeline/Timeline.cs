namespace Tamsel.Engine;

/// <summary>The plan of a short film that is played with objects of a scene. A <see cref="Director"/> plays it.</summary>
public sealed class Timeline : Asset
{
    /// <summary>In seconds.</summary>
    public float Length;
    public List<TimelineTrack> Tracks = [];
}

/// <summary>Clips for the same object.</summary>
[Authored]
public class TimelineTrack
{
    /// <summary>The name by which <see cref="TrackTarget"/> refers to the track.</summary>
    public string Name = "";
    public List<TimelineClip> Clips = [];
}

/// <summary>
/// Something that begins and ends at certain times of a timeline. Several directors can play the same timeline, so a clip keeps no
/// state of its own.
/// </summary>
[Authored]
public abstract class TimelineClip
{
    /// <summary>In seconds.</summary>
    public float Start, Length;

    internal float End => Start + MathF.Max(Length, 0);

    protected internal virtual void Enter(Director director, SceneObject on) { }

    /// <summary>Called in each frame between <see cref="Enter"/> and <see cref="Leave"/>, at least once.</summary>
    /// <param name="director">Plays the timeline.</param>
    /// <param name="on">The object of the track.</param>
    /// <param name="seconds">The time since the clip's start.</param>
    protected internal virtual void Step(Director director, SceneObject on, float seconds) { }

    /// <summary>Called after each <see cref="Enter"/>, also if the timeline is stopped.</summary>
    protected internal virtual void Leave(Director director, SceneObject on) { }
}
