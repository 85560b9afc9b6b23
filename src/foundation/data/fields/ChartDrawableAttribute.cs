using System.Reflection;

/// <summary>
/// Base of the attributes that tell authoring tools and the builder what a field of a definition holds. The running game
/// ignores them.
/// </summary>
public abstract class ChartDrawableAttribute : Attribute
{
    private bool _labelWasSet;
    private string _label = "";
    private string? _uniqueID;

    /// <summary>The text that the tool shows before the field.</summary>
    public string Label
    {
        get => _label;
        set => (_label, _labelWasSet) = (value, true);
    }

    public bool LabelWasSet => _labelWasSet;

    /// <summary>Whether the keyboard focus starts in this field.</summary>
    public bool Focus { get; set; }
    public float Width { get; set; } = 150;

    /// <summary>
    /// The name of a bool field. If set, this field shows only while that one equals <see cref="VisibleWhenBoolEquals"/>.
    /// </summary>
    public string? VisibleBoolName { get; set; }
    public bool VisibleWhenBoolEquals { get; set; } = true;

    // The tool sets these to the field that is being edited.
    public object? targetObject;
    public FieldInfo? targetField;

    /// <summary>The list's field, if one value of a list is edited.</summary>
    public FieldInfo? targetListField;
    public IList? targetList;
    public int targetIndex;
    public MethodInfo? targetMethod;
    public float targetMaxWidth;

    public Type FieldType
    {
        get
        {
            if (targetList is null)
                return targetField?.FieldType ?? typeof(object);
            return targetList.GetType() is { IsGenericType: true } list ? list.GenericTypeArguments[0] : typeof(object);
        }
    }

    public string UniqueID => _uniqueID ??= $"{targetObject?.GetType().Name}{targetField?.Name}{targetListField?.Name}{targetIndex}";

    [NotYetUsed("For editing tools that draw fields themselves.")]
    public virtual void DrawInInspector() { }

    [NotYetUsed("For editing tools that draw fields themselves.")]
    public virtual void DrawInSelectorList()
    {
        Repair();
        DrawInInspector();
    }

    public virtual void Repair() { }
    public virtual bool CSVAllowExport => true;

    /// <returns>Whether the export changed the value.</returns>
    public virtual bool OnExportAsCSV() => false;

    [NotYetUsed("For editing tools that draw fields themselves.")]
    public virtual void OnListAdd() { }
}
