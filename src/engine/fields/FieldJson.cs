using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>
/// The JSON form of authored fields: exact names, base class first, in declaration order. Enumerations are numbers,
/// vectors {x, y, z}, colours {r, g, b, a}; a missing text is "". References to engine objects are left out.
/// </summary>
public static class FieldJson
{
    public static string Write(object record, bool pretty = false) => throw new NotImplementedException();

    /// <summary>A new record; what the text does not name keeps the value that its constructor gave.</summary>
    /// <exception cref="JsonException">The text is no JSON object.</exception>
    public static T Read<T>(string json) where T : new() => throw new NotImplementedException();

    public static object Read(Type type, string json) => throw new NotImplementedException();

    /// <summary>Sets the fields that the text names and leaves all others. Names that the record does not have are ignored.</summary>
    /// <exception cref="JsonException">The text is no JSON object; the record is unchanged.</exception>
    public static void ReadOver(object record, string json) => throw new NotImplementedException();
}
