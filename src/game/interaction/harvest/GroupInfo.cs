/// <summary>Marks things of which only some are there at the same time. They stand below it.</summary>
[NotYetUsed("For lands with more places for a thing than things. No land has one yet, and the local server shows all of them.")]
public class GroupInfo : Component
{
    /// <summary>The id of the group. The content build gives one to groups that have none.</summary>
    public string uuid = "";

    /// <summary>How many of the things are there at the same time.</summary>
    public int groupCount;
}
