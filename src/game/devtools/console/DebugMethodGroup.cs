namespace Kx.Debug;

/// <summary>Buttons and fields whose group has the same path, and the groups inside.</summary>
public sealed class DebugMethodGroup(string name, string path)
{
    public string Name { get; } = name;

    /// <summary>The names of all groups from the top to this one, with "/" between them.</summary>
    public string Path { get; } = path;

    public List<ConsoleMethodInfo> methods { get; } = [];
    public List<ConsoleFieldInfo> fields { get; } = [];
    public List<DebugMethodGroup> subGroups { get; } = [];

    public bool IsEmpty => methods.Count + fields.Count + subGroups.Count == 0;

    /// <summary>Finds the group at the end of a path that begins with this group.</summary>
    /// <returns>Null if it doesn't exist and isn't created.</returns>
    public DebugMethodGroup? GetSubGroup(string[] inGroupPath, int inStartIndex, bool inCreateIfNeeded)
    {
        if (inStartIndex == inGroupPath.Length - 1)
            return Name == inGroupPath[inStartIndex] ? this : null;
        string next = inGroupPath[inStartIndex + 1];
        var group = subGroups.Find(group => group.Name == next);
        if (group is null && inCreateIfNeeded)
            subGroups.Add(group = new DebugMethodGroup(next, $"{Path}/{next}"));
        if (group is null)
            Dbg.LogWarning($"Error finding Sug Group {string.Join('/', inGroupPath)}");
        return group?.GetSubGroup(inGroupPath, inStartIndex + 1, inCreateIfNeeded);
    }
}
