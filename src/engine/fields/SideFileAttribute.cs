namespace Tamsel.Engine;

/// <summary>On a text field: content names a file beside its own, and the field gets what the file holds.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SideFileAttribute : Attribute;
