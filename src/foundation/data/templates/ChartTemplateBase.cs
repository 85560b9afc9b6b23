using System.Reflection;
using System.Security.Cryptography;

/// <summary>
/// A kind of def: its fields name the class of the def and its components. Values do not count. Texts of the format tell
/// whether a def was written when its kind looked otherwise.
/// </summary>
public abstract class ChartTemplateBase
{
    private const BindingFlags AllFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Dictionary<string, Type?> _templateConstructorDict = [];
    private string? _localFormatHash;

    /// <summary>Texts that fit what is typed, with what is shown for each; none if the kind has no suggestions.</summary>
    public virtual List<(string Value, string Display)>? GetSuggestions() => null;

    /// <summary>A new template of a class; none for a name that is no template's.</summary>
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

    // --- Format -------------------------------------------------------------------------------------------------

    /// <summary>Equal for two runs of the program as long as no field has changed.</summary>
    public string LocalFormatHash => _localFormatHash ??= Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(BuildFormat())));

    /// <summary>A line for each field, with those of every class below the first field that has it.</summary>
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

    private static bool IsStored(FieldInfo part) => !part.IsDefined(typeof(RuntimeAttribute)) && !part.FieldType.Name.StartsWith("Action`", StringComparison.Ordinal)
        && (part.IsPublic || part.IsDefined(typeof(AuthoredAttribute)));
}
