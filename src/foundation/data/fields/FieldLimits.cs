using System.Globalization;
using System.Reflection;

/// <summary>A value that a field of a definition can't hold.</summary>
/// <param name="Limit">What it can hold, such as "0 to 100".</param>
public sealed record WrongValue(string Value, string Limit)
{
    public override string ToString() => $"can't hold \"{Value}\", only {Limit}";
}

/// <summary>
/// Finds values that the attributes of a definition's fields don't allow, such as a chance of 500 percent. The authoring tool and the content's
/// build refuse them: some would keep the next delivery from everybody.
/// </summary>
public static class FieldLimits
{
    /// <summary>The wrong values of a field, also those inside lists and records.</summary>
    public static IEnumerable<WrongValue> FindWrong(Field field, object? value)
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
                    yield return new WrongValue(Convert.ToString(part, CultureInfo.InvariantCulture)!, limit);
            }
            foreach (var inner in part.GetType().IsDefined(typeof(AuthoredAttribute)) ? FindWrong(part) : [])
                yield return inner;
        }
    }

    /// <summary>The wrong values of all fields of a component or record.</summary>
    public static IEnumerable<WrongValue> FindWrong(object record) =>
        FieldTable.Of(record.GetType()).Fields.SelectMany(field => FindWrong(field, field.Get(record)));
}
