/*
 * Lists the fields of a type through its whole inheritance chain, copies field values between two
 * objects of one type, and looks up attributes. Both CopyFromOther overloads check for null and
 * then share Copy, which walks the fields from GetAllFields. The attribute methods for fields
 * forward to the general ones, and the single lookup takes the first entry of the list lookup.
 */
using System.Reflection;

namespace Ardmoth;

/// <summary>General helpers that read and copy the fields of objects. The game itself doesn't use them.</summary>
public static class ReflectionExtension
{
    private const string Reason = "For tools that copy settings between objects.";

    /// <summary>
    /// DeclaredOnly goes with the walk over base types: without it, inherited public and protected
    /// fields would come up again at each level. The walk itself is needed because reflection on a
    /// derived type leaves out private fields of its bases.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The fields of a type and its base types. Those of the type itself come first.</summary>
    [NotYetUsed(Reason)]
    public static IEnumerable<FieldInfo> GetAllFields(this Type? type)
    {
        for (var at = type; at is not null; at = at.BaseType)
        {
            foreach (var field in at.GetFields(Own))
                yield return field;
        }
    }

    [NotYetUsed(Reason)]
    public static void CopyFromOther(this object? self, object? other)
    {
        if (self is null || other is null)
            throw new InvalidOperationException("source and/or target cannot be null!");
        Copy(self, other, []);
    }

    /// <param name="self">The object to change.</param>
    /// <param name="other">The object whose fields are copied.</param>
    /// <param name="typesToSkip">Fields of these types are not copied.</param>
    [NotYetUsed(Reason)]
    public static void CopyFromOther(this object? self, object? other, ICollection<Type>? typesToSkip)
    {
        if (self is null || other is null || typesToSkip is null)
            throw new InvalidOperationException("source and/or target ( or types to skip) cannot be null!");
        Copy(self, other, typesToSkip);
    }

    /// <summary>
    /// Copies private and inherited fields too. Values that are references are copied as
    /// references, so both objects then share the same lists or child objects.
    /// </summary>
    private static void Copy(object self, object other, ICollection<Type> typesToSkip)
    {
        // With equal run-time types, each field found on one object also exists on the other.
        if (self.GetType() != other.GetType())
            throw new InvalidOperationException("The source and target components must be of the same (most-derived) type!");
        foreach (var field in self.GetType().GetAllFields())
        {
            // The declared type must match exactly: skipping a base class doesn't skip fields
            // declared as a derived class.
            if (!typesToSkip.Contains(field.FieldType))
                field.SetValue(self, field.GetValue(other));
        }
    }

    [NotYetUsed(Reason)]
    public static List<T> GetCustomAttributes<T>(this ICustomAttributeProvider provider, bool inherit) where T : Attribute =>
        [.. provider.GetCustomAttributes(typeof(T), inherit).Cast<T>()];

    [NotYetUsed(Reason)]
    public static List<T> GetFieldAttributes<T>(this FieldInfo field, bool inherit) where T : Attribute => GetCustomAttributes<T>(field, inherit);

    [NotYetUsed(Reason)]
    public static T? GetCustomAttribute<T>(this ICustomAttributeProvider provider, bool inherit) where T : Attribute
    {
        var found = GetCustomAttributes<T>(provider, inherit);
        // Several matches are not an error; the caller gets the first and a warning is logged.
        if (found.Count > 1)
            Log.Warning($"Searched for an instance of '{typeof(T).Name}', but found more then one. Returning only the first.");
        return found.Count > 0 ? found[0] : null;
    }

    [NotYetUsed(Reason)]
    public static T? GetFieldAttribute<T>(this FieldInfo field, bool inherit) where T : Attribute => GetCustomAttribute<T>(field, inherit);
}
