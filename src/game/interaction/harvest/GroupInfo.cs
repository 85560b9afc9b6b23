/// <summary>
/// Marks places for things of which only some are there at the same time. They stand below it, and the definition of their use has a
/// <see cref="SpawnLimitDefComponent"/>.
/// </summary>
public class GroupInfo : Component
{
    /// <summary>The id of the group. The content build gives one to groups that have none.</summary>
    public string uuid = "";

    /// <summary>How many of the things are there at the same time.</summary>
    public int groupCount;
}
