namespace Tamsel.Server;

/// <summary>How far the script of a level has come in one room.</summary>
internal sealed class RoomScript(QuestExportObject script)
{
    /// <param name="Player">The player who has caused the commands. Null if nobody has.</param>
    /// <param name="Next">The commands that still have to run, in reverse order.</param>
    internal sealed record Work(Player? Player, List<NetworkObjectCmd> Next);

    /// <summary>What an object has asked a player.</summary>
    /// <param name="Answers">What each answer does.</param>
    /// <param name="Then">What goes on after any answer.</param>
    /// <param name="State">If the answer only counts while the object hasn't changed, the object's state.</param>
    internal sealed record Question(List<NetworkObjectState> Answers, Work Then, int? State);

    /// <summary>How many acorns lie in the level each day.</summary>
    public int HiddenAcorns => script.numRockFlipsAvailable;

    public IReadOnlyDictionary<string, CompileNetworkObjectInfo> Objects { get; } = script.actors.ToDictionary(actor => actor.uuid);

    /// <summary>See <see cref="ExclusiveAreas"/>.</summary>
    public List<ExclusiveArea> Areas { get; } = ExclusiveArea.AllOf(script.actors);

    /// <summary>The states of objects that have left the state 0.</summary>
    public Dictionary<string, int> States { get; } = [];

    /// <summary>The seconds for which the script has run, and when each object got into its state.</summary>
    public double Clock { get; set; }
    public Dictionary<string, double> Changes { get; } = [];

    /// <summary>The timers that run: the seconds until they end, and the player who has caused their start.</summary>
    public Dictionary<string, (float Left, Player? Player)> Timers { get; } = [];

    /// <summary>The questions that players haven't answered yet.</summary>
    public Dictionary<(string Player, string Object), Question> Questions { get; } = [];

    /// <summary>Objects whose commands run whenever a player gets an item.</summary>
    public List<(string Item, string Counter)> Trackers { get; } = [.. script.questTrackableItemDetails.Select(static item =>
        ((string?)item!["craftableItemChartID"] ?? "", (string?)item["networkedVarUUID"] ?? ""))];

    /// <summary>The players who are inside triggers. Players must leave a trigger before they can set it off again.</summary>
    public HashSet<(Player Player, string Trigger)> Inside { get; } = [];

    /// <summary>Players who say that they have entered a trigger, and the seconds that are left to believe them.</summary>
    public Dictionary<(Player Player, string Trigger), float> Entries { get; } = [];

    /// <summary>What a player has caught or found just now, and the seconds until it counts for them again.</summary>
    public Dictionary<(Player Player, string Object), float> Pauses { get; } = [];

    /// <summary>Objects that only one player at a time can use, and who uses them now. An object in state 0 is free.</summary>
    public Dictionary<string, Player> Holders { get; } = [];

    /// <summary>The current objective of each list. -1 is the list of the main quest.</summary>
    public Dictionary<int, int> Objectives { get; } = [];

    /// <summary>The progress of tasks, by list, objective and number.</summary>
    public Dictionary<(int List, int Objective, int Task), int> Progress { get; } = [];

    /// <summary>What the players have found, by its kind.</summary>
    public Dictionary<int, int> Tallies { get; } = [];

    /// <summary>Called when everybody has left. The things stay as they are, but whoever comes next begins the level's quest anew.</summary>
    public void ForgetQuest()
    {
        Objectives.Clear();
        Progress.Clear();
        Tallies.Clear();
    }

    public int StateOf(string id) => States.GetValueOrDefault(id);

    public List<NetworkObjectCmd> CommandsOf(string id) => CommandsOf(id, StateOf(id));

    public List<NetworkObjectCmd> CommandsOf(string id, int state) =>
        Objects.GetValueOrDefault(id)?.states?.Find(known => known.name == $"{state}")?.cmds ?? [];
}
