namespace Tamsel.Engine;

/// <summary>For text fields. Content gives the name of a file beside its own, and the field gets the text of that file.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SideFileAttribute : Attribute;
