namespace Tamsel.Engine;

/// <summary>A cell of the ground, and which of its floors.</summary>
internal readonly record struct WalkPlace(int X, int Z, int Floor);
