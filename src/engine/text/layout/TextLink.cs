namespace Tamsel.Engine;

/// <summary>The part of a text between link tags.</summary>
/// <param name="First">The index of its first character in <see cref="TextInfo.Characters"/>.</param>
public readonly record struct TextLink(string Id, int First, int Count);
