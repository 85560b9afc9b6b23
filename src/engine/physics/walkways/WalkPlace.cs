namespace Tamsel.Engine;

/// <summary>A place to stand on: a cell of the ground, and the number of the floor. 0 is the highest floor.</summary>
internal readonly record struct WalkPlace(int X, int Z, int Floor);
