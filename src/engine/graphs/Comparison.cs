/*
 * Evaluates a comparison chosen as data.
 */
namespace Tamsel.Engine;

/// <summary>Ways to compare two numbers.</summary>
public enum Comparison { EqualTo = 0, GreaterThan = 1, LessThan = 2, GreaterOrEqualTo = 3, LessOrEqualTo = 4 }

public static class Comparisons
{
    /// <summary>
    /// Only equality has a tolerance, so 1.000005 counts as both equal to and greater than 1.
    /// </summary>
    public static bool Holds(this Comparison comparison, float a, float b) => comparison switch
    {
        Comparison.EqualTo => MathF.Abs(a - b) < 1e-5f,
        Comparison.GreaterThan => a > b,
        Comparison.LessThan => a < b,
        Comparison.GreaterOrEqualTo => a >= b,
        _ => a <= b,
    };
}
