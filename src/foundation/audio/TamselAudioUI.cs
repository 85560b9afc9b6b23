/// <summary>The sound of a button or another control. Its bank is loaded early, so that a click is heard at once.</summary>
public class TamselAudioUI : ManagedBehaviour
{
    public TamselAudioInfo audioInfo = new();

    protected override void MStart()
    {
        base.MStart();
        audioInfo.Load(SceneObject);
    }

    [Callable]
    public void PlaySound() => audioInfo.Play(SceneObject);
}

/// <summary>Unloads all sound banks when its scene starts.</summary>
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
