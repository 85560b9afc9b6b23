/// <summary>The sounds of one species of creature.</summary>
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

    /// <summary>One of these is played from time to time while the creature stands. The pause is random, between the two values below.</summary>
    public TamselAudioInfo[] randomIdleOneShots = [];
    public float randomIdleTimerMin = 5;
    public float randomIdleTimerMax = 12;
}
