using System.Reflection;
using System.Security.Cryptography;

/// <summary>
/// Base of all templates. A template describes a kind of def: the types of its fields are the components of such a def. The
/// fields never hold values.
/// </summary>
public abstract class ChartTemplateBase
{
    private const BindingFlags AllFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Dictionary<string, Type?> _templateConstructorDict = [];
    private string? _localFormatHash;

    /// <summary>What the tool asks a developer before it makes a def of this template.</summary>
    public virtual IEnumerable<CreationField> OnCreateGUI() => [];

    /// <summary>
    /// Defs that may do instead of a new one, after what the developer has typed so far: the id, and the text shown for it. Null if there are
    /// none.
    /// </summary>
    public virtual List<(string Value, string Display)>? GetSuggestions() => null;

    /// <summary>Prepares a new def of this template: sets what all of them have in common.</summary>
    public virtual void OnCreated(PropertyEditor.DefEntry entry) { }

    /// <summary>A def that had another template has got this one.</summary>
    public virtual void OnChangeTemplate(PropertyEditor.DefEntry entry) { }

    /// <summary>Stands before the def's name in its full name.</summary>
    public virtual string DefNamePrefix(PropertyEditor.DefEntry entry) => "";

    /// <summary>Creates a template by the name of its class; null if there is no such template.</summary>
    [NotYetUsed("For editing tools that know a template only by name.")]
    public static ChartTemplateBase? ConstructTemplate(string typeName)
    {
        if (!_templateConstructorDict.TryGetValue(typeName, out var type))
        {
            type = TypeRegistry.Find<ChartTemplateBase>(typeName);
            if (type is null)
            {
                Dbg.LogError($"#Template# {typeName} type not found");
                return null;
            }
            _templateConstructorDict[typeName] = type = type.IsAbstract ? null : type;
        }
        if (type is not null)
            return (ChartTemplateBase)Activator.CreateInstance(type, nonPublic: true)!;
        Dbg.LogError($"#Template# {typeName} constructor not found");
        return null;
    }

    /// <summary>
    /// Changes when a field of the template or of its components changes. Tools use it to find defs in an older format.
    /// </summary>
    public string LocalFormatHash => _localFormatHash ??= Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(BuildFormat())));

    /// <summary>Lists all fields, one per line. The fields of a class follow the first field of that class.</summary>
    public string BuildFormat()
    {
        var text = new StringBuilder();
        var expanded = new HashSet<Type>();
        foreach (var part in GetType().GetFields(AllFields))
            Add(part, text, expanded);
        return text.ToString();
    }

    private static void Add(FieldInfo part, StringBuilder text, HashSet<Type> expanded)
    {
        text.Append(part.FieldType.Name).Append(' ').Append(part.Name).Append('\n');
        if (!expanded.Add(part.FieldType) || part.FieldType.IsPrimitive || part.FieldType == typeof(string) || part.FieldType.IsGenericType)
            return;
        foreach (var inner in part.FieldType.GetFields(AllFields).Where(IsStored))
            Add(inner, text, expanded);
    }

    private static bool IsStored(FieldInfo part) =>
        !part.IsDefined(typeof(RuntimeAttribute))
        && !part.FieldType.Name.StartsWith("Action`", StringComparison.Ordinal)
        && (part.IsPublic || part.IsDefined(typeof(AuthoredAttribute)));
}
