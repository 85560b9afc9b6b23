/*
 * Holds the console's tables and fills them by reflection. InitDebugConsole scans the loaded
 * assemblies for static members with attributes, then registers the objects that waited. After
 * that, AddDebugButtons scans an object at once and RemoveDebugButtons drops its entries.
 * Attributes marked Persistent are taken by the static scan and the others by the scan of objects,
 * so a member is not listed by both. Buttons and fields are kept per owner, commands by name, and
 * events tell listeners about changes.
 */
using System.Reflection;

namespace Kx.Debug;

/// <summary>
/// The commands, buttons and fields of the developer console. They are attributes on members all over the game. Before the console is
/// switched on, objects that register themselves are only remembered.
/// </summary>
public static partial class DebugConsole
{
    private const string Reason = "The game marks its members with ConsoleCommand, DebugButton and DebugField.";
    /// <summary>
    /// Has neither Static nor Instance, so callers must add at least one of them, or reflection
    /// finds nothing. DeclaredOnly keeps inherited members out, so that a walk over types meets
    /// each member just once.
    /// </summary>
    private const BindingFlags OfType = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// The key is the registered object, or a type where there is no owner; ListOf chooses it.
    /// </summary>
    private static readonly Dictionary<object, List<ConsoleMethodInfo>> _buttonMethods = [];
    private static readonly Dictionary<object, List<ConsoleFieldInfo>> _buttonFields = [];
    /// <summary>
    /// Case counts: "Help" and "help" are two commands.
    /// </summary>
    private static readonly Dictionary<string, ConsoleMethodInfo> _methods = new(StringComparer.Ordinal);

    /// <summary>Objects that registered themselves before the console was switched on.</summary>
    private static readonly HashSet<object> _waiting = [];

    /// <summary>
    /// Raised for the commands that InitDebugConsole finds too. Whoever subscribes later has to
    /// read Methods for those already present.
    /// </summary>
    public static event Action<ConsoleMethodInfo>? OnCommandAdded;
    public static event Action<ConsoleMethodInfo>? OnCommandRemoved;
    public static event Action? OnDebugMethodsChanged;

    public static bool IsOn { get; private set; }

    /// <summary>The buttons of each object that registered itself. Those of static methods belong to <see cref="object"/>'s type.</summary>
    public static IReadOnlyDictionary<object, List<ConsoleMethodInfo>> ButtonMethods => _buttonMethods;

    /// <summary>
    /// A live view of the table, not a copy. Registering an object while enumerating it breaks the
    /// enumeration.
    /// </summary>
    public static IReadOnlyDictionary<object, List<ConsoleFieldInfo>> ButtonFields => _buttonFields;
    public static IReadOnlyDictionary<string, ConsoleMethodInfo> Methods => _methods;

    /// <summary>Switches the console on, and finds the commands, buttons and fields of static members.</summary>
    public static void InitDebugConsole()
    {
        if (IsOn)
            return;
        // Must come before the scans: AddCommand does nothing while this is false, and
        // AddDebugButtons would add to _waiting while the loop below runs through it, which
        // throws.
        IsOn = true;
        // Sees only assemblies that are loaded by now.
        foreach (var type in AppDomain.CurrentDomain.GetAssemblies().Where(IsOurs).SelectMany(static assembly => assembly.GetTypes()))
            AddStatic(type);
        foreach (object target in _waiting)
            AddDebugButtons(target);
        _waiting.Clear();
    }

    /// <summary>
    /// An assembly counts if it is this one or refers to it. Others can't use the attributes, so
    /// scanning them would be wasted time.
    /// </summary>
    private static bool IsOurs(Assembly assembly) => assembly == typeof(DebugConsole).Assembly
        || assembly.GetReferencedAssemblies().Any(static name => name.Name == typeof(DebugConsole).Assembly.GetName().Name);

    private static void AddStatic(Type type)
    {
        // Members of an open generic type can't be called or read, because its type arguments are
        // not known.
        if (type.ContainsGenericParameters)
            return;
        foreach (var method in type.GetMethods(OfType | BindingFlags.Static))
        {
            foreach (var command in method.GetCustomAttributes<ConsoleCommandAttribute>())
                AddCommand(command.Command, command.Description, method, null);
            if (method.GetCustomAttribute<DebugButtonAttribute>() is { Persistent: true } button)
                AddDebugButtonMethod(method, button, null, null);
        }
        foreach (var field in type.GetFields(OfType | BindingFlags.Static))
        {
            if (field.GetCustomAttribute<DebugFieldAttribute>() is { Persistent: true } shown)
                AddDebugButtonField(field, shown, null, null);
        }
        foreach (var property in type.GetProperties(OfType | BindingFlags.Static))
        {
            if (property.GetCustomAttribute<DebugFieldAttribute>() is { Persistent: true } shown)
                AddDebugButtonField(property, shown, null, null);
        }
    }

    /// <summary>Lists the buttons and fields of an object until <see cref="RemoveDebugButtons"/> is called.</summary>
    public static void AddDebugButtons(object inObject)
    {
        // Repeated calls do no harm, as the set keeps an object once. InitDebugConsole calls this
        // method again for each of them.
        if (!IsOn)
            _waiting.Add(inObject);
        // An object that already has a list is not scanned again, which would double its entries.
        if (!IsOn || _buttonMethods.ContainsKey(inObject) || _buttonFields.ContainsKey(inObject))
            return;
        // Climbs through the base types, because private members of a base type are not found
        // through the derived one. It stops at the first type from a foreign assembly.
        for (var type = inObject.GetType(); type is not null && IsOurs(type.Assembly); type = type.BaseType)
        {
            foreach (var method in type.GetMethods(OfType | BindingFlags.Static | BindingFlags.Instance))
            {
                // A static method is called without an object but is still listed under this one,
                // and so disappears with it.
                if (method.GetCustomAttribute<DebugButtonAttribute>() is { Persistent: false } button)
                    AddDebugButtonMethod(method, button, method.IsStatic ? null : inObject, inObject);
            }
            foreach (var field in type.GetFields(OfType | BindingFlags.Instance))
            {
                if (field.GetCustomAttribute<DebugFieldAttribute>() is { Persistent: false } shown)
                    AddDebugButtonField(field, shown, inObject, inObject);
            }
            foreach (var property in type.GetProperties(OfType | BindingFlags.Instance))
            {
                if (property.GetCustomAttribute<DebugFieldAttribute>() is { Persistent: false } shown)
                    AddDebugButtonField(property, shown, inObject, inObject);
            }
        }
        OnDebugMethodsChanged?.Invoke();
    }

    public static void RemoveDebugButtons(object inId)
    {
        _waiting.Remove(inId);
        // The single | is needed: with || the fields would stay whenever buttons had been removed.
        if (_buttonMethods.Remove(inId) | _buttonFields.Remove(inId))
            OnDebugMethodsChanged?.Invoke();
    }

    /// <summary>Adds a button that calls something else than a marked method.</summary>
    [NotYetUsed(Reason)]
    public static void AddDebugButton<T>(T inDelegate, string inButtonText, object inId, string inButtonGroup, bool inCloseOnClick = false)
        where T : Delegate
    {
        // Nothing is remembered while the console is off. If inId also has marked members, call
        // AddDebugButtons first, since it skips an id that already has a list.
        if (!IsOn)
            return;
        var attribute = new DebugButtonAttribute(inButtonText, inButtonGroup, inCloseOnClick: inCloseOnClick);
        // The delegate's target is the object to call, while inId only decides under whom the
        // button is listed and removed.
        AddDebugButtonMethod(inDelegate.Method, attribute, inDelegate.Target, inId);
        OnDebugMethodsChanged?.Invoke();
    }

    /// <summary>
    /// Unlike AddCommand, this accepts any parameter types.
    /// </summary>
    private static void AddDebugButtonMethod(MethodInfo inMethod, DebugButtonAttribute inAttribute, object? inTarget, object? inId)
    {
        Type[] parameters = [.. inMethod.GetParameters().Select(static parameter => parameter.ParameterType)];
        string signature = Signature(inAttribute.Name, "", inMethod, parameters);
        ListOf(_buttonMethods, inTarget, inId)
            .Add(new ConsoleMethodInfo(inMethod, parameters, inTarget, signature, inAttribute.Name, inAttribute.Group, inAttribute.CloseOnClick));
    }

    /// <summary>Shows a member that has no attribute.</summary>
    [NotYetUsed(Reason)]
    public static void AddDebugField(string inFieldName, object inTarget, string inFieldText, object inId, string inGroup, bool inReadonly)
    {
        if (!IsOn)
            return;
        var attribute = new DebugFieldAttribute(inFieldText, inGroup, inReadonly);
        // Without DeclaredOnly, inherited members are found too, except private ones of base
        // types.
        const BindingFlags all = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance;
        if (inTarget.GetType().GetField(inFieldName, all) is { } field)
            AddDebugButtonField(field, attribute, inTarget, inId);
        else if (inTarget.GetType().GetProperty(inFieldName, all) is { } property)
            AddDebugButtonField(property, attribute, inTarget, inId);
        else
            Dbg.LogError($"{inFieldName} does not exist in {inTarget.GetType().Name}");
        OnDebugMethodsChanged?.Invoke();
    }

    /// <summary>
    /// A field whose type has no parser is left out without a message. The check stands before
    /// ListOf, which would otherwise leave an empty list for the owner.
    /// </summary>
    public static void AddDebugButtonField(FieldInfo inField, DebugFieldAttribute inAttribute, object? inTarget, object? inId)
    {
        string label = Label(inAttribute, inField);
        if (parseFunctions.ContainsKey(inField.FieldType))
            ListOf(_buttonFields, inTarget, inId).Add(new(inField, inTarget, label, inAttribute.Group, inAttribute.Readonly));
    }

    public static void AddDebugButtonField(PropertyInfo inProperty, DebugFieldAttribute inAttribute, object? inTarget, object? inId)
    {
        string label = Label(inAttribute, inProperty);
        if (parseFunctions.ContainsKey(inProperty.PropertyType))
            ListOf(_buttonFields, inTarget, inId).Add(new(inProperty, inTarget, label, inAttribute.Group, inAttribute.Readonly));
    }

    private static string Label(DebugFieldAttribute attribute, MemberInfo member) => attribute.Name.Length > 0 ? attribute.Name : member.Name;

    /// <summary>
    /// Finds or creates the owner's list. Persistent static members come with neither owner nor
    /// target and so share the key typeof(object). With a target but no owner, the target's type is
    /// the key.
    /// </summary>
    private static List<T> ListOf<T>(Dictionary<object, List<T>> table, object? target, object? owner)
    {
        object key = owner ?? target?.GetType() ?? typeof(object);
        if (!table.TryGetValue(key, out var list))
            table[key] = list = [];
        return list;
    }
}
