// Finds classes by name. Names may come from downloaded data, so only the game's own classes can be found.
public static partial class CoreSharedUtils
{
    private static Dictionary<string, Type>? _allUserTypes;

    /// <summary>
    /// The game's own classes by full name. A nested class has a "+" in its name. Several assemblies can have a class with the
    /// same name, because the compiler adds some to each of them; the last one counts.
    /// </summary>
    public static Dictionary<string, Type> AllUserTypes => _allUserTypes ??= TypeRegistry.All
        .GroupBy(static type => type.FullName!)
        .ToDictionary(static group => group.Key, static group => group.Last());

    public static Dictionary<string, Type> AllPublicTypes => AllUserTypes;
    public static Dictionary<string, Type> AllPublicExecutingTypes => AllUserTypes;

    [NotYetUsed("The game uses TypeRegistry.")]
    public static Type? GetType(string name) => AllUserTypes.GetValueOrDefault(name);
    [NotYetUsed("The game uses TypeRegistry.")]
    public static Type? GetTypeFromAllUserTypes(string name) => GetType(name);
    [NotYetUsed("The game uses TypeRegistry.")]
    public static Type? GetTypeFromAllPublicTypes(string name) => GetType(name);
    [NotYetUsed("The game uses TypeRegistry.")]
    public static Type? GetTypeFromAllPublicExecutingTypes(string name) => GetType(name);
}
