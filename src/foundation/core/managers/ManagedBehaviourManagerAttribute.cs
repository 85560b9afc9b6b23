/// <summary>Names the manager that drives the behaviours of a class and of its subclasses.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ManagedBehaviourManagerAttribute(string managerName) : Attribute
{
    public readonly string managerName = managerName;
}
