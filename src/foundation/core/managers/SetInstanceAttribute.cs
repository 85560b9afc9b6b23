/// <summary>A static field that holds the one live object of its class; whoever manages that object sets and clears it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SetInstanceAttribute : Attribute;
