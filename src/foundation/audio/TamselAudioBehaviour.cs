/// <summary>
/// Plays the sounds of one object. Sounds that end by themselves are only started. Sounds that go on, such as loops, follow the
/// object until they are stopped; each event has at most one of them.
/// </summary>
[ManagedBehaviourManager("TamselAudioManager")]
public class TamselAudioBehaviour : ManagedBehaviour
{
    private readonly Dictionary<string, Info> _sustained = [];
    private readonly HashSet<string> _oneShots = [];

    /// <summary>The plays that wait until their bank is loaded. Stopping an event removes them.</summary>
    private readonly List<WaitingPlay> _waiting = [];
    private bool _hasTriggered;
    private bool? _isOverWorld;

    private sealed class WaitingPlay(string eventRef)
    {
        internal string EventRef => eventRef;
    }

    /// <summary>Where the sounds come from. What lies over the world, such as a small game, is heard from where the player is.</summary>
    private Transform Source => (_isOverWorld ??= GetInParents<IOverWorld>(inactive: true) is not null)
        && TamselAudioManager.instance.OrNull()?.audioListener.OrNull() is { } listener ? listener.Transform : Transform;

    /// <summary>A sound that goes on until it is stopped.</summary>
    public sealed record Info(SoundInstance Instance, SoundEvent Event);

    public Info? GetInfo(string inEventRef) => _sustained.GetValueOrDefault(inEventRef);

    public Info? GetInfo(TamselAudioInfo? inInfo) => inInfo is null ? null : GetInfo(inInfo.eventRef);

    public void Play(TamselAudioInfo? inInfo, string? inParameterName = null, float? inValue = null)
    {
        if (inInfo is null || inInfo.triggerOnce && _hasTriggered || inInfo.eventRef.Length == 0)
            return;
        _hasTriggered = true;
        // Killing the event on another object ends this object's sound, too. Then it starts again.
        if (GetInfo(inInfo) is { Instance.IsValid: true } playing)
            SetParameter(playing.Instance, inParameterName, inValue);
        else if (_oneShots.Contains(inInfo.eventRef))
            PlayOneShot(inInfo, inParameterName, inValue);
        else
        {
            var play = new WaitingPlay(inInfo.eventRef);
            _waiting.Add(play);
            if (TamselAudioManager.instance.Exists())
                LoadAndCreate(play, inInfo, inParameterName, inValue);
            else
                StartRoutine(PlayWhenReady(play, inInfo, inParameterName, inValue));
        }
    }

    private IEnumerator PlayWhenReady(WaitingPlay play, TamselAudioInfo info, string? name, float? value)
    {
        while (!TamselAudioManager.instance.Exists())
            yield return null;
        LoadAndCreate(play, info, name, value);
    }

    private void LoadAndCreate(WaitingPlay play, TamselAudioInfo info, string? name, float? value) =>
        TamselAudioManager.instance!.LoadBank(info, SceneObject, isLoaded =>
        {
            if (_waiting.Remove(play) && isLoaded && this.Exists())
                CreateInstance(info, name, value);
        });

    private void CreateInstance(TamselAudioInfo info, string? name, float? value)
    {
        if (!SceneObject.Exists() || TamselAudioManager.instance.OrNull() is not { } manager)
            return;
        if (manager.BankIsLoadedForEvent(info.eventRef) != SoundBankState.Loaded || AudioSystem.FindEvent(info.eventRef) is not { } found)
        {
            Dbg.LogError($"Attempting to play audio event: '{info.eventRef}' before bank '{info.bankName}' was loaded. Cancel playing event.");
            return;
        }
        if (!found.IsOneShot)
            CreateSustained(info, found, name, value);
        // Of several plays that have waited for the same bank, only the last one is heard. Together they would be very loud.
        else if (!_waiting.Exists(other => other.EventRef == info.eventRef))
            PlayOneShot(info, name, value);
    }

    private void PlayOneShot(TamselAudioInfo info, string? name, float? value)
    {
        if (string.IsNullOrEmpty(name) || value is null)
            AudioSystem.PlayOneShot(info.eventRef, Source.Position);
        else if (AudioSystem.FindEvent(info.eventRef) is { } found)
        {
            var instance = found.Create();
            Set3D(instance, found, info);
            SetParameter(instance, name, value);
            instance.Start();
            instance.Release();
        }
        _oneShots.Add(info.eventRef);
    }

    private void CreateSustained(TamselAudioInfo info, SoundEvent found, string? name, float? value)
    {
        // Two plays may have waited for the same bank.
        if (GetInfo(info) is { Instance.IsValid: true } playing)
        {
            SetParameter(playing.Instance, name, value);
            return;
        }
        var instance = found.Create();
        SetParameter(instance, name, value);
        instance.AttachTo(Source);
        Set3D(instance, found, info);
        instance.Start();
        _sustained[info.eventRef] = new Info(instance, found);
    }

    private void Set3D(SoundInstance instance, SoundEvent found, TamselAudioInfo info)
    {
        if (!found.Is3D)
            return;
        instance.Set3D(Source.Position);
        if (info.overrideAttenuation)
            (instance.MinDistance, instance.MaxDistance) = (info.overrideMinDistance, info.overrideMaxDistance);
    }

    private static void SetParameter(SoundInstance instance, string? name, float? value)
    {
        if (!string.IsNullOrEmpty(name) && value is { } number)
            instance.SetParameter(name, number);
    }

    public void Stop(string inEventRef) => Stop(inEventRef, fadeOut: true);

    /// <param name="inInfo">Null stops all sounds at once, without fading.</param>
    public void Stop(TamselAudioInfo? inInfo)
    {
        if (inInfo is not null)
        {
            Stop(inInfo.eventRef, inInfo.allowFadeout);
            return;
        }
        foreach (string playing in _sustained.Keys.ToArray())
            Stop(playing, fadeOut: false);
        _oneShots.Clear();
        _waiting.Clear();
    }

    private void Stop(string eventRef, bool fadeOut)
    {
        if (_sustained.Remove(eventRef, out var playing) && playing.Instance.IsValid)
        {
            playing.Instance.Detach();
            playing.Instance.Stop(fadeOut);
            playing.Instance.Release();
        }
        _oneShots.Remove(eventRef);
        _waiting.RemoveAll(play => play.EventRef == eventRef);
    }

    /// <summary>Stops sounds at once, also those of the same events on all other objects.</summary>
    /// <param name="inInfo">Null stops all events that this object plays.</param>
    public void Kill(TamselAudioInfo? inInfo)
    {
        foreach (string eventRef in inInfo is null ? _sustained.Keys.ToArray() : [inInfo.eventRef])
        {
            var playing = GetInfo(eventRef);
            Stop(eventRef, fadeOut: false);
            if (playing is { Event.IsValid: true })
                playing.Event.ReleaseAllInstances();
        }
        if (inInfo is not null)
            return;
        _oneShots.Clear();
        _waiting.Clear();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // Other objects may play the same events and must go on.
        Stop((TamselAudioInfo?)null);
        TamselAudioManager.instance.OrNull()?.Remove(SceneObject);
    }
}
