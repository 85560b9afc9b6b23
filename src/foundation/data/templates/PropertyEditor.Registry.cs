/*
 * Finds the templates and components among the registered types by their attributes, and looks
 * them up by class name. The lists are built on first use and kept in static fields, so they do
 * not pick up types registered later. Template lookups go through ChartTemplates, while the table
 * of searches is built from ChartDefComponents. Callers get the cached collections themselves, so
 * changing one changes it for everybody.
 */
using System.Reflection;

/// <summary>
/// What tools for authoring definitions need: all templates, all components and the searches that components offer.
/// </summary>
public static partial class PropertyEditor
{
    private static List<ChartTemplate>? _chartTemplates;
    private static List<ChartDefComponent>? _chartDefComponents;
    private static Dictionary<string, (Type type, MethodInfo methodInfo)>? _chartDefComponentSearchMethods;
    /// <summary>
    /// The key is the type together with the member's name, since different types can have members
    /// of the same name.
    /// </summary>
    private static readonly Dictionary<(Type, string), List<Attribute>> _cachedCustomAttributes = [];
    private static NoTemplate? _cachedNoTemplate;
    private static MissingTemplate? _cachedMissingTemplate;

    /// <summary>A component that defs can have.</summary>
    public class ChartDefComponent(Type type)
    {
        public readonly Type type = type;
        /// <summary>
        /// Not null for types from ChartDefComponents, which checks for the attribute first. Anyone
        /// else who creates one must pass a type that has it, because sorting and display rely on
        /// the label.
        /// </summary>
        public readonly ChartComponentAttribute attribute = type.GetCustomAttribute<ChartComponentAttribute>()!;
    }

    /// <summary>All templates, sorted by label.</summary>
    public static List<ChartTemplate> ChartTemplates() => _chartTemplates ??= [.. TypeRegistry.All
        .Where(type => type.Name.Contains("Template") && type.IsDefined(typeof(ChartTemplateAttribute), false))
        .Select(type => new ChartTemplate(type)).OrderBy(template => template.attribute.label, StringComparer.Ordinal)];

    /// <summary>
    /// Finds a template by the name of its class. An empty name gives <see cref="NoTemplate"/>, an unknown one
    /// <see cref="MissingTemplate"/>.
    /// </summary>
    public static ChartTemplate GetChartTemplate(string? name)
    {
        // Null and "" both become "NoTemplate", so only a name that was given and is unknown leads
        // to MissingTemplate.
        name = string.IsNullOrEmpty(name) ? nameof(NoTemplate) : name;
        if (Find(name) is { } template)
            return template;
        if (Find(nameof(MissingTemplate)) is { } missing)
            return missing;
        LogError($"Chart template {name} not found, and MissingTemplate is missing too!");
        // The last resort, so that callers need not check for null. It needs at least one template
        // in the list.
        return ChartTemplates()[0];

        // Compares the class name alone, without namespace, and upper and lower case count.
        static ChartTemplate? Find(string name) => ChartTemplates().Find(template => template.templateType.Name == name);
    }

    /// <summary>
    /// If the lookup falls back to another template, the cast gives null. Nothing is cached then,
    /// and the next call searches again.
    /// </summary>
    public static NoTemplate? CachedNoTemplate() => _cachedNoTemplate ??= GetChartTemplate(nameof(NoTemplate)).templateInstance as NoTemplate;
    public static string? CachedNoTemplateHash() => CachedNoTemplate()?.LocalFormatHash;

    public static MissingTemplate? CachedMissingTemplate() =>
        _cachedMissingTemplate ??= GetChartTemplate(nameof(MissingTemplate)).templateInstance as MissingTemplate;

    public static string? CachedMissingTemplateHash() => CachedMissingTemplate()?.LocalFormatHash;

    /// <summary>All components that defs can have, sorted by label.</summary>
    public static List<ChartDefComponent> ChartDefComponents() => _chartDefComponents ??= [.. TypeRegistry.All
        .Where(type => type.IsDefined(typeof(ChartComponentAttribute), false))
        .Select(type => new ChartDefComponent(type)).OrderBy(component => component.attribute.label, StringComparer.Ordinal)];

    /// <summary>
    /// Gives null for an empty or unknown name, so callers must check, unlike with
    /// GetChartTemplate.
    /// </summary>
    public static ChartDefComponent? GetChartDefComponent(string? name) =>
        string.IsNullOrEmpty(name) ? null : ChartDefComponents().Find(component => component.type.Name == name);

    /// <summary>The searches that components offer, by name, such as "Availability/Available Now".</summary>
    public static Dictionary<string, (Type type, MethodInfo methodInfo)> ChartDefComponentSearchMethods()
    {
        if (_chartDefComponentSearchMethods is not null)
            return _chartDefComponentSearchMethods;
        _chartDefComponentSearchMethods = [];
        // DefComponent is put in front by hand, so that the searches declared on the base class
        // are listed as well.
        foreach (var type in ChartDefComponents().Select(component => component.type).Prepend(typeof(DefComponent)))
        {
            // For example, ImageDefComponent becomes "Image", and its searches are named "Image/"
            // plus their label.
            string owner = type == typeof(DefComponent) ? "All" : type.Name.Replace(nameof(DefComponent), "");
            // These flags leave out static methods inherited from a base class, so the searches of
            // DefComponent appear under "All" and not again under each component.
            foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            {
                // A method can have several search attributes, and each gives an entry of its own.
                // If two entries have the same name, the first one stays.
                foreach (var search in method.GetCustomAttributes<ChartSearchAttribute>())
                    _chartDefComponentSearchMethods.TryAdd($"{owner}/{search.label}", (type, method));
            }
        }
        return _chartDefComponentSearchMethods;
    }

    [NotYetUsed("The game's tool uses Type.Name.")]
    public static string FastTypeName(Type type) => type.Name;

    /// <summary>The attributes of a field or method.</summary>
    public static List<Attribute> FastCustomAttributes(Type type, string member)
    {
        if (!_cachedCustomAttributes.TryGetValue((type, member), out var attributes))
        {
            const BindingFlags all = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
            // Overloads share a name, so their attributes end up in one list. An unknown member
            // gives an empty list, which is cached as well.
            _cachedCustomAttributes[(type, member)] = attributes = [.. type.GetMember(member, all).SelectMany(found => found.GetCustomAttributes())];
        }
        return attributes;
    }

    internal static void LogError(string text) => Dbg.LogError($"#PropertyEditor# {text}");
}
