using System.Reflection;

/// <summary>Tells authoring tools and the builder what a field of the definitions holds. The running game only carries it.</summary>
public abstract class ChartDrawableAttribute : Attribute
{
    private bool _labelWasSet;
    private string _label = "";
    private string? _uniqueID;

    /// <summary>What the tool shows before the field.</summary>
    public string Label
    {
        get => _label;
        set => (_label, _labelWasSet) = (value, true);
    }

    public bool LabelWasSet => _labelWasSet;

    /// <summary>It is the first to be typed into.</summary>
    public bool Focus { get; set; }
    public float Width { get; set; } = 150;

    /// <summary>The field is shown only while a switch of its object stands as <see cref="VisibleWhenBoolEquals"/> says.</summary>
    public string? VisibleBoolName { get; set; }
    public bool VisibleWhenBoolEquals { get; set; } = true;

    // --- The field that is being edited; the tool sets these ----------------------------------------------------

    public object? targetObject;
    public FieldInfo? targetField;

    /// <summary>For one value of a list.</summary>
    public FieldInfo? targetListField;
    public IList? targetList;
    public int targetIndex;
    public MethodInfo? targetMethod;
    public float targetMaxWidth;

    public Type FieldType => targetList is not null ? targetList.GetType() is { IsGenericType: true } list ? list.GenericTypeArguments[0] : typeof(object)
        : targetField?.FieldType ?? typeof(object);

    public string UniqueID => _uniqueID ??= $"{targetObject?.GetType().Name}{targetField?.Name}{targetListField?.Name}{targetIndex}";

    // --- What kinds of fields change ----------------------------------------------------------------------------

    public virtual void DrawInInspector() { }

    public virtual void DrawInSelectorList()
    {
        Repair();
        DrawInInspector();
    }

    public virtual void Repair() { }
    public virtual bool CSVAllowExport => true;

    /// <returns>Whether the export changed the value.</returns>
    public virtual bool OnExportAsCSV() => false;
    public virtual void OnListAdd() { }
}
