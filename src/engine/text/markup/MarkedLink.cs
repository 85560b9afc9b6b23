namespace Tamsel.Engine;

/// <summary>The part of a text between link tags. The indexes don't count tags.</summary>
internal record struct MarkedLink(string Id, int Start, int End);
