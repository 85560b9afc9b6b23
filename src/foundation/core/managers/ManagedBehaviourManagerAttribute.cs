/// <summary>Names the manager that calls the behaviours of a class and its subclasses.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ManagedBehaviourManagerAttribute(string managerName) : Attribute
{
    public readonly string managerName = managerName;
}
