namespace Tamsel.Engine;

/// <summary>The result of a search for a way.</summary>
public enum PathStatus
{
    /// <summary>There is nowhere to walk at the start.</summary>
    None,

    /// <summary>The goal can't be reached. The way leads as near to it as possible.</summary>
    Partial,
    Complete,
}
