// Classes by name. Names also come from downloaded data: they find the game's own classes and nothing else.
public static partial class CoreSharedUtils
{
    private static Dictionary<string, Type>? _allUserTypes;

    /// <summary>The game's own classes by full name, nested ones with "+".</summary>
    public static Dictionary<string, Type> AllUserTypes => _allUserTypes ??= TypeRegistry.All.ToDictionary(type => type.FullName!);

    public static Dictionary<string, Type> AllPublicTypes => AllUserTypes;
    public static Dictionary<string, Type> AllPublicExecutingTypes => AllUserTypes;

    public static Type? GetTypeFromAllUserTypes(string name) => AllUserTypes.GetValueOrDefault(name);
    public static Type? GetTypeFromAllPublicTypes(string name) => AllUserTypes.GetValueOrDefault(name);
    public static Type? GetTypeFromAllPublicExecutingTypes(string name) => AllUserTypes.GetValueOrDefault(name);
    public static Type? GetType(string name) => AllUserTypes.GetValueOrDefault(name);
}
