using EFXPlayState = TamselAnimationEvents.EFXPlayState;
using EventInfo = TamselAnimationEvents.EventInfo;

/// <summary>Beside an animator: turns the events of its clips into sounds and effects.</summary>
public class TamselAnimationEvent : ManagedBehaviour
{
    private const string Initialized = "TamselAnimationEventInitialized";

    private readonly List<EventInfo> _killEventsOnExit = [];

    protected override void MOnEnable()
    {
        base.MOnEnable();
        Get<Animator>().OrNull()?.SetBool(Initialized, true);
    }

    [Callable]
    public void TamselAnimationEvent_StringParameter(string inStringParameter)
    {
        if (!TamselAnimationEvents.cachedEvents.TryGetValue(inStringParameter, out var info))
            return;
        if (info.playState == EFXPlayState.KILL_ON_EXIT)
            _killEventsOnExit.Add(info);
        if (info.tamselAudioInfo.eventRef.Length > 0)
            info.tamselAudioInfo.Play(SceneObject);
        if (info.fxBundleId.Length > 0 && BaseDef.GetDefComponent<BundleIDDefComponent>(info.fxBundleId, true) is { BundleID.Length: > 0 } effect)
            ShowEffect(info, effect);
    }

    [Callable]
    public void PlayAudio(AudioScriptableObject inObject)
    {
        if (TamselAudioManager.instance.Exists())
            TamselAudioManager.instance.PlayAudio(inObject, SceneObject);
        else
            Dbg.LogError("TamselAudioManager is NULL");
    }

    /// <summary>The animator has left the state: what was to sound only in it ends.</summary>
    public void ExitAnimation()
    {
        for (int i = _killEventsOnExit.Count - 1; i >= 0; i--)
            TamselAudioManager.instance.OrNull()?.StopEventOnSceneObject(_killEventsOnExit[i].tamselAudioInfo.eventRef, SceneObject);
        _killEventsOnExit.Clear();
    }

    // --- Effects ------------------------------------------------------------------------------------------------

    /// <summary>Each hangs in an object of its def's id, by which it is found again.</summary>
    private void ShowEffect(EventInfo info, BundleIDDefComponent effect)
    {
        var parent = (info.fxAttachmentNode.Length > 0 ? Transform.FindChildByName(info.fxAttachmentNode) : null).OrNull() ?? Transform;
        var shown = parent.FindChildByName(info.fxBundleId, excludeParent: true, exactName: true);
        if (info.playState == EFXPlayState.KILL)
        {
            foreach (var child in parent.SceneObject.Children.ToArray())
            {
                if (child.Name == info.fxBundleId)
                    child.Destroy();
            }
        }
        else if (info.playState == EFXPlayState.PLAY || info.playState == EFXPlayState.PLAY_ONESHOT && !shown.Exists())
        {
            var holder = new SceneObject(info.fxBundleId, parent.SceneObject);
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>(effect.BundleID, holder, holder.Transform, true, null);
        }
    }
}
