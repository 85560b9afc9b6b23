namespace Tamsel.Engine;

/// <summary>How an event chooses from its sounds.</summary>
public enum SoundPick : byte
{
    /// <summary>At random, but never the same sound twice in a row.</summary>
    Random,
    InOrder,

    /// <summary>Plays all sounds together.</summary>
    All,

    /// <summary>The value of the parameter with a choice curve is the index of the sound.</summary>
    ByParameter,
}

/// <summary>A parameter of an event. The game changes its value, and curves turn that into volume, pitch or choice.</summary>
public sealed class SoundParameterData
{
    public string Name = "";
    public float Default;

    /// <summary>How fast the sound follows a new value, in units per second. 0 changes it at once.</summary>
    public float SeekSpeed;

    public Curve? Volume;
    public Curve? Pitch;
    public Curve? Choice;
}

/// <summary>The description of an event in a bank.</summary>
public sealed class SoundEventData
{
    public string Path = "";
    public string Group = "group:/SFX";
    public List<string> Sounds = [];
    public SoundPick Pick;

    /// <summary>If true, the sound repeats until it is stopped.</summary>
    public bool Loops;
    public bool Is3D;
    public float Near = 2, Far = 30;
    public float Volume = 1;
    public float PitchFrom = 1, PitchTo = 1;
    public float FadeIn, FadeOut = 0.15f;
    public List<SoundParameterData> Parameters = [];
}
