using Server;
using Step = QuestScriptCommands;

namespace Tamsel.Server;

// Loot and quests: the effects of a script that belong to players, not to objects.
internal sealed partial class QuestScripts
{
    /// <summary>
    /// Which objectives lose the progress of their tasks when a new one begins: none, the new one and all after it, or all. Any other number
    /// resets the new one only.
    /// </summary>
    private const int KeepProgress = 0, ResetForward = 1, ResetAll = 2;

    /// <summary>Whether an object is a chest with a lock.</summary>
    public static bool IsLocked(Room room, string id) => room.Script?.CommandsOf(id)
        .Exists(static command => command.cmd == Step.GiveLoot && Chests.HasLock(command.cmdParams[1])) == true;

    /// <summary>Loot for one player, because its condition asks how far that player is, or what they have taken today.</summary>
    private readonly HashSet<NetworkObjectCmd> _ownLoot = [];

    /// <summary>The player who opens a chest gets its loot. All other loot goes to everybody in the room.</summary>
    private void GiveLoot(Room room, NetworkObjectCmd command, Player? player)
    {
        if (Chests.IsChest(command.cmdParams[1]))
        {
            if (player is not null)
                _chests.Open(player, command.cmdParams[1], command.cmdParams[0]);
            return;
        }
        foreach (var winner in player is not null && _ownLoot.Contains(command) ? [player] : room.Players.Where(static other => other.IsReady))
            _gifts.Give(winner, command.cmdParams[0], GiftFromType.Quest, Number(command, 2));
    }

    /// <summary>
    /// The parameters are the quest, the list, the objective and how to compare: 0 for this objective, 3 for this or a later one, 4 for this
    /// or an earlier one. With the number of a task, it must also be open.
    /// </summary>
    private bool IsAtObjective(Player player, NetworkObjectCmd command) =>
        _quests.ObjectiveOf(player, command.cmdParams[0], Number(command, 1)) is { } now && Number(command, 3) switch
        {
            0 => now == Number(command, 2),
            3 => now >= Number(command, 2),
            _ => now <= Number(command, 2),
        } && (command.cmdParams.Count < 5 || _quests.IsOpen(player, command.cmdParams[0], Number(command, 1), now, Number(command, 4)));

    /// <summary>A script says that the player has found something: a sketch, or an object of the level, which counts once a day.</summary>
    private void NoteFind(Player player, string kind, string found)
    {
        if (kind == Step.Sketch)
        {
            GiveOne(player, found);
            return;
        }
        if (!_finds.TryEmpty(player.Uuid, found))
            return;
        if (kind == Step.Lockpick)
            GiveOne(player, Goods.Lockpicks);
        else if (kind == Step.DigSpot)
            _season.Count(player, AchievementActionType.DigAction, key: found);
        else if (Chests.IsChest(kind))
            _season.Count(player, AchievementActionType.Complete, tags: AchievementTag.Chest);
    }

    private void GiveOne(Player player, string item)
    {
        Item[] given = [.. _goods.GiveFound(player.Uuid, item, 1)];
        if (given.Length == 0)
            return;
        Items.Tell(player, given);
        _season.CountSketches(player, given);
    }

    private static void UpdateQuest(Room room, RoomScript script, NetworkObjectCmd command)
    {
        int first = Number(command, 0);
        switch (command.cmd)
        {
            case Step.UpdateTask:
                var task = (List: first, Objective: Number(command, 1), Task: Number(command, 2));
                int progress = script.Progress[task] = script.Progress.GetValueOrDefault(task) + 1;
                if (script.Objectives.GetValueOrDefault(first) == task.Objective)
                    Tell(new RecievedQuestCommandMessage(EQuestCMD.TASK_PROGRESS) { Key = first, Index = task.Task, Value = progress });
                break;
            case Step.GiveObjective:
                int objective = script.Objectives[first] = Number(command, 1), reset = Number(command, 2);
                foreach (var known in script.Progress.Keys.Where(known => known.List == first && IsReset(known.Objective)).ToArray())
                    script.Progress.Remove(known);
                Tell(Describe(script, first, isNew: reset != KeepProgress));

                bool IsReset(int other) => reset switch
                {
                    KeepProgress => false,
                    ResetForward => other >= objective,
                    ResetAll => true,
                    _ => other == objective,
                };
                break;
            default:
                script.Tallies[first] = script.Tallies.GetValueOrDefault(first) + 1;
                Tell(new RecievedQuestCommandMessage(EQuestCMD.SUMMARY_TALLY) { Index = first, Value = script.Tallies[first] });
                break;
        }

        void Tell(RecievedQuestCommandMessage message) => room.Tell(XtCmd.QuestCommand, message);
    }

    /// <summary>Describes the current objective of a list for clients. If it isn't new, they also get the progress of its tasks.</summary>
    private static RecievedQuestCommandMessage Describe(RoomScript script, int list, bool isNew) => new(EQuestCMD.GIVE_OBJECTIVE)
    {
        Key = list,
        Index = script.Objectives[list],
        Value = isNew ? 1 : 0,
        Tasks = isNew ? [] : [.. script.Progress.Where(known => known.Key.List == list && known.Key.Objective == script.Objectives[list])
            .Select(known => (known.Key.Task, known.Value))],
    };
}
