namespace Tamsel.Engine;

/// <summary>Whether a search finds triggers.</summary>
public enum TriggerRule
{
    /// <summary>Follows <see cref="Physics.SeesTriggers"/>.</summary>
    Usual,
    Ignore,
    Count,
}
