/// <summary>A field of a scene component that holds the id of a def.</summary>
/// <param name="rootObjectName">The class of the chart: "LocalizationChartData".</param>
/// <param name="returnsDefNameInsteadOfID">It holds the def's name.</param>
[AttributeUsage(AttributeTargets.Field)]
public class RootSelectorAttribute(string label, string rootObjectName, bool returnsDefNameInsteadOfID = false, bool customDraw = false) : Attribute
{
    public readonly string label = label;
    public readonly string rootObjectName = rootObjectName;
    public readonly bool returnsDefNameInsteadOfID = returnsDefNameInsteadOfID;
    public readonly bool customDraw = customDraw;
}

/// <summary>The same in less space, perhaps for names of an enumeration only.</summary>
public class RootSelectorCompactAttribute(string label, string rootObjectName, Type? enumTypeConstraint = null, bool returnsDefNameInsteadOfID = false, bool customDraw = false)
    : RootSelectorAttribute(label, rootObjectName, returnsDefNameInsteadOfID, customDraw)
{
    public readonly Type? enumTypeConstraint = enumTypeConstraint;
    public readonly bool isEnum = enumTypeConstraint?.IsEnum == true;
    public readonly string[] enumNames = enumTypeConstraint?.IsEnum == true ? Enum.GetNames(enumTypeConstraint) : [];
}

/// <summary>Where the tool shows a list of all defs to search in.</summary>
[AttributeUsage(AttributeTargets.Field)]
public class SearchCSVAttribute : Attribute;

/// <summary>Where the tool shows buttons that read the chart anew.</summary>
[AttributeUsage(AttributeTargets.Field)]
public class ReloadCSVAttribute : Attribute;
