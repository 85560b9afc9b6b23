/*
 * Turns typed text into values for command arguments and console fields. The table parseFunctions
 * maps a type to its parser and so also decides what the console supports: commands with other
 * parameter types are not added, and fields of other types are not shown. ExecuteCommand calls the
 * parsers directly and words its own error, while TryParse logs what went wrong. The vector
 * parsers share CreateVectorFromInput and keep as many components as they need.
 */
using System.Globalization;

namespace Kx.Debug;

public static partial class DebugConsole
{
    /// <summary>
    /// The result tells whether the input fits. The output is set in either case, so it means
    /// nothing when the result is false.
    /// </summary>
    public delegate bool ParseFunction(string input, out object? output);

    /// <summary>
    /// Types are looked up exactly: an enum or a nullable int is not covered by the entry for int.
    /// A new entry makes commands, fields and TryParse accept the type at once.
    /// </summary>
    private static readonly Dictionary<Type, ParseFunction> parseFunctions = new()
    {
        [typeof(string)] = ParseString, [typeof(bool)] = ParseBool,
        [typeof(int)] = Number<int>, [typeof(uint)] = Number<uint>, [typeof(long)] = Number<long>, [typeof(ulong)] = Number<ulong>,
        [typeof(byte)] = Number<byte>, [typeof(sbyte)] = Number<sbyte>, [typeof(short)] = Number<short>, [typeof(ushort)] = Number<ushort>,
        [typeof(char)] = ParseChar,
        [typeof(float)] = Number<float>, [typeof(double)] = Number<double>, [typeof(decimal)] = Number<decimal>,
        [typeof(Vector2)] = ParseVector2, [typeof(Vector3)] = ParseVector3, [typeof(Vector4)] = ParseVector4,
        [typeof(SceneObject)] = ParseSceneObject,
    };

    /// <summary>
    /// Only for signatures and messages. A type that is missing here is shown with its own name.
    /// </summary>
    private static readonly Dictionary<Type, string> typeReadableNames = new()
    {
        [typeof(string)] = "String", [typeof(bool)] = "Boolean", [typeof(int)] = "Integer", [typeof(uint)] = "Unsigned Integer",
        [typeof(long)] = "Long", [typeof(ulong)] = "Unsigned Long", [typeof(byte)] = "Byte", [typeof(sbyte)] = "Short Byte",
        [typeof(short)] = "Short", [typeof(ushort)] = "Unsigned Short", [typeof(char)] = "Char", [typeof(float)] = "Float",
        [typeof(double)] = "Double", [typeof(decimal)] = "Decimal", [typeof(Vector2)] = "Vector2", [typeof(Vector3)] = "Vector3",
        [typeof(Vector4)] = "Vector4", [typeof(SceneObject)] = nameof(SceneObject),
    };

    public static string ReadableName(Type type) => typeReadableNames.GetValueOrDefault(type, type.Name);

    public static bool CanParse(Type type) => parseFunctions.ContainsKey(type);

    /// <summary>Turns typed text into a value. What can't be done is logged.</summary>
    public static bool TryParse(string text, Type type, out object? value)
    {
        // Needed for unsupported types, where no parser sets the value. A parser that fails leaves
        // its own default: "abc" as int gives false and 0.
        value = null;
        if (!parseFunctions.TryGetValue(type, out var parse))
            Dbg.LogError("Unsupported parameter type: " + type.Name);
        else if (parse(text, out value))
            return true;
        else
            Dbg.LogError($"Couldn't parse {text} to {type.Name}");
        return false;
    }

    /// <summary>
    /// Refuses empty text, so an empty pair of quotes is no valid string argument.
    /// </summary>
    public static bool ParseString(string input, out object? output)
    {
        output = input.Length > 0 ? input : null;
        return input.Length > 0;
    }

    /// <summary>
    /// Case does not matter. "0" and "yes" both put out false, but only "0" returns true.
    /// </summary>
    public static bool ParseBool(string input, out object? output)
    {
        string text = input.ToLowerInvariant();
        output = text is "1" or "true";
        return text is "1" or "true" or "0" or "false";
    }

    public static bool ParseChar(string input, out object? output)
    {
        output = input.Length == 1 ? input[0] : '\0';
        return input.Length == 1;
    }

    /// <summary>
    /// Reads with the current culture, which decides the decimal mark. Integers out of range are
    /// refused: "300" as byte gives false and 0.
    /// </summary>
    private static bool Number<T>(string input, out object? output) where T : struct, IParsable<T>
    {
        bool isNumber = T.TryParse(input, CultureInfo.CurrentCulture, out var number);
        output = isNumber ? number : default(T);
        return isNumber;
    }

    /// <summary>
    /// "1 2 3" gives (1, 2) and "5" gives (5, 0).
    /// </summary>
    public static bool ParseVector2(string input, out object? output)
    {
        bool isVector = CreateVectorFromInput(input, out var vector);
        output = new Vector2(vector.X, vector.Y);
        return isVector;
    }

    public static bool ParseVector3(string input, out object? output)
    {
        bool isVector = CreateVectorFromInput(input, out var vector);
        output = new Vector3(vector.X, vector.Y, vector.Z);
        return isVector;
    }

    public static bool ParseVector4(string input, out object? output)
    {
        bool isVector = CreateVectorFromInput(input, out var vector);
        output = vector;
        return isVector;
    }

    /// <summary>Finds the active object of that name. A name that nothing has means "no object".</summary>
    public static bool ParseSceneObject(string input, out object? output)
    {
        // Because this parser succeeds even when nothing is found, a command that takes an object
        // has to cope with null.
        output = Objects.Find(input);
        return true;
    }

    /// <summary>Reads up to four numbers with commas or blanks between them. Missing ones are 0, further ones are ignored.</summary>
    private static bool CreateVectorFromInput(string input, out Vector4 value)
    {
        // Numbers are collected in a separate variable, so a failure never hands out a half-read
        // vector: "1 2 x" gives false and zeros. Empty input succeeds with zeros.
        value = default;
        var numbers = default(Vector4);
        string[] parts = input.Replace(',', ' ').Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        for (int i = 0; i < parts.Length; i++)
        {
            // Parts after the fourth are still checked: "1 2 3 4 x" fails.
            if (!float.TryParse(parts[i], CultureInfo.CurrentCulture, out float number))
                return false;
            // Vector4 has the indices 0 to 3 and throws beyond them.
            if (i < 4)
                numbers[i] = number;
        }
        value = numbers;
        return true;
    }
}
