/// <summary>Base of the attributes of fields whose value can be edited.</summary>
[AttributeUsage(AttributeTargets.Field)]
public abstract class ChartDrawableFieldAttribute : ChartDrawableAttribute
{
    /// <summary>The column of a CSV file that the value is written to; empty if it is not exported.</summary>
    public string CSVExportHeader { get; set; } = "";
    /// <summary>The column of a CSV file that the value is read from; empty if it is not imported.</summary>
    public string CSVImportHeader { get; set; } = "";

    public virtual bool ValidForCommitting => true;

    /// <summary>What the field can hold, such as "0 to 100", if a value isn't among that. Null for a value that it can hold.</summary>
    public virtual string? LimitFor(object value) => null;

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
                targetField.SetValue(targetObject, value);
        }
    }
}
