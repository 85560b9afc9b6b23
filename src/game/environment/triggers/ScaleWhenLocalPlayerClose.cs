/// <summary>Makes its object grow when the player comes near, and shrink when they go away.</summary>
public class ScaleWhenLocalPlayerClose : ManagedBehaviour
{
    [Authored] private TamselAudioInfo? _audioScaleUp;
    [Authored] private TamselAudioInfo? _audioScaleDown;
    [Authored] private TamselAudioInfo? _audioScaledUpLoop;
    [Authored] private TamselAudioInfo? _audioScaledDownLoop;
    [Authored] private float _distance = 15;
    [Authored] private float _scaleToWithinDistance = 1;
    [Authored] private float _scaleTimeWithinDistance = 0.25f;
    [Authored] private float _scaleToOutsideDistance;
    [Authored] private float _scaleTimeOutsideDistance = 0.25f;
    private Transform? _target;

    /// <summary>Whether the player is near. Null until the player's creature exists.</summary>
    public bool? withinRange { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        // The player's creature may not exist yet when this object starts, so a routine waits for
        // it, frame by frame. Until it sets _target, MUpdate returns early and the object keeps
        // its authored scale.
        SceneObject.StartQRoutine(WaitForPlayer());
    }

    private IEnumerator WaitForPlayer()
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        _target = Avatar_Local.instance.Transform;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_target.Exists())
            return;
        bool within = CoreSharedUtils.WithinDistance(_target, Transform, _distance);
        // withinRange starts as null, which equals neither true nor false. The first check with a
        // target therefore always scales, even if the player starts far away. After that, only a
        // change of side gets past this line.
        if (within == withinRange)
            return;
        withinRange = within;
        if (within)
            ScaleTo(_scaleToWithinDistance, _scaleTimeWithinDistance);
        else
            ScaleTo(_scaleToOutsideDistance, _scaleTimeOutsideDistance);
    }

    private void ScaleTo(float scale, float seconds)
    {
        float now = Transform.LocalScale.X;
        // The sound goes by the scale at this moment, not by the side the player is on. An object
        // at 0 that is sent to 0 makes no sound.
        if (scale < now)
            Sound(_audioScaledUpLoop, _audioScaleDown, _audioScaledDownLoop);
        else if (scale > now)
            Sound(_audioScaledDownLoop, _audioScaleUp, _audioScaledUpLoop);
        // Ends a change that is still running, so that two don't pull at the scale when the player
        // turns back quickly.
        Tweens.Kill(Transform);
        Transform.TweenScale(scale, seconds);
    }

    private void Sound(TamselAudioInfo? ending, TamselAudioInfo? change, TamselAudioInfo? lasting)
    {
        ending?.Stop(SceneObject);
        change?.Play(SceneObject);
        lasting?.Play(SceneObject);
    }
}
