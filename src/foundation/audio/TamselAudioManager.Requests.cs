// Passes requests to the objects that play the sounds.
public partial class TamselAudioManager
{
    /// <summary>
    /// The key is the object that the sound is heard from, which is the info's override if it has
    /// one. DoPlay fills the map. A behaviour in it may have been destroyed meanwhile, so DoPlay
    /// checks before it uses one.
    /// </summary>
    private readonly Dictionary<SceneObject, TamselAudioBehaviour> _tamselAudioBehaviours = [];

    /// <summary>All objects that have played a sound, with the component that plays it.</summary>
    public IReadOnlyDictionary<SceneObject, TamselAudioBehaviour> tamselAudioBehaviours => _tamselAudioBehaviours;

    /// <summary>
    /// An existing entry is kept, so a second behaviour for the same object is ignored.
    /// </summary>
    [NotYetUsed("Playing a sound adds its object by itself.")]
    public void Add(SceneObject inObject, TamselAudioBehaviour inBehaviour) => _tamselAudioBehaviours.TryAdd(inObject, inBehaviour);

    /// <summary>
    /// Only forgets the object and stops nothing. Stop and Kill go through this map, so they no
    /// longer reach the behaviour afterwards.
    /// </summary>
    public void Remove(SceneObject inObject) => _tamselAudioBehaviours.Remove(inObject);

    /// <summary>Whether the info names a sound event.</summary>
    public static bool ValidEvent(TamselAudioInfo? inInfo) => inInfo?.eventRef.StartsWith("event", StringComparison.Ordinal) == true;

    /// <summary>
    /// TamselAudioInfo.Send brings its play, stop, kill and load requests here. A message without
    /// an info is dropped.
    /// </summary>
    public void TamselAudioInfoMessage(TamselAudioMessage inMessage)
    {
        if (inMessage.audioInfo is not { } info)
            return;
        switch (inMessage.state)
        {
            case TamselAudioMessage.EState.LOAD:
                // Without a callback, nobody learns whether the bank came; this only prepares a
                // later play.
                LoadBank(info, inMessage.attach, null);
                break;
            case TamselAudioMessage.EState.PLAY:
                CheckParametersBeforePlay(inMessage, info);
                break;
            case TamselAudioMessage.EState.STOP:
                Stop(info, inMessage.attach);
                break;
            case TamselAudioMessage.EState.KILL:
                Kill(info);
                break;
        }
    }

    /// <summary>
    /// Picks one source for the parameter, and the first that is filled wins: the ParamRef, the
    /// modifier, the lookup name, then the info's presets. Only if there is none of these do the
    /// message's own name and value go to DoPlay, and both may be null.
    /// </summary>
    private void CheckParametersBeforePlay(in TamselAudioMessage message, TamselAudioInfo info)
    {
        if (!ValidEvent(info))
            return;
        if (message.paramRef is { } parameter)
            SetParameter(message.attach, info, parameter);
        else if (message.tamselAudioParameter is { } modifier)
            SetParameter(message.attach, info, modifier);
        else if (!string.IsNullOrEmpty(message.stringParameter))
            SetParameter(message.attach, info, message.stringParameter, null);
        else if (info.parameters.Length > 0)
        {
            // Each preset is a DoPlay of its own, so an info with three presets calls the
            // behaviour's Play three times for one request.
            foreach (var preset in info.parameters)
                SetParameter(message.attach, info, preset);
        }
        else
            DoPlay(message.attach, info, message.parameterName, message.parameterValue);
    }

    /// <summary>
    /// There is no separate way to set a parameter: it is a play with a name and a value, with the
    /// same checks and the same choice of object.
    /// </summary>
    internal void SetParameter(SceneObject? on, TamselAudioInfo info, ParamRef parameter) => DoPlay(on, info, parameter.Name, parameter.Value);

    internal void SetParameter(SceneObject? on, TamselAudioInfo info, TamselAudioParameter parameter)
    {
        // The match is made by HelperName among the info's own parameters. Without a match,
        // nothing is played.
        if (Array.Find(info.modParameter, known => known.HelperName == parameter.HelperName) is { } match)
            DoPlay(on, info, match.Name, match.Value);
    }

    /// <summary>
    /// Presets are searched before code parameters. A null value means the stored one: for a preset
    /// "Speed" of 0.5, null sends 0.5 and 2 sends 2. An unknown name plays nothing.
    /// </summary>
    internal void SetParameter(SceneObject? on, TamselAudioInfo info, string lookupName, float? value)
    {
        if (Array.Find(info.parameters, known => known.Name == lookupName) is { } preset)
            DoPlay(on, info, preset.Name, value ?? preset.Value);
        else if (Array.Find(info.modParameter, known => known.HelperName == lookupName) is { } modifier)
            DoPlay(on, info, modifier.Name, value ?? modifier.Value);
    }

    public void DoPlay(SceneObject? inObject, TamselAudioInfo? inInfo, string? inParameter = null, float? inValue = null)
    {
        // The info's override goes before inObject. If the override is missing or destroyed,
        // inObject is used, and if that is gone too, the request ends without a message.
        if (inInfo is null || !ValidEvent(inInfo) || (inInfo.attachToOverride.OrNull() ?? inObject.OrNull()).OrNull() is not { } target)
            return;
        // The instance is set only at the end of InitRoutine, so a direct call on a manager that
        // is still starting ends here.
        if (!instance.Exists())
        {
            Dbg.LogError($"Attempting DoPlay without TamselAudioManager being initialized {inObject.OrNull()?.Name}");
            return;
        }
        // The entry may hold a component that was destroyed since the last play. It is then
        // replaced, as is a missing one.
        if (!_tamselAudioBehaviours.TryGetValue(target, out var behaviour) || !behaviour.Exists())
            _tamselAudioBehaviours[target] = behaviour = target.GetOrAdd<TamselAudioBehaviour>();
        behaviour.Play(inInfo, inParameter, inValue);
    }

    /// <summary>
    /// Takes the way through TamselAudioInfo.Play, so the presets apply and nothing happens before
    /// the manager is ready.
    /// </summary>
    public void PlayAudio(AudioScriptableObject inAudio, SceneObject inObject) => inAudio.audioInfo.Play(inObject);

    /// <summary>Loads the banks of the sounds that a creature needs first.</summary>
    public void LoadAudioActor(AudioActorNoSO? inAudioActor, SceneObject inObject)
    {
        // The actor and each of its sounds may be missing; what is missing is skipped.
        inAudioActor.OrNull()?.digging?.Load(inObject);
        inAudioActor.OrNull()?.swimming?.Load(inObject);
    }

    /// <param name="inObject">Null stops the sound on all objects.</param>
    public void Stop(TamselAudioInfo inInfo, SceneObject? inObject)
    {
        // The loop runs over a copy, so that entries can come and go while the behaviours stop.
        foreach (var (on, behaviour) in _tamselAudioBehaviours.ToArray())
        {
            // Entries whose own object is gone are stopped as well, whichever object was asked
            // for, as nobody could name them any more.
            if (!inObject.Exists() || !on.Exists() || ReferenceEquals(on, inObject))
                behaviour.Stop(inInfo);
        }
    }

    public void Kill(TamselAudioInfo inInfo)
    {
        foreach (var behaviour in _tamselAudioBehaviours.Values.ToArray())
            behaviour.Kill(inInfo);
    }

    [NotYetUsed("For scenes that begin in silence.")]
    public void StopAllInstances()
    {
        // The cast chooses the overload for an info, as Stop also takes an event name.
        foreach (var behaviour in _tamselAudioBehaviours.Values.ToArray())
            behaviour.Stop((TamselAudioInfo?)null);
    }

    /// <summary>Stops all sounds at once, without fading.</summary>
    public void KillAllInstances()
    {
        // EndAllSounds and UnloadAllBanks call this before they touch the banks, so that no sound
        // still plays from a bank that goes away.
        foreach (var behaviour in _tamselAudioBehaviours.Values.ToArray())
            behaviour.Kill((TamselAudioInfo?)null);
    }

    /// <summary>Stops an event on this object, or on the nearest parent that has played sounds.</summary>
    public void StopEventOnSceneObject(string inEventRef, SceneObject? inObject)
    {
        if (inEventRef.Length == 0)
            return;
        // Walks up from the object and asks only the first one with an entry. If both parent and
        // grandparent have played sounds, the grandparent is left alone, even if the parent
        // doesn't play this event.
        for (var at = inObject.OrNull(); at.Exists(); at = at.Parent)
        {
            if (!_tamselAudioBehaviours.TryGetValue(at, out var behaviour))
                continue;
            behaviour.OrNull()?.Stop(inEventRef);
            return;
        }
    }
}
