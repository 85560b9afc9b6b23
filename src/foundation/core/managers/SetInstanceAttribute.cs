/// <summary>Marks a static field that holds the live manager of its class. <see cref="ManagerBase"/> sets and clears it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SetInstanceAttribute : Attribute;
