/// <summary>A preset value of a sound's parameter.</summary>
[Authored]
public class ParamRef
{
    public string Name = "";
    public float Value;
}

/// <summary>A parameter that code sets. Code and sound event may have different names for it.</summary>
[Authored]
public class TamselAudioParameter
{
    /// <summary>The name in code. Must not change once code uses it.</summary>
    public string HelperName = "";

    /// <summary>The name in the sound event.</summary>
    public string Name = "";
    public int Value = -1;
}

/// <summary>A sound that a feature can play. Does nothing until the audio manager is ready.</summary>
[Authored]
public class TamselAudioInfo
{
    /// <summary>The path of the sound event, such as "event:/UI/Press".</summary>
    public string eventRef = "";

    [Authored] private bool _allowFadeout = true;

    /// <summary>If true, only the first play on each object is heard.</summary>
    [Authored] private bool _triggerOnce;

    /// <summary>The sound is always heard from this object, whatever object it is played on.</summary>
    [Authored] private SceneObject? _attachToOverride;
    [Authored] private ParamRef[] _parameters = [];
    [Authored] private TamselAudioParameter[] _modParameter = [];
    [Authored] private bool _overrideAttenuation;
    [Authored] private float _overrideMinDistance = -1;
    [Authored] private float _overrideMaxDistance = -1;

    private string _bankName = "";

    public TamselAudioInfo() { }

    public TamselAudioInfo(string inEventRef) => eventRef = inEventRef;

    public bool allowFadeout => _allowFadeout;
    public bool triggerOnce => _triggerOnce;
    public SceneObject? attachToOverride => _attachToOverride.OrNull();
    public ParamRef[] parameters => _parameters;
    public TamselAudioParameter[] modParameter => _modParameter;
    public bool overrideAttenuation => _overrideAttenuation;
    public float overrideMinDistance => _overrideMinDistance;
    public float overrideMaxDistance => _overrideMaxDistance;

    /// <summary>The name of the bank that holds the event; empty if there is none.</summary>
    public string bankName
    {
        get
        {
            if (_bankName.Length == 0)
                _bankName = TamselAudioManager.GetBankName(eventRef) ?? "";
            return _bankName;
        }
    }

    public void Play(SceneObject inObject) => Send(TamselAudioMessage.EState.PLAY, inObject);

    /// <param name="inLookupName">The name of a preset parameter, or the code name of another one.</param>
    public void Play(SceneObject inObject, string inLookupName) => Send(TamselAudioMessage.EState.PLAY, inObject, lookup: inLookupName);

    public void Play(SceneObject inObject, string inParameterName, float inValue) =>
        Send(TamselAudioMessage.EState.PLAY, inObject, name: inParameterName, value: inValue);

    [NotYetUsed("Use the overload with a name and a value.")]
    public void Play(SceneObject inObject, ParamRef inParameter) => Send(TamselAudioMessage.EState.PLAY, inObject, inParameter);

    [NotYetUsed("Use the overload with a name and a value.")]
    public void Play(SceneObject inObject, TamselAudioParameter inParameter) => Send(TamselAudioMessage.EState.PLAY, inObject, modifier: inParameter);

    public void Stop(SceneObject? inObject) => Send(TamselAudioMessage.EState.STOP, inObject);

    /// <summary>Stops the sound on every object at once, without fading.</summary>
    [NotYetUsed("Use Stop.")]
    public void Kill(SceneObject? inObject) => Send(TamselAudioMessage.EState.KILL, inObject);

    /// <summary>Loads the sound's bank, so that a later play starts without delay.</summary>
    public void Load(SceneObject inObject) => Send(TamselAudioMessage.EState.LOAD, inObject);

    private void Send(TamselAudioMessage.EState state, SceneObject? attach, ParamRef? parameter = null, TamselAudioParameter? modifier = null,
        string? lookup = null, string? name = null, float? value = null)
    {
        if (!TamselAudioManager.instance.Exists())
            return;
        var message = TamselAudioMessage.Create(this, attach, state, parameter, modifier, lookup, name, value);
        TamselAudioManager.instance.TamselAudioInfoMessage(message);
    }

    public void SetParameter(SceneObject inObject, ParamRef inParameter) =>
        TamselAudioManager.instance.OrNull()?.SetParameter(inObject, this, inParameter);

    [NotYetUsed("Use the overload with a ParamRef.")]
    public void SetParameter(SceneObject inObject, string inLookupName, float inValue) =>
        TamselAudioManager.instance.OrNull()?.SetParameter(inObject, this, inLookupName, inValue);

    [NotYetUsed("Use the overload with a ParamRef.")]
    public void SetParameter(SceneObject inObject, TamselAudioParameter inParameter) =>
        TamselAudioManager.instance.OrNull()?.SetParameter(inObject, this, inParameter);

    [NotYetUsed("Use the overload with a ParamRef.")]
    public void SetParameter(SceneObject inObject, string inLookupName) =>
        TamselAudioManager.instance.OrNull()?.SetParameter(inObject, this, inLookupName, null);

    public void SetParameters(SceneObject inObject, ParamRef[] inParameters)
    {
        foreach (var parameter in inParameters)
            SetParameter(inObject, parameter);
    }
}
