namespace Tamsel.Engine;

/// <summary>The result of a search for a way between two points.</summary>
public enum PathStatus
{
    /// <summary>There is no walkable ground near the starting point, so there is no way.</summary>
    None,

    /// <summary>The goal can't be reached. The way leads as near to it as possible.</summary>
    Partial,
    Complete,
}
