/*
 * Reads and writes one member by reflection and hides from its callers whether that member is a
 * field or a property.
 */
using System.Reflection;

namespace Kx.Debug;

/// <summary>A field or property that the developer console shows.</summary>
public sealed class ConsoleFieldInfo
{
    /// <summary>
    /// Each constructor sets just one of these two. Type, GetValue and SetValue therefore use the
    /// property when _field is null.
    /// </summary>
    private readonly FieldInfo? _field;
    private readonly PropertyInfo? _property;

    public ConsoleFieldInfo(FieldInfo field, object? instance, string name, string group, bool isReadonly) =>
        (_field, Instance, Name, Group, Readonly) = (field, instance, name, group, isReadonly || field.IsInitOnly || field.IsLiteral);

    public ConsoleFieldInfo(PropertyInfo property, object? instance, string name, string group, bool isReadonly) =>
        (_property, Instance, Name, Group, Readonly) = (property, instance, name, group, isReadonly || !property.CanWrite);

    public string Name { get; }
    public string Group { get; }
    public object? Instance { get; }
    public bool Readonly { get; }
    public Type Type => _field?.FieldType ?? _property!.PropertyType;

    public object? GetValue() => _field is null ? _property!.GetValue(Instance) : _field.GetValue(Instance);

    /// <summary>
    /// Does not look at Readonly, so a caller has to check that first. The value must suit Type, or
    /// reflection throws.
    /// </summary>
    public void SetValue(object? value)
    {
        if (_field is null)
            _property!.SetValue(Instance, value);
        else
            _field.SetValue(Instance, value);
    }
}
