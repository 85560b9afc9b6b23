// What the fields of definitions can hold, one class for each kind.

public class ChartBoolAttribute : ChartDrawableFieldAttribute
{
    private bool? _csvSetOnExportValue = false;

    /// <summary>What the value becomes when it has been exported.</summary>
    public bool CSVSetOnExport
    {
        get => _csvSetOnExportValue == true;
        set => _csvSetOnExportValue = value;
    }

    /// <summary>The def is exported only while the value is true.</summary>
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

public class ChartIntAttribute : ChartDrawableFieldAttribute
{
    public int minValue;
    public int maxvalue;
}

public class ChartFloatAttribute : ChartDrawableFieldAttribute
{
    public float minValue;
    public float maxvalue;
}

public class ChartStringAttribute : ChartDrawableFieldAttribute;

public class ChartMultiLineStringAttribute : ChartDrawableFieldAttribute;

public class ChartEnumAttribute : ChartDrawableFieldAttribute;

/// <summary>A set of values of an enumeration.</summary>
public class ChartEnumFlagAttribute : ChartDrawableFieldAttribute;

/// <summary>A text that names one value of an enumeration.</summary>
public class ChartStringEnumAttribute(Type enumType) : ChartDrawableFieldAttribute
{
    public Type EnumType { get; } = enumType;
}

public class ChartDateAttribute : ChartDrawableFieldAttribute;

public class ChartHSVAttribute : ChartDrawableFieldAttribute;

public class ChartColorAttribute : ChartDrawableFieldAttribute;

public class ChartTextureAttribute : ChartDrawableFieldAttribute;

public class ChartVector2Attribute : ChartDrawableFieldAttribute;

public class ChartVector2IntAttribute : ChartDrawableFieldAttribute;

public class ChartVector3Attribute : ChartDrawableFieldAttribute;

/// <summary>Two numbers between limits, the smaller one first.</summary>
public class ChartMinMaxAttribute(float minLimit, float maxLimit) : ChartDrawableFieldAttribute
{
    public float MinLimit { get; } = minLimit;
    public float MaxLimit { get; } = maxLimit;
}

/// <summary>A list; another attribute beside it says what its values are.</summary>
public class ChartListAttribute(bool horizontalLayout) : ChartDrawableFieldAttribute
{
    private IList? _listInstance;

    public ChartListAttribute() : this(false) { }

    public bool HorizontalLayout { get; } = horizontalLayout;
    public ChartDrawableAttribute? drawAttribute;

    public IList? ListInstance => _listInstance ??= Value is ChartDefList defs ? defs.DefIDs : Value as IList;
}

/// <summary>
/// The id of a def, or several. The builder refuses ids that the chart does not have: in content, and in code that gives them
/// to a parameter with this mark.
/// </summary>
/// <param name="targetChartName">The chart's name without "Chart": "Localization".</param>
/// <param name="targetChartTemplates">Only defs that were written with one of these.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter)]
public class ChartDefAttribute(string targetChartName, params string[] targetChartTemplates) : ChartDrawableFieldAttribute
{
    public string TargetChartName { get; } = targetChartName;
    public string[] TargetChartTemplates { get; } = targetChartTemplates;
    public string SearchString { get; set; } = "";
}

public class ChartBundleAttribute : ChartDrawableFieldAttribute;

/// <summary>A button that runs a method of the component.</summary>
public class ChartButtonAttribute : ChartDrawableFieldAttribute
{
    public ChartButtonAttribute(string buttonLabel, string methodName) => (Label, MethodName) = (buttonLabel, methodName);

    public string MethodName { get; }
}

/// <summary>A record, edited in place.</summary>
public class ChartClassAttribute : ChartDrawableFieldAttribute;

public class ChartClassHorizontalAttribute : ChartClassAttribute;
