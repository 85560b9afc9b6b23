// Steps that play and stop sounds.

public abstract class AudioTask : ActionTask
{
    [Authored] private GraphValue<AudioScriptableObject> _audioScriptableObject = new();
    [Authored] private GraphValue<TamselAudioEmitter> _audioEmitter = new();

    /// <summary>
    /// Decides both what the step does and the verb in Info, so the two can't disagree.
    /// </summary>
    protected abstract bool Plays { get; }

    public override string Info
    {
        get
        {
            // The emitter's name goes first, though both sounds are used when the step runs. The
            // error text appears only if both are missing.
            string? name = _audioEmitter.Value.OrNull()?.Name ?? _audioScriptableObject.Value.OrNull()?.Name;
            return name is null ? "Error: Missing AudioScriptableObject reference" : $"{(Plays ? "Play" : "Stop")} Audio {name}";
        }
    }

    protected override void OnExecute()
    {
        // The two sources don't depend on each other: if both are set, both are played or stopped,
        // and a missing one is skipped.
        if (Plays)
        {
            _audioEmitter.Value.OrNull()?.Play();
            _audioScriptableObject.Value.OrNull()?.audioInfo.Play(AgentObject);
        }
        else
        {
            _audioEmitter.Value.OrNull()?.Stop();
            _audioScriptableObject.Value.OrNull()?.audioInfo.Stop(AgentObject);
        }
        // Ends within the same call, so the graph doesn't wait until the sound is over.
        EndAction();
    }
}

public sealed class TamselAudioNode : AudioTask
{
    public enum EAudioAction { Play = 0, Stop = 1 }

    public EAudioAction audioAction;

    /// <summary>
    /// A value other than Play counts as Stop.
    /// </summary>
    protected override bool Plays => audioAction == EAudioAction.Play;
}

public sealed class PlayTamselAudioNode : AudioTask
{
    protected override bool Plays => true;
}

public sealed class StopTamselAudioNode : AudioTask
{
    protected override bool Plays => false;
}

/// <summary>Plays other music instead of the level's, until the same graph has a further step without music.</summary>
public sealed class QuestMusic : ActionTask
{
    /// <summary>The path of the sound event. Empty for the level's own music.</summary>
    public GraphValue<string> refID = "";

    public override string Info => $"Send/Handle a music command {refID}";

    protected override void OnExecute()
    {
        // A null path becomes the empty one, which asks for the level's own music. OwnObject tells
        // whose request this is.
        TakenFromPlayer.Music(OwnObject, refID.Value ?? "");
        EndAction();
    }
}
