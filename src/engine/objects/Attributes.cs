namespace Tamsel.Engine;

/// <summary>A private field that content sets. Public fields are authored without it.</summary>
[AttributeUsage(AttributeTargets.Field)]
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

/// <summary>A method that wired events, clip events and timelines may name.</summary>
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
