using System.Globalization;
using System.Numerics;
using Microsoft.Extensions.Logging;
using Server;
using Step = QuestScriptCommands;

namespace Tamsel.Server;

/// <summary>
/// Runs the scripts of levels. Each object of a level has a state, and commands for each state. They run when a player uses the object or
/// enters it. Objects that nobody can use, such as counters, run the commands of a state as soon as they get into that state.
/// </summary>
[ServerPart]
internal sealed partial class QuestScripts
{
    /// <summary>Types of objects, as scenes number them.</summary>
    private const string Npc = "1", Trigger = "3", RoundTrigger = "4", Variable = "7", Timer = "8", StartUp = "18", GroupTrigger = "34";

    /// <summary>
    /// The server knows only roughly where a player is, so players up to this far outside a box still count as inside. The radius of a
    /// sphere already contains such a margin.
    /// </summary>
    private const float TriggerSlack = 5;

    /// <summary>
    /// How near players must be to report something about an object that they can't use, such as the end of a talk. Objects can have a
    /// range of their own.
    /// </summary>
    private const float ReportRange = 8;

    /// <summary>In metres. After a lost connection, players report late what they did without it, and have walked on by then.</summary>
    private const float RangeAfterReturn = 100;

    /// <summary>How long after the return such reports come, in seconds.</summary>
    private const float LateReports = 15;

    /// <summary>How long the server remembers that a player has entered a trigger, until it believes that the player is there.</summary>
    private const float EntryPatience = 2;

    private const string NoUse = "0";

    /// <summary>A script stops after this number of commands, because objects can change each other in a circle.</summary>
    private const int MostCommands = 500;

    /// <summary>Commands that this server can't run. If a level uses them, the log says so.</summary>
    private static readonly string[] _notYet =
    [
        Step.ExitQuest, Step.PostMessage, Step.OpenShop,
    ];

    private readonly Dictionary<string, QuestExportObject> _scripts = [];

    /// <summary>A player has used or gathered something, or reports that something has happened at an object near them.</summary>
    public event Action<Player, Room, CompileNetworkObjectInfo>? Reported;

    /// <summary>A player shows their sketches to a character, who knows which of them belong together. The text is the shop for the result.</summary>
    public event Action<Player, string>? RiddlesShown;

    /// <summary>A player has solved a puzzle in a level, and should get a prize for it.</summary>
    public event Action<Player>? Solved;

    private readonly Turns _turns;
    private readonly Goods _goods;
    private readonly Chests _chests;
    private readonly LockPicking _locks;
    private readonly Experience _experience;
    private readonly Moves _moves;
    private readonly PlayerQuests _quests;
    private readonly Gifts _gifts;
    private readonly Season _season;
    private readonly OwnFinds _finds;
    private readonly WorldFacts _facts;
    private readonly OpenQuestions _questions;
    private readonly ILogger _log;

    public QuestScripts(Turns turns, Rooms rooms, Goods goods, Chests chests, LockPicking locks, Experience experience, Moves moves,
        PlayerQuests quests, Gifts gifts, Season season, OwnFinds finds, WorldFacts facts, OpenQuestions questions, ILogger<QuestScripts> log)
    {
        (_turns, _goods, _chests, _locks, _experience, _moves, _quests, _gifts, _season, _finds, _facts, _questions, _log) =
            (turns, goods, chests, locks, experience, moves, quests, gifts, season, finds, facts, questions, log);
        rooms.Entered += Greet;
    }

    /// <summary>
    /// Tells a player who enters a level what has changed there: the states of objects, and the quest. The first player starts the script.
    /// </summary>
    private void Greet(Player player, Room room)
    {
        _quests.Describe(player);
        if (room.Level.Script is not { } text)
            return;
        if (room.Script is null)
        {
            if (!_scripts.TryGetValue(room.LevelDefId, out var script))
                _scripts[room.LevelDefId] = script = Load(room.LevelDefId, text);
            room.Script = new RoomScript(script);
            foreach (var actor in script.actors.Where(actor => actor.type == StartUp))
                Run(room, player, room.Script.CommandsOf(actor.uuid));
        }
        else if (player.IsBack)
            KeepTurns(room.Script, player);
        else if (!player.IsReady)
        {
            // A player who has left the level and comes back no longer sees the dialogue. After a repaired connection it is still open.
            foreach (string taken in room.Script.Holders.Where(taken => taken.Value == player).Select(static taken => taken.Key).ToArray())
                Free(room, taken);
            foreach (var question in room.Script.Questions.Keys.Where(question => question.Player == player.Uuid).ToArray())
                TakeQuestion(room.Script, player, question.Object, out _);
        }
        if (player.IsBack)
            RecallQuestions(room.Script, player);
        player.Send(XtCmd.QuestStart, new RecievedQuestStartMessage([.. room.Script.Objects.Values.Select(static thing =>
            (thing.uuid, int.Parse(thing.type, CultureInfo.InvariantCulture)))]));
        foreach (var (id, state) in room.Script.States)
        {
            player.Send(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SET_STATE)
            {
                ObjectId = id, Value = state, Age = (float)(room.Script.Clock - room.Script.Changes.GetValueOrDefault(id)),
            });
        }
        foreach (int list in room.Script.Objectives.Keys)
            player.Send(XtCmd.QuestCommand, Describe(room.Script, list, isNew: false));
        foreach (var (kind, count) in room.Script.Tallies)
            player.Send(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SUMMARY_TALLY) { Index = kind, Value = count });
    }

    private QuestExportObject Load(string levelDefId, string text)
    {
        var script = QuestExportObject.FromJson(QuestExportObject.Unpack(text));
        var commands = script.actors.SelectMany(actor => actor.states ?? []).SelectMany(All).ToArray();
        string[] missing = [.. commands.Select(command => command.cmd).Where(_notYet.Contains).Distinct()];
        if (missing.Length > 0)
            _log.LogWarning("The script of level {Level} has commands that this server doesn't run: {Commands}", levelDefId, missing);
        _ownLoot.UnionWith(commands.Where(static command => command.cmd is Step.CheckObjective or Step.IsOwned)
            .SelectMany(static command => command.branches ?? []).SelectMany(All).Where(static command => command.cmd == Step.GiveLoot));
        return script;

        static IEnumerable<NetworkObjectCmd> All(NetworkObjectState state) =>
            state.cmds.SelectMany(command => (command.branches ?? []).SelectMany(All).Prepend(command));
    }

    /// <summary>A player has used a thing.</summary>
    public void Use(Player player, Room room, string id)
    {
        if (room.Script?.Objects.GetValueOrDefault(id) is not { } used)
            return;
        Run(room, player, room.Script.CommandsOf(id));
        _turns.Tell(Reported, hear => hear(player, room, used));
    }

    /// <summary>A player has found or bought something.</summary>
    public void Get(Player player, string item)
    {
        if (player.Room is not { Script: { } script } room)
            return;
        foreach (string counter in script.Trackers.Where(tracker => tracker.Item == item).Select(tracker => tracker.Counter))
            Run(room, player, script.CommandsOf(counter));
    }

    /// <summary>A player reports that they have entered a trigger, or that something has happened at an object, such as the end of a talk.</summary>
    /// <returns>False for objects that players use in another way.</returns>
    public bool Report(Player player, Room room, string id)
    {
        if (room.Script?.Objects.GetValueOrDefault(id) is not { } found)
            return false;
        if (IsTrigger(found))
        {
            if (!TryEnter(player, room, found))
                room.Script.Entries[(player, id)] = EntryPatience;
            return true;
        }
        if (found.type != Npc || found.defId != NoUse)
            return false;
        float range = player is { IsBack: true, SecondsInRoom: < LateReports } ? RangeAfterReturn
            : found.radius is { } own ? float.Parse(own, CultureInfo.InvariantCulture) : ReportRange;
        float distance = Vector3.Distance(found.position, player.Place.Position);
        if (distance > range)
        {
            LogRefusal(player, room, id, $"the player is {distance:0.0} m away, and may be {range:0.0} m away");
            return true;
        }
        Run(room, player, room.Script.CommandsOf(id));
        _turns.Tell(Reported, hear => hear(player, room, found));
        return true;
    }

    /// <returns>False if the server doesn't believe that the player is there yet.</returns>
    private bool TryEnter(Player player, Room room, CompileNetworkObjectInfo trigger)
    {
        if (!_moves.HasArrived(player) || !IsInside(trigger, player.Place.Position))
            return false;
        var commands = room.Script!.CommandsOf(trigger.uuid);
        if (room.Script.Inside.Add((player, trigger.uuid)) || commands.TrueForAll(IsUsedPick))
            Run(room, player, commands);
        return true;
    }

    /// <summary>Several picks can break at one lock, so the player needn't enter the trigger again for each.</summary>
    private static bool IsUsedPick(NetworkObjectCmd command) => command is { cmd: Step.UpdateItem, cmdParams: [Step.Decrement, Step.Lockpick, ..] };

    private static bool IsTrigger(CompileNetworkObjectInfo actor) =>
        actor is { states.Count: > 0, type: Trigger or RoundTrigger or GroupTrigger };

    private static bool IsInside(CompileNetworkObjectInfo trigger, Vector3 place)
    {
        var way = Vector3.Abs(place - trigger.position);
        return trigger.radius is { } radius ? way.Length() <= Number(radius)
            : way.X <= Number(trigger.halfWidthX) + TriggerSlack && way.Y <= Number(trigger.halfWidthY) + TriggerSlack
                && way.Z <= Number(trigger.halfWidthZ) + TriggerSlack;

        static float Number(string? text) => float.Parse(text ?? "0", CultureInfo.InvariantCulture);
    }

    /// <summary>Puts a thing that was used up into its first state again.</summary>
    public void Restore(Room room, string id)
    {
        if (room.Script is { } script && script.States.ContainsKey(id))
            SetState(room, script, id, 0);
    }

    /// <summary>Lets the timers of a room run, and notices who has left a trigger.</summary>
    public void Live(Room room, float seconds)
    {
        if (room.Script is not { } script)
            return;
        script.Clock += seconds;
        foreach (var (entry, left) in script.Entries.ToArray())
        {
            bool isOver = left <= seconds || entry.Player.Room != room || TryEnter(entry.Player, room, script.Objects[entry.Trigger]);
            if (isOver)
                script.Entries.Remove(entry);
            else
                script.Entries[entry] = left - seconds;
        }
        script.Inside.RemoveWhere(known => known.Player.Room != room || !IsInside(script.Objects[known.Trigger], known.Player.Place.Position));
        FreeLeft(room, script);
        foreach (var (pause, left) in script.Pauses.ToArray())
        {
            if (left <= seconds || pause.Player.Room != room)
                script.Pauses.Remove(pause);
            else
                script.Pauses[pause] = left - seconds;
        }
        if (script.Timers.Count == 0)
            return;
        foreach (string id in script.Timers.Keys.ToArray())
        {
            // Another timer that has just ended may have stopped this one, or started it again.
            if (!script.Timers.TryGetValue(id, out var timer))
                continue;
            if (timer.Left > seconds)
            {
                script.Timers[id] = timer with { Left = timer.Left - seconds };
                continue;
            }
            _turns.Guard(script.Timers, id);
            script.Timers.Remove(id);
            Run(room, timer.Player?.Room == room ? timer.Player : null, script.CommandsOf(id));
        }
    }

    private void Run(Room room, Player? player, List<NetworkObjectCmd> commands)
    {
        if (commands.Count > 0)
            Run(room, new RoomScript.Work(player, Backwards(commands)));
    }

    private static List<NetworkObjectCmd> Backwards(NetworkObjectState? branch) => Backwards(branch?.cmds ?? []);

    private static List<NetworkObjectCmd> Backwards(List<NetworkObjectCmd> commands) => [.. commands.AsEnumerable().Reverse()];

    private void Run(Room room, RoomScript.Work work)
    {
        var next = work.Next;
        for (int done = 0; next.Count > 0; done++)
        {
            if (done == MostCommands)
            {
                _log.LogError("Objects of level {Level} change each other without end. Their script was stopped.", room.LevelDefId);
                return;
            }
            var command = next[^1];
            next.RemoveAt(next.Count - 1);
            bool isQuestion = command.cmd is Step.Ask or Step.AskAll;
            // A mistake in one command of a script must not undo what the player has done, nor stop the rest of the script.
            bool isDone = _turns.Attempt(() =>
            {
                if (isQuestion)
                    Ask(room, command, work);
                else
                    next.AddRange(Do(room, room.Script!, command, work.Player));
            }, () => $"The command \"{command.cmd}\" of object {command.actor} in level {room.LevelDefId}");
            // The rest comes with the answer.
            if (isQuestion && isDone)
                return;
        }
    }

    private static int Number(NetworkObjectCmd command, int parameter) => int.Parse(command.cmdParams[parameter], CultureInfo.InvariantCulture);

    /// <returns>Commands that have to run next, in reverse order.</returns>
    private List<NetworkObjectCmd> Do(Room room, RoomScript script, NetworkObjectCmd command, Player? player)
    {
        int state = script.StateOf(command.actor);
        switch (command.cmd)
        {
            case Step.SetState: return SetState(room, script, command.actor, Number(command, 0));
            case Step.AddOne: return SetState(room, script, command.actor, state + 1);
            case Step.SubtractOne: return SetState(room, script, command.actor, state - 1);
            case Step.IsEqual: return Choose(command, state == Number(command, 0));
            case Step.IsAtLeast: return Choose(command, state >= Number(command, 0));
            case Step.IsAtMost: return Choose(command, state <= Number(command, 0));
            case Step.CheckGlobal: return Choose(command, Compare(state, command));
            // Each player can take something from each object once a day. Asking takes it.
            case Step.IsOwned: return Choose(command, player is not null && _finds.TryEmpty(player.Uuid, command.actor));
            case Step.Draw: return Draw(command);
            case Step.TakeTurn when player is not null: return TakeTurn(room, script, command.actor, player);
            case Step.HasTurn: return Choose(command, player is not null && script.Holders.GetValueOrDefault(command.actor) == player);
            case Step.GivePrize when player is not null:
                _turns.Tell(Solved, hear => hear(player));
                break;
            case Step.Start when script.Objects.GetValueOrDefault(command.actor) is { } actor && actor.type == Timer:
                _turns.Guard(script.Timers, command.actor);
                script.Timers[command.actor] = (int.Parse(actor.local, CultureInfo.InvariantCulture), player);
                break;
            case Step.Start: return Backwards(script.CommandsOf(command.actor));
            case Step.Stop:
                _turns.Guard(script.Timers, command.actor);
                script.Timers.Remove(command.actor);
                break;
            case Step.GiveLikes when player is not null:
                Items.Tell(player, [.. _goods.Give(player.Uuid, Goods.Likes, Number(command, 0))]);
                break;
            case Step.GiveExperience when player is not null:
                _experience.Reward(player, AchievementActionType.Complete, tags: AchievementTag.QuestStep);
                break;
            case Step.GiveLoot:
                GiveLoot(room, command, player);
                break;
            case Step.AddQuest when player is not null:
                _quests.Begin(player, command.cmdParams[0]);
                break;
            case Step.CheckObjective:
                return Choose(command, player is not null && IsAtObjective(player, command));
            case Step.UpdateTask when command.cmdParams is [_, _, _, var quest, var thing, _]:
                if (player is not null && script.Pauses.TryAdd((player, thing), Number(command, 5)))
                    _quests.Count(player, quest, Number(command, 0), Number(command, 1), Number(command, 2));
                break;
            case Step.UpdateTask when command.cmdParams is [_, _, _, var quest, .. var thing]:
                if (player is not null)
                    _quests.Count(player, quest, Number(command, 0), Number(command, 1), Number(command, 2), thing.FirstOrDefault());
                break;
            case Step.GiveObjective when command.cmdParams is [_, _, _, var quest]:
                if (player is not null)
                    _quests.Give(player, quest, Number(command, 0), Number(command, 1));
                break;
            case Step.UpdateTally when command.cmdParams is [_, var quest]:
                if (player is not null)
                    _quests.Tally(player, quest, Number(command, 0));
                break;
            case Step.UpdateItem when player is not null && command.cmdParams is [Step.Unlock, Step.Riddle, var shop, ..]:
                _turns.Tell(RiddlesShown, hear => hear(player, shop));
                break;
            case Step.UpdateItem when player is not null && IsUsedPick(command):
                _locks.BreakPick(player);
                break;
            case Step.UpdateItem when player is not null && command.cmdParams is [Step.Unlock, var kind, var found]:
                NoteFind(player, kind, found);
                break;
            case Step.UpdateTask or Step.GiveObjective or Step.UpdateTally:
                UpdateQuest(room, script, command);
                break;
        }
        return [];
    }

    /// <summary>Compares a state with a number of the content. 1 stands for equal, 2 for at least, 3 for at most.</summary>
    private bool Compare(int state, NetworkObjectCmd command) =>
        _facts.Numbers.GetValueOrDefault(command.cmdParams[1]) is { } number && Number(command, 0) switch
        {
            1 => state == number,
            2 => state >= number,
            _ => state <= number,
        };

    private List<NetworkObjectCmd> SetState(Room room, RoomScript script, string id, int state)
    {
        if (script.StateOf(id) == state)
            return [];
        _turns.Guard(script.States, id);
        _turns.Guard(script.Changes, id);
        _turns.Guard(script.Holders, id);
        (script.States[id], script.Changes[id]) = (state, script.Clock);
        if (state == 0)
            script.Holders.Remove(id);
        room.Tell(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SET_STATE) { ObjectId = id, Value = state });
        return script.Objects.GetValueOrDefault(id)?.type == Variable ? Backwards(script.CommandsOf(id)) : [];
    }

    private static List<NetworkObjectCmd> Choose(NetworkObjectCmd command, bool holds) =>
        Backwards(command.branches?.Find(branch => branch.name == (holds ? "1" : "0")));

    /// <summary>
    /// Chooses a branch by chance. The name of each branch is its chance in percent, plus the chances of all branches before it.
    /// </summary>
    private static List<NetworkObjectCmd> Draw(NetworkObjectCmd command)
    {
        float drawn = RandomNumbers.Shared.NextSingle() * 100;
        return Backwards(command.branches?.Find(branch => float.Parse(branch.name, CultureInfo.InvariantCulture) > drawn)
            ?? command.branches?.LastOrDefault());
    }
}
