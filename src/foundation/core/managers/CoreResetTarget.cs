/// <summary>A static method without arguments that clears what a core reset must not leave behind.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CoreResetTarget : Attribute;
