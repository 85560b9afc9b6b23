namespace Tamsel.Engine;

/// <summary>
/// On a private field: content can set the field, and copies and JSON include it. Public fields don't need this mark.
/// On a class or struct: fields and lists of this type are authored too, as records of their own authored fields.
/// Fields whose type is a class without this mark can only be set by code.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Marks a public field that content can't set and that copies and JSON leave out.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RuntimeAttribute : Attribute;

/// <summary>A former name of the field. Content that still uses this name sets the field.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class FormerlyAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>
/// Marks a method or property setter that wired events, clip events and timelines may call by name.
/// It takes no argument or one: bool, int, float, string, an enumeration, a vector, a colour or an engine object.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CallableAttribute : Attribute;

/// <summary>Names a component that this one needs. If the object doesn't have it, it is added first.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(Type component) : Attribute
{
    public Type Component { get; } = component;
}

/// <summary>When <see cref="Behaviour.OnLateUpdate"/> of this class runs, compared to other classes: lowest first. The default is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LateOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}

/// <summary>When a static method marked with <see cref="AtStartAttribute"/> runs.</summary>
public enum StartMoment { Earliest, BeforeFirstScene, AfterFirstScene }

/// <summary>A static method without arguments that runs once each time the engine starts.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class AtStartAttribute(StartMoment moment) : Attribute
{
    public StartMoment Moment { get; } = moment;
}
