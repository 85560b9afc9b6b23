namespace Tamsel.Engine;

/// <summary>A snapshot of a state that plays in an animator.</summary>
/// <param name="NormalizedTime">How often the state has played: 2.5 is the middle of the third time.</param>
public readonly record struct AnimatorStateInfo(string Name, string Tag, float Length, float NormalizedTime, bool Loops)
{
    /// <summary>Compares the name, with or without its group.</summary>
    public bool Is(string name) =>
        Name == name || Name.Length > name.Length && Name.EndsWith(name, StringComparison.Ordinal) && Name[^(name.Length + 1)] == '/';
}
