/// <summary>The sound of a control: loaded beforehand, so that it answers at once.</summary>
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

/// <summary>Frees all sounds when its scene begins.</summary>
public class TamselAudioUnloadBank : ManagedBehaviour
{
    protected override void MStart()
    {
        base.MStart();
        TamselAudioManager.instance.OrNull()?.UnloadAllBanks();
    }
}

/// <summary>Makes the box around an emitter a place that can be entered.</summary>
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
