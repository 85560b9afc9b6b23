namespace Tamsel.Server;

/// <summary>How far the script of a level has come in one room.</summary>
internal sealed class RoomScript(QuestExportObject script)
{
    /// <param name="Player">The player who has caused the commands. Null if nobody has.</param>
    /// <param name="Next">The commands that still have to run, in reverse order.</param>
    internal sealed record Work(Player? Player, List<NetworkObjectCmd> Next);

    public IReadOnlyDictionary<string, CompileNetworkObjectInfo> Objects { get; } = script.actors.ToDictionary(actor => actor.uuid);

    /// <summary>The states of objects that have left the state 0.</summary>
    public Dictionary<string, int> States { get; } = [];

    /// <summary>The timers that run: the seconds until they end, and the player who has caused their start.</summary>
    public Dictionary<string, (float Left, Player? Player)> Timers { get; } = [];

    /// <summary>The open questions: by the player and the object that asks, what runs after each answer, and what runs after that.</summary>
    public Dictionary<(string Player, string Object), (List<NetworkObjectState> Answers, Work Then)> Questions { get; } = [];

    /// <summary>The players who are inside triggers. Players must leave a trigger before they can set it off again.</summary>
    public HashSet<(Player Player, string Trigger)> Inside { get; } = [];

    /// <summary>The current objective of each list. -1 is the list of the main quest.</summary>
    public Dictionary<int, int> Objectives { get; } = [];

    /// <summary>The progress of tasks, by list, objective and number.</summary>
    public Dictionary<(int List, int Objective, int Task), int> Progress { get; } = [];

    /// <summary>What the players have found, by its kind.</summary>
    public Dictionary<int, int> Tallies { get; } = [];

    public int StateOf(string id) => States.GetValueOrDefault(id);

    public List<NetworkObjectCmd> CommandsOf(string id) =>
        Objects.GetValueOrDefault(id)?.states?.Find(state => state.name == $"{StateOf(id)}")?.cmds ?? [];
}
