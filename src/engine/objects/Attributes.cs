namespace Tamsel.Engine;

/// <summary>
/// On a private field: content sets it, copies and JSON hold it. Public fields are authored without it.
/// On a class or struct: fields and lists of this type are authored, as records of their own authored fields.
/// A field whose type is a plain class without this mark belongs to the program alone.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>A public field that content does not set, that is not copied and not written as JSON.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RuntimeAttribute : Attribute;

/// <summary>The name a field had before; content that still uses it is read as this field.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class FormerlyAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>
/// A method, or the setter of a property, that wired events, clip events and timelines may name.
/// It takes nothing, or one value: bool, int, float, string, an enumeration, a vector, a colour or an engine object.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CallableAttribute : Attribute;

/// <summary>A component that brings others along: they are added before it where they are missing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(Type component) : Attribute
{
    public Type Component { get; } = component;
}

/// <summary>Place of a class in the late pass; classes without one run first, at 0.</summary>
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
