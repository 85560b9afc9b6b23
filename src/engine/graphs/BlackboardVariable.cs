/*
 * Pairs a name with a value that can be reached in two ways. Code that knows the type uses Value
 * directly; code that learns it only at run time uses Type and Boxed.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A named value for graphs and code.</summary>
[Authored]
public abstract class BlackboardVariable
{
    public string Name = "";

    public abstract Type Type { get; }
    public abstract object? Boxed { get; set; }
}

[Authored]
public class BlackboardVariable<T> : BlackboardVariable
{
    public T? Value;

    public override Type Type => typeof(T);

    public override object? Boxed
    {
        get => Value;
        // This cast unboxes and does not convert: a boxed int put into a float variable throws.
        // Blackboard.Set therefore converts to Type before it assigns.
        set => Value = (T?)value;
    }
}

// The types that content can use. Code can also add variables of other types.
public sealed class BoolVariable : BlackboardVariable<bool>;
public sealed class IntVariable : BlackboardVariable<int>;
public sealed class FloatVariable : BlackboardVariable<float>;
public sealed class TextVariable : BlackboardVariable<string>;
public sealed class VectorVariable : BlackboardVariable<Vector3>;
public sealed class ColorVariable : BlackboardVariable<Color>;
public sealed class ObjectVariable : BlackboardVariable<SceneObject>;
public sealed class ObjectsVariable : BlackboardVariable<List<SceneObject>>;
public sealed class TextsVariable : BlackboardVariable<List<string>>;
