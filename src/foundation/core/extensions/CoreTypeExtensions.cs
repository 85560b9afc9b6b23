public static class CoreTypeExtensions
{
    /// <summary>A value or a text, nothing that others could hold too.</summary>
    public static bool IsSimpleType(this Type type) => type.IsValueType || type == typeof(string);
}
