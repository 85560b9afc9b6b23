/// <summary>The sound of a button or another control. Its bank is loaded early, so that a click is heard at once.</summary>
public class TamselAudioUI : ManagedBehaviour
{
    public TamselAudioInfo audioInfo = new();

    /// <summary>
    /// Whether the sound plays when the button or toggle on the same object is used. For templates that leave their event to others:
    /// a call that the template sets up itself would be replaced.
    /// </summary>
    [Authored] private bool _playsOnUse;

    /// <summary>The frame in which a control was last heard.</summary>
    private static int _lastFrame = -1;

    protected override void MStart()
    {
        base.MStart();
        audioInfo.Load(SceneObject);
        if (!_playsOnUse)
            return;
        Get<Button>().OrNull()?.onClick.Add(OnUsed);
        Get<Toggle>().OrNull()?.onChange.Add(_ => OnUsed());
    }

    /// <summary>A button can use another control, as "Next" does with the dot of the next page. One press makes one sound.</summary>
    private void OnUsed()
    {
        if (_lastFrame != Clock.FrameCount)
            PlaySound();
    }

    [Callable]
    public void PlaySound()
    {
        _lastFrame = Clock.FrameCount;
        audioInfo.Play(SceneObject);
    }
}

/// <summary>Unloads all sound banks when its scene starts.</summary>
[NotYetUsed("For scenes that need all the memory. Banks of sounds are unloaded by themselves.")]
public class TamselAudioUnloadBank : ManagedBehaviour
{
    protected override void MStart()
    {
        base.MStart();
        TamselAudioManager.instance.OrNull()?.UnloadAllBanks();
    }
}

/// <summary>Lets creatures enter the box of a sound emitter instead of bumping into it.</summary>
[Requires(typeof(TamselAudioEmitter))]
[Requires(typeof(BoxCollider))]
public class AudioTrigger : BehaviourBase
{
    protected override void OnStart()
    {
        if (Get<Collider>() is { } collider)
            collider.IsTrigger = true;
    }
}
