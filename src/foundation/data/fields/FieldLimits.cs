using System.Reflection;

/// <summary>
/// Finds values that the attributes of a definition's fields don't allow, such as a chance of 500 percent. The authoring tool and the content's
/// build refuse them: some would keep the next delivery from everybody.
/// </summary>
public static class FieldLimits
{
    /// <summary>Describes each wrong value of a field, also inside lists and records: "can't hold "500", only 0 to 100".</summary>
    public static IEnumerable<string> FindWrong(Field field, object? value)
    {
        ChartDrawableFieldAttribute[] kinds = [.. field.Info.GetCustomAttributes<ChartDrawableFieldAttribute>()];
        IEnumerable parts = value is string or not IEnumerable ? new[] { value } : (IEnumerable)value;
        foreach (object? part in parts)
        {
            if (part is null)
                continue;
            foreach (var kind in kinds)
            {
                if (kind.LimitFor(part) is { } limit)
                    yield return FormattableString.Invariant($"can't hold \"{part}\", only {limit}");
            }
            foreach (string inner in part.GetType().IsDefined(typeof(AuthoredAttribute)) ? FindWrong(part) : [])
                yield return inner;
        }
    }

    /// <summary>Describes the wrong values of all fields of a component or record.</summary>
    public static IEnumerable<string> FindWrong(object record) =>
        FieldTable.Of(record.GetType()).Fields.SelectMany(field => FindWrong(field, field.Get(record)));
}
