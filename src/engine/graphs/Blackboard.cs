using System.Globalization;
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A named value that graphs and code share.</summary>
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
        set => Value = (T?)value;
    }
}

// What content can declare. Code adds variables of any type.
public sealed class BoolVariable : BlackboardVariable<bool>;
public sealed class IntVariable : BlackboardVariable<int>;
public sealed class FloatVariable : BlackboardVariable<float>;
public sealed class TextVariable : BlackboardVariable<string>;
public sealed class VectorVariable : BlackboardVariable<Vector3>;
public sealed class ColorVariable : BlackboardVariable<Color>;
public sealed class ObjectVariable : BlackboardVariable<SceneObject>;
public sealed class ObjectsVariable : BlackboardVariable<List<SceneObject>>;
public sealed class TextsVariable : BlackboardVariable<List<string>>;

/// <summary>The variables of an object.</summary>
public sealed class Blackboard : Component
{
    public List<BlackboardVariable> Variables = [];

    public BlackboardVariable? Find(string name)
    {
        foreach (var variable in Variables)
        {
            if (variable.Name == name)
                return variable;
        }
        return null;
    }

    public bool Has(string name) => Find(name) is not null;

    /// <summary>The value, turned into the type asked for where that can be; without such a variable the type's usual one.</summary>
    public T? Get<T>(string name) => Find(name) switch
    {
        BlackboardVariable<T> same => same.Value,
        { } other => Convert(other.Boxed, typeof(T)) is T value ? value : default,
        null => default,
    };

    /// <summary>Sets a variable and adds it if there is none of that name yet.</summary>
    public void Set<T>(string name, T? value)
    {
        switch (Find(name))
        {
            case BlackboardVariable<T> same:
                same.Value = value;
                break;
            case { } other when value is null && !other.Type.IsValueType || Convert(value, other.Type) is not null:
                other.Boxed = Convert(value, other.Type);
                break;
            case { } other:
                Log.Error($"The variable \"{name}\" of {Path} is a {other.Type.Name} and cannot hold a {typeof(T).Name}.");
                break;
            case null:
                Variables.Add(new BlackboardVariable<T> { Name = name, Value = value });
                break;
        }
    }

    private static object? Convert(object? value, Type type)
    {
        if (value is null || type.IsInstanceOfType(value))
            return value;
        if (value is SceneObject place && type.IsAssignableTo(typeof(Component)))
            return place.Get(type);
        if (value is Component part && type == typeof(SceneObject))
            return part.SceneObject;
        if (type == typeof(string))
            return System.Convert.ToString(value, CultureInfo.InvariantCulture);
        if (type.IsEnum)
            return value is IConvertible and not string ? Enum.ToObject(type, System.Convert.ToInt32(value, CultureInfo.InvariantCulture)) : null;
        return value is IConvertible and not string && type.IsPrimitive ? System.Convert.ChangeType(value, type, CultureInfo.InvariantCulture) : null;
    }
}
