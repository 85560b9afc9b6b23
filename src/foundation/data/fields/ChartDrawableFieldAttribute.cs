/// <summary>A field with a value that can be read and written.</summary>
[AttributeUsage(AttributeTargets.Field)]
public abstract partial class ChartDrawableFieldAttribute : ChartDrawableAttribute
{
    /// <summary>The column of a CSV file that the value goes to, or comes from; empty if it stays out.</summary>
    public string CSVExportHeader { get; set; } = "";
    public string CSVImportHeader { get; set; } = "";

    public virtual bool ValidForCommitting => true;

    public object? Value
    {
        get
        {
            if (targetList is not null)
                return targetList[targetIndex];
            if (targetField is not null && targetObject is not null)
                return targetField.GetValue(targetObject);
            Dbg.LogError("#PropertyEditor# Can't get value, no target list or field");
            return 0;
        }
        set
        {
            if (targetList is not null)
                targetList[targetIndex] = value;
            else if (targetField is null || targetObject is null)
                Dbg.LogError("#PropertyEditor# Can't set value, no target list or field");
            else if (!Equals(targetField.GetValue(targetObject), value))
            {
                targetField.SetValue(targetObject, value);
                OnChanged(value);
            }
        }
    }

    /// <summary>For the tool, which changes all defs that are selected together.</summary>
    partial void OnChanged(object? value);
}
