namespace Tamsel.Engine;

/// <summary>A part of the draw list that a single call draws.</summary>
internal struct DrawRange
{
    internal int First, Count;

    /// <summary>The page of the shared atlas, or -1 for <see cref="Texture"/>.</summary>
    internal int Page;
    internal Texture? Texture;

    internal EffectKind Effect;

    /// <summary>The elements are clipped by a rectangle with round corners.</summary>
    internal bool IsRound;

    /// <summary>Set if this range draws another canvas instead of triangles.</summary>
    internal Canvas? Nested;
}
