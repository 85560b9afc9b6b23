using System.Globalization;

// One attribute for each kind of value that a field of a definition can hold.

public class ChartBoolAttribute : ChartDrawableFieldAttribute
{
    private bool? _csvSetOnExportValue;

    /// <summary>The new value after an export to CSV. Without it, an export changes nothing.</summary>
    public bool CSVSetOnExport
    {
        get => _csvSetOnExportValue == true;
        set => _csvSetOnExportValue = value;
    }

    /// <summary>Whether only defs with the value "true" are exported.</summary>
    public bool CSVTrueRequiredToExport { get; set; }

    public override bool CSVAllowExport => !CSVTrueRequiredToExport || Value is true;

    public override bool OnExportAsCSV()
    {
        if (_csvSetOnExportValue is not { } value)
            return false;
        Value = value;
        return true;
    }
}

/// <summary>A whole number. If the limits are equal, there are none.</summary>
public class ChartIntAttribute : ChartDrawableFieldAttribute
{
    public int minValue;
    public int maxvalue;

    public override string? LimitFor(object value) =>
        minValue == maxvalue || value is int number && number >= minValue && number <= maxvalue ? null : $"{minValue} to {maxvalue}";
}

/// <summary>A number. If the limits are equal, there are none.</summary>
public class ChartFloatAttribute : ChartDrawableFieldAttribute
{
    public float minValue;
    public float maxvalue;

    public override string? LimitFor(object value) => minValue == maxvalue
        || Convert.ToSingle(value, CultureInfo.InvariantCulture) is var number && number >= minValue && number <= maxvalue
        ? null : string.Create(CultureInfo.InvariantCulture, $"{minValue} to {maxvalue}");
}

public class ChartStringAttribute : ChartDrawableFieldAttribute;

public class ChartMultiLineStringAttribute : ChartDrawableFieldAttribute;

public class ChartEnumAttribute : ChartDrawableFieldAttribute;

/// <summary>A combination of enum flags.</summary>
public class ChartEnumFlagAttribute : ChartDrawableFieldAttribute;

/// <summary>The name of an enum value, stored as text.</summary>
public class ChartStringEnumAttribute(Type enumType) : ChartDrawableFieldAttribute
{
    public Type EnumType { get; } = enumType;

    public override string? LimitFor(object value) =>
        value is string name && Enum.IsDefined(EnumType, name) ? null : string.Join(", ", Enum.GetNames(EnumType));
}

public class ChartDateAttribute : ChartDrawableFieldAttribute;

public class ChartHSVAttribute : ChartDrawableFieldAttribute;

public class ChartColorAttribute : ChartDrawableFieldAttribute;

public class ChartTextureAttribute : ChartDrawableFieldAttribute;

public class ChartVector2Attribute : ChartDrawableFieldAttribute;

[NotYetUsed("For definitions with a list of pairs of whole numbers.")]
public class ChartVector2IntAttribute : ChartDrawableFieldAttribute;

public class ChartVector3Attribute : ChartDrawableFieldAttribute;

/// <summary>A range within limits: two numbers, the smaller one first.</summary>
public class ChartMinMaxAttribute(float minLimit, float maxLimit) : ChartDrawableFieldAttribute
{
    public float MinLimit { get; } = minLimit;
    public float MaxLimit { get; } = maxLimit;

    public override string? LimitFor(object value) => value is Vector2 range && range.X >= MinLimit && range.X <= range.Y && range.Y <= MaxLimit
        ? null : string.Create(CultureInfo.InvariantCulture, $"a range from {MinLimit} to {MaxLimit}");
}

/// <summary>A list. A second attribute on the field tells the kind of its values.</summary>
public class ChartListAttribute(bool horizontalLayout) : ChartDrawableFieldAttribute
{
    private IList? _listInstance;

    public ChartListAttribute() : this(false) { }

    public bool HorizontalLayout { get; } = horizontalLayout;
    public ChartDrawableAttribute? drawAttribute;

    public IList? ListInstance => _listInstance ??= Value is ChartDefList defs ? defs.DefIDs : Value as IList;
}

/// <summary>
/// The id of a def, or several ids. The builder reports ids that the chart does not have, both in content and in code that
/// passes one to a parameter with this attribute.
/// </summary>
/// <param name="targetChartName">The chart's name without "Chart": "Localization".</param>
/// <param name="targetChartTemplates">If given, the def must be made from one of these templates.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter)]
public class ChartDefAttribute(string targetChartName, params string[] targetChartTemplates) : ChartDrawableFieldAttribute
{
    public string TargetChartName { get; } = targetChartName;
    public string[] TargetChartTemplates { get; } = targetChartTemplates;
    public string SearchString { get; set; } = "";

    /// <summary>
    /// A component that the def must have. Fields whose ids the client sends to the server name the one by which the server knows such defs:
    /// it ignores all others without a word.
    /// </summary>
    public Type? Needs { get; set; }
}

public class ChartBundleAttribute : ChartDrawableFieldAttribute;

/// <summary>A button that runs a method of the component.</summary>
public class ChartButtonAttribute : ChartDrawableFieldAttribute
{
    public ChartButtonAttribute(string buttonLabel, string methodName) => (Label, MethodName) = (buttonLabel, methodName);

    public string MethodName { get; }
}

/// <summary>An object with fields of its own, edited in place.</summary>
public class ChartClassAttribute : ChartDrawableFieldAttribute;

[NotYetUsed("For definitions with a record whose fields stand in one row of the authoring tool.")]
public class ChartClassHorizontalAttribute : ChartClassAttribute;
