/// <summary>The sounds of a class of creatures.</summary>
public class AudioActorNoSO : BehaviourBase
{
    public TamselAudioInfo swimming = new();
    public TamselAudioInfo diving = new();
    public TamselAudioInfo digging = new();
    public TamselAudioInfo flying = new();
    public TamselAudioInfo movementLoop = new();
    public TamselAudioInfo gliding = new();
    public TamselAudioInfo glideFall = new();
    public TamselAudioInfo glideUpdraftLaunch = new();
    public TamselAudioInfo glideInitiate = new();
    public TamselAudioInfo teleportAway = new();
    public TamselAudioInfo teleportArrive = new();
    public TamselAudioInfo boundaryDeath = new();
    public TamselAudioInfo boundaryRespawn = new();

    /// <summary>Now and then while it stands about, after a pause between the two lengths.</summary>
    public TamselAudioInfo[] randomIdleOneShots = [];
    public float randomIdleTimerMin = 5;
    public float randomIdleTimerMax = 12;
}
