/// <summary>Marks a field of a scene component that holds the id of a def.</summary>
/// <param name="label">The text that the authoring tool shows before the field.</param>
/// <param name="rootObjectName">The chart's class, such as "LocalizationChartData".</param>
/// <param name="returnsDefNameInsteadOfID">The field holds the def's name instead of its id.</param>
/// <param name="customDraw">The field has an editor of its own.</param>
[AttributeUsage(AttributeTargets.Field)]
public class RootSelectorAttribute(string label, string rootObjectName, bool returnsDefNameInsteadOfID = false, bool customDraw = false) : Attribute
{
    public readonly string label = label;
    public readonly string rootObjectName = rootObjectName;
    public readonly bool returnsDefNameInsteadOfID = returnsDefNameInsteadOfID;
    public readonly bool customDraw = customDraw;
}

/// <summary>Like its base, with a smaller editor. Can be limited to defs whose names are values of an enum.</summary>
[NotYetUsed("The authoring tool shows all choices of definitions in the same way.")]
public class RootSelectorCompactAttribute(
    string label, string rootObjectName, Type? enumTypeConstraint = null, bool returnsDefNameInsteadOfID = false, bool customDraw = false)
    : RootSelectorAttribute(label, rootObjectName, returnsDefNameInsteadOfID, customDraw)
{
    public readonly Type? enumTypeConstraint = enumTypeConstraint;
    public readonly bool isEnum = enumTypeConstraint?.IsEnum == true;
    public readonly string[] enumNames = enumTypeConstraint?.IsEnum == true ? Enum.GetNames(enumTypeConstraint) : [];
}

/// <summary>Marks the place where the authoring tool shows a searchable list of all defs.</summary>
[NotYetUsed("The authoring tool has this list for all charts.")]
[AttributeUsage(AttributeTargets.Field)]
public class SearchCSVAttribute : Attribute;

/// <summary>Marks the place where the authoring tool shows buttons that reload the chart.</summary>
[NotYetUsed("The authoring tool has these buttons for all charts.")]
[AttributeUsage(AttributeTargets.Field)]
public class ReloadCSVAttribute : Attribute;
