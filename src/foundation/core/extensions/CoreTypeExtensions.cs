/// <summary>Answers questions about types.</summary>
[NotYetUsed("For tools that copy any object.")]
public static class CoreTypeExtensions
{
    /// <summary>True for value types and texts: a copy of such a value shares nothing with the original.</summary>
    public static bool IsSimpleType(this Type type) => type.IsValueType || type == typeof(string);
}
