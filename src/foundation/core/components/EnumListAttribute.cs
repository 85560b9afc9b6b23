/// <summary>Marks a list with one entry for each value of an enumeration.</summary>
[AttributeUsage(AttributeTargets.Field)]
public class EnumListAttribute(Type enumType, float labelWidthPercent = 0.5f) : Attribute
{
    public readonly Type enumType = enumType;
    public readonly float labelWidthPercent = Maths.Clamp01(labelWidthPercent);
    public readonly bool isEnum = enumType.IsEnum;

    /// <summary>The names, in the order of their values. Null for a type that is not an enumeration.</summary>
    public readonly string[]? enumNames = enumType.IsEnum ? Enum.GetNames(enumType) : null;

    /// <summary>The index of a value's entry in such a list; -1 for a value without a name.</summary>
    public static int EnumValueToIndex<E>(E value)
    {
        if (typeof(E).IsEnum)
            return Array.IndexOf(ValuesOf<E>.All, value);
        Dbg.LogError($"EnumValueToIndex: Type {typeof(E).Name} must be an enum type!");
        return -1;
    }

    private static class ValuesOf<E>
    {
        internal static readonly E[] All = (E[])Enum.GetValues(typeof(E));
    }
}
