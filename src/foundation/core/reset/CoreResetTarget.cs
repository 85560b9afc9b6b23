/// <summary>Marks a static method without arguments that a core reset calls to clear static state.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CoreResetTarget : Attribute;
