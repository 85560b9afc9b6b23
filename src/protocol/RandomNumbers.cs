/// <summary>
/// Whatever the server and the rules of games leave to chance. Tests repeat the same numbers. Secrets need numbers that nobody can guess, and
/// come from elsewhere.
/// </summary>
public static class RandomNumbers
{
    /// <summary>Several threads of the server may ask at the same time.</summary>
    public static Random Shared { get; set; } = Random.Shared;
}
