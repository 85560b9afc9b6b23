using EFXPlayState = TamselAnimationEvents.EFXPlayState;
using EventInfo = TamselAnimationEvents.EventInfo;

/// <summary>Plays sounds and effects for the events of animation clips. Belongs beside an animator.</summary>
public class TamselAnimationEvent : ManagedBehaviour
{
    private const string Initialized = "TamselAnimationEventInitialized";

    private readonly List<EventInfo> _killEventsOnExit = [];

    /// <summary>Objects that play single clips get this component by themselves.</summary>
    [AtStart(StartMoment.Earliest)]
    private static void Init() => ClipAnimation.PlaysEvents = static player => player.GetOrAdd<TamselAnimationEvent>();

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
        // Clips that repeat send their events each time.
        if (info.playState == EFXPlayState.KILL_ON_EXIT && !_killEventsOnExit.Contains(info))
            _killEventsOnExit.Add(info);
        if (info.tamselAudioInfo.eventRef.Length > 0)
            info.tamselAudioInfo.Play(SceneObject);
        bool hasEffect = info.fxBundleId.Length > 0;
        if (hasEffect && BaseDef.GetDefComponent<BundleIDDefComponent>(info.fxBundleId, true) is { BundleID.Length: > 0 } effect)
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

    /// <summary>Called when the animator leaves a state. Stops the sounds that belong only to that state.</summary>
    public void ExitAnimation()
    {
        for (int i = _killEventsOnExit.Count - 1; i >= 0; i--)
            TamselAudioManager.instance.OrNull()?.StopEventOnSceneObject(_killEventsOnExit[i].tamselAudioInfo.eventRef, SceneObject);
        _killEventsOnExit.Clear();
    }

    /// <summary>Shows or removes an effect. Its parent object is named after the effect's definition, to find it again.</summary>
    private void ShowEffect(EventInfo info, BundleIDDefComponent effect)
    {
        var node = info.fxAttachmentNode.Length > 0 ? Transform.FindChildByName(info.fxAttachmentNode) : null;
        var parent = node.OrNull() ?? Transform;
        var shown = parent.FindChildByName(info.fxBundleId, excludeParent: true, exactName: true);
        if (info.playState == EFXPlayState.KILL)
        {
            foreach (var part in parent.GetAllInChildren<Transform>(inactive: true))
            {
                if (part.Name == info.fxBundleId)
                    part.SceneObject.Destroy();
            }
        }
        else if (info.playState == EFXPlayState.PLAY || info.playState == EFXPlayState.PLAY_ONESHOT && !shown.Exists())
        {
            var holder = new SceneObject(info.fxBundleId, parent.SceneObject);
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>(effect.BundleID, holder, holder.Transform, true, null);
        }
    }
}
