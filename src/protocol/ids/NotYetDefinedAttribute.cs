/// <summary>
/// On a constant of a <c>…DefDefines</c> class: the content doesn't have this definition yet, and code that asks for it copes with
/// that. The builder reports when the mark can go.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotYetDefinedAttribute : Attribute;
