// Attributes on classes and methods of definitions. The builder and authoring tools find them by these.

/// <summary>Marks a component that can be added to a def.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public class ChartComponentAttribute(string label) : Attribute
{
    public readonly string label = label;
}

/// <summary>
/// Marks a component that stands for nothing while it has its first values. The authoring tool shows it for every definition of a template,
/// but the game doesn't get it then.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ChartOptionalAttribute : Attribute;

/// <summary>Marks a template, which describes a kind of def. The types of its fields are the components of a new def.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public class ChartTemplateAttribute(string label, string category, params string[] charts) : Attribute
{
    public readonly string label = label;
    public readonly string category = category.Length == 0 || category.EndsWith('/') ? category : category + "/";
    public readonly string[] charts = charts;
}

/// <summary>Marks a static method that tells whether a component matches a search text.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public class ChartSearchAttribute(string label) : Attribute
{
    public readonly string label = label;
}

/// <summary>Base of the elements that a template adds to its form in the authoring tool.</summary>
[AttributeUsage(AttributeTargets.Method)]
public abstract class TemplateDrawableAttribute : Attribute
{
    private bool _labelWasSet;
    private string _label = "";

    public string Label
    {
        get => _label;
        set => (_label, _labelWasSet) = (value, true);
    }

    public bool LabelWasSet => _labelWasSet;
    public float Width { get; set; } = 150;
    public string? VisibleBoolName { get; set; }
    public bool VisibleWhenBoolEquals { get; set; } = true;

    [NotYetUsed("For editing tools that draw fields themselves.")]
    public virtual void DrawInInspector() { }

    [NotYetUsed("For editing tools that draw fields themselves.")]
    public virtual void DrawInSelectorList() => DrawInInspector();
}

public class TemplateButtonAttribute(string label) : TemplateDrawableAttribute
{
    public readonly string label = label;
}

/// <summary>Declares a column that a chart has beside id, name and components. Content writes it as an attribute of the def.</summary>
/// <param name="name">The column's name.</param>
/// <param name="separator">Stands between the values, if the column holds a list.</param>
/// <param name="listsDefs">The values are the name of a table, then defs of that table.</param>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public class ChartColumnAttribute(string name, char separator = '\0', bool listsDefs = false) : Attribute
{
    public readonly string name = name;
    public readonly char separator = separator;
    public readonly bool listsDefs = listsDefs;
}

/// <summary>Gives the usual def of a chart a short form in content: one element, whose attributes are those of the component.</summary>
/// <param name="element">The element's name, such as "Text".</param>
/// <param name="component">The def's only component.</param>
/// <param name="template">The name of the def's template.</param>
[AttributeUsage(AttributeTargets.Class)]
public class ChartEntryAttribute(string element, Type component, string template) : Attribute
{
    public readonly string element = element;
    public readonly Type component = component;
    public readonly string template = template;
}
