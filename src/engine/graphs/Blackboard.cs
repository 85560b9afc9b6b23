/*
 * Stores named variables in a list and gives typed access to them. Get, Set and Has all go through
 * Find, which ties a bound variable to this object before anyone reads or writes it. If the
 * requested type differs from the variable's own, Convert bridges the two.
 */
using System.Globalization;

namespace Tamsel.Engine;

/// <summary>Holds the variables of an object.</summary>
public sealed class Blackboard : Component
{
    public List<BlackboardVariable> Variables = [];

    /// <summary>
    /// Searches in list order, so the first of several variables with the same name wins.
    /// </summary>
    public BlackboardVariable? Find(string name)
    {
        foreach (var variable in Variables)
        {
            if (variable.Name != name)
                continue;
            (variable as BoundVariable)?.Bind(SceneObject);
            return variable;
        }
        return null;
    }

    public bool Has(string name) => Find(name) is not null;

    /// <summary>The value, converted if it has another type. Default if there is no such variable or the conversion is impossible.</summary>
    public T? Get<T>(string name) => Find(name) switch
    {
        BlackboardVariable<T> same => same.Value,
        { } other => Convert(other.Boxed, typeof(T)) is T value ? value : default,
        null => default,
    };

    /// <summary>Sets a variable. Adds it if it does not exist.</summary>
    public void Set<T>(string name, T? value)
    {
        switch (Find(name))
        {
            // An exact type match skips boxing and conversion. A BoundVariable never matches here,
            // so it goes through Boxed.
            case BlackboardVariable<T> same:
                same.Value = value;
                break;
            // Convert returns null both for a null value and for failure. The first test therefore
            // lets null into reference types, while null for a value type ends in the error below.
            case { } other when value is null && !other.Type.IsValueType || Convert(value, other.Type) is not null:
                other.Boxed = Convert(value, other.Type);
                break;
            case { } other:
                Log.Error($"The variable \"{name}\" of {Path} is a {other.Type.Name} and cannot hold a {typeof(T).Name}.");
                break;
            case null:
                // The first Set fixes the type. After Set("x", 1), setting 2.7f stores the int 3.
                Variables.Add(new BlackboardVariable<T> { Name = name, Value = value });
                break;
        }
    }

    private static object? Convert(object? value, Type type)
    {
        if (value is null || type.IsInstanceOfType(value))
            return value;
        if (value is SceneObject sceneObject && type.IsAssignableTo(typeof(Component)))
            return sceneObject.Get(type);
        if (value is Component component && type == typeof(SceneObject))
            return component.SceneObject;
        if (type == typeof(string))
            return System.Convert.ToString(value, CultureInfo.InvariantCulture);
        // Numbers become enum values by way of int, but names are not parsed.
        if (type.IsEnum)
            return value is IConvertible and not string
                ? Enum.ToObject(type, System.Convert.ToInt32(value, CultureInfo.InvariantCulture))
                : null;
        // Strings are excluded, so the text "5" does not turn into a number.
        return value is IConvertible and not string && type.IsPrimitive
            ? System.Convert.ChangeType(value, type, CultureInfo.InvariantCulture)
            : null;
    }
}
