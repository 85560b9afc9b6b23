namespace Tamsel.Engine;

/// <summary>How an event chooses among its sounds.</summary>
public enum SoundPick : byte
{
    /// <summary>By chance, never the same twice in a row.</summary>
    Random,
    InOrder,
    /// <summary>All of them together.</summary>
    All,
    /// <summary>By the parameter that is mapped to the choice.</summary>
    ByParameter,
}

/// <summary>A named number that play can change, and what it does to the sound.</summary>
public sealed class SoundParameterData
{
    public string Name = "";
    public float Default;

    /// <summary>Units a second that the value follows at; 0 jumps.</summary>
    public float SeekSpeed;

    public Curve? Volume;
    public Curve? Pitch;
    public Curve? Choice;
}

/// <summary>What an event plays, as a bank holds it.</summary>
public sealed class SoundEventData
{
    public string Path = "";
    public string Group = "group:/SFX";
    public List<string> Sounds = [];
    public SoundPick Pick;

    /// <summary>Sustained: plays in a loop until it is stopped.</summary>
    public bool Loops;
    public bool Is3D;
    public float Near = 2, Far = 30;
    public float Volume = 1;
    public float PitchFrom = 1, PitchTo = 1;
    public float FadeIn, FadeOut = 0.15f;
    public List<SoundParameterData> Parameters = [];
}
