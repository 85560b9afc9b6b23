/*
 * Forwards reads and writes to a member of a component, found by reflection from Path.
 * Blackboard.Find calls Bind first to supply the object; Find then resolves class and member on
 * first use and keeps them. Without an object or a member, reads give null and writes do nothing.
 */
using System.Reflection;

namespace Tamsel.Engine;

/// <summary>A variable whose value is a public field or property of a component on the same object.</summary>
public sealed class BoundVariable : BlackboardVariable
{
    private const BindingFlags Visible = BindingFlags.Instance | BindingFlags.Public;

    /// <summary>The component's class and the name of the field or property, such as "Light.Intensity".</summary>
    public string Path = "";

    private SceneObject? _object;
    private Type? _class;
    private MemberInfo? _member;

    public override Type Type => Find() switch
    {
        FieldInfo known => known.FieldType,
        PropertyInfo known => known.PropertyType,
        _ => typeof(object),
    };

    public override object? Boxed
    {
        // Find must stand first in the pair, because it sets the class that Component needs. The
        // setter relies on the same order.
        get => (Find(), Component) switch
        {
            (FieldInfo known, { } component) => known.GetValue(component),
            (PropertyInfo known, { } component) => known.GetValue(component),
            _ => null,
        };
        set
        {
            switch (Find(), Component)
            {
                case (FieldInfo known, { } component): known.SetValue(component, value); break;
                case (PropertyInfo known, { } component): known.SetValue(component, value); break;
            }
        }
    }

    /// <summary>
    /// Looked up at each access, so only the class is remembered, not the component.
    /// </summary>
    private object? Component => _class is null ? null : _object.OrNull()?.Get(_class);

    private MemberInfo? Find()
    {
        // Only success is remembered: later changes to Path have no effect, while a failed search
        // is repeated and logged each time.
        if (_member is not null)
            return _member;
        // "Light.Intensity" splits at 5 into "Light" and ".Intensity", whose dot is trimmed.
        // Without a dot the class name is empty.
        int dot = Math.Max(Path.LastIndexOf('.'), 0);
        _class = TypeRegistry.Find<Component>(Path[..dot]);
        string name = Path[dot..].TrimStart('.');
        _member = (MemberInfo?)_class?.GetField(name, Visible) ?? _class?.GetProperty(name, Visible);
        if (_member is null)
            Log.Error($"The variable \"{Name}\" needs the path of a component's field, such as \"Light.Intensity\", but has \"{Path}\".", _object);
        return _member;
    }

    internal void Bind(SceneObject owner) => _object = owner;
}
