namespace Tamsel.Engine;

/// <summary>Whether a search finds triggers.</summary>
public enum TriggerRule
{
    /// <summary>As <see cref="Physics.SeesTriggers"/> says.</summary>
    Usual,
    Ignore,
    Count,
}
