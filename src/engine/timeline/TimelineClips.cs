namespace Tamsel.Engine;

/// <summary>Moves the joints of the object as an animation clip says. The clip repeats if it loops.</summary>
public sealed class MotionPart : TimelineClip
{
    public AnimationClip Motion;

    protected internal override void Step(Director director, SceneObject on, float seconds) =>
        director.Pose(on, Motion, Motion.Loops && Motion.Length > 0 ? Maths.Repeat(seconds, Motion.Length) : MathF.Min(seconds, Motion.Length));
}

/// <summary>Switches the object on for a while, such as the virtual camera of a shot.</summary>
public sealed class SwitchPart : TimelineClip
{
    protected internal override void Enter(Director director, SceneObject on) => on.SetActive(true);
    protected internal override void Leave(Director director, SceneObject on) => on.SetActive(false);
}

/// <summary>Plays a sound from the place of the object. If the clip has a length, the sound ends with it.</summary>
public sealed class SoundPart : TimelineClip
{
    public SoundClip Sound;
    public float Volume = 1;

    protected internal override void Enter(Director director, SceneObject on) => on.GetOrAdd<ClipPlayer>().PlayOneShot(Sound, Volume);

    protected internal override void Leave(Director director, SceneObject on)
    {
        if (Length > 0)
            on.Get<ClipPlayer>().OrNull()?.Stop();
    }
}
