namespace Tamsel.Engine;

/// <summary>A snapshot of a state that plays in an animator.</summary>
/// <param name="NormalizedTime">How often the state has played: 2.5 is the middle of the third time.</param>
public readonly record struct AnimatorStateInfo(string Name, string Tag, float Length, float NormalizedTime, bool Loops)
{
    /// <summary>Compares the name, with or without its group.</summary>
    public bool Is(string name) => Is(Name, name);

    internal static bool Is(string state, string name) =>
        state == name || state.Length > name.Length && state.EndsWith(name, StringComparison.Ordinal) && state[^(name.Length + 1)] == '/';
}
