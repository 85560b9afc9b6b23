/// <summary>A request to the audio manager to load, play or stop a sound.</summary>
public readonly record struct TamselAudioMessage
{
    public enum EState { LOAD = 0, PLAY = 1, STOP = 2, KILL = 3 }

    public TamselAudioInfo? audioInfo { get; private init; }

    /// <summary>The object that the sound is heard from.</summary>
    public SceneObject? attach { get; private init; }
    public EState state { get; private init; }

    // The parameter to play the sound with. At most one of the following is set.
    public ParamRef? paramRef { get; private init; }
    public TamselAudioParameter? tamselAudioParameter { get; private init; }
    public string? stringParameter { get; private init; }
    public string? parameterName { get; private init; }
    public float? parameterValue { get; private init; }

    public static TamselAudioMessage Create(TamselAudioInfo? inInfo, SceneObject? inAttach, EState inState, ParamRef? inParameter = null,
        TamselAudioParameter? inAudioParameter = null, string? inStringParameter = null, string? inParameterName = null,
        float? inParameterValue = null) => new()
        {
            audioInfo = inInfo, attach = inAttach, state = inState, paramRef = inParameter, tamselAudioParameter = inAudioParameter,
            stringParameter = inStringParameter, parameterName = inParameterName, parameterValue = inParameterValue,
        };
}
