using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Keeps how far each player is in their own quests, whoever else is in the room. What players do counts only for the objective that
/// they have reached. Once all its tasks are done, the next one begins.
/// </summary>
[ServerPart]
internal sealed partial class PlayerQuests(Turns turns, Store store, Items items, WorldFacts facts, UserVars variables, Gifts gifts,
    Experience experience, Season season, TimeProvider time)
{
    /// <summary>The quest of new players. It gives no experience: nobody should reach a new level before they have seen the world.</summary>
    internal const string FirstSteps = QuestDefDefines.QUEST_FIRSTSTEPS;

    internal const string DarkLighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE, LightOfYourOwn = QuestDefDefines.QUEST_LIGHTOFYOUROWN;

    private const int Main = RecievedQuestCommandMessage.PrimaryKey;

    private const string Component = "Quest";

    /// <summary>The names of what players can find in a quest, by the number of its kind.</summary>
    private static readonly string[] _finds = ["sideQuests", "cinders", "secrets", "treasures", "puzzles"];

    /// <summary>The client of a player shows a quest now.</summary>
    public event Action<Player>? Opened;

    /// <summary>A player has reached the last objective of a quest.</summary>
    public event Action<Player, string>? Finished;

    /// <summary>
    /// Gives a player without any quest the first one. Those who have a creature already don't need the first steps. Parties once handed them on
    /// to everybody, and nobody else can finish them.
    /// </summary>
    public void GiveFirst(Account account)
    {
        if (items.FindByDef(account.Uuid, ItemType.Quest, FirstSteps) is { } first && IsOpen(first)
            && items.FindByDef(account.Uuid, ItemType.Quest, DarkLighthouse) is not null)
        {
            first.Components[Component]!["open"] = false;
            items.Save(first);
        }
        if (MissesHomeQuest(account.Uuid))
            Add(account.Uuid, LightOfYourOwn);
        if (items.Of(account.Uuid, ItemType.Quest).Count == 0)
            Add(account.Uuid, account.Flags.HasFlag(AccountPendingFlag.CustomizationCompleted) ? DarkLighthouse : FirstSteps);
    }

    /// <summary>Older versions of the game have not stored all names of objectives and tasks.</summary>
    public void Complete(string owner)
    {
        var old = store.List("""SELECT def FROM quests WHERE owner = ? AND progress NOT LIKE '%"AllTaskNames"%'""",
            static row => row.GetString(0), owner);
        foreach (string quest in old.Where(facts.Quests.ContainsKey))
            Save(owner, quest, ReadAny(owner, quest)!);
    }

    /// <summary>The quest at home begins with the last words of the lighthouse's, but players may have left before that.</summary>
    public bool MissesHomeQuest(string owner) => items.FindByDef(owner, ItemType.Quest, DarkLighthouse) is { } lit && !IsOpen(lit)
        && items.FindByDef(owner, ItemType.Quest, LightOfYourOwn) is null;

    /// <summary>Whether the player has the quest, or has had it. Quests of events don't count on other days.</summary>
    public bool Knows(Player player, string quest) => items.FindByDef(player.Uuid, ItemType.Quest, quest) is not null
        && facts.Quests.GetValueOrDefault(quest)?.When?.Contains(time.GetUtcNow().UtcDateTime) != false;

    /// <summary>Whether the player has done what comes before a quest, so that they could begin it now.</summary>
    public bool MayBegin(Player player, string quest)
    {
        if (facts.Quests.GetValueOrDefault(quest) is not { } wanted || quest == FirstSteps)
            return false;
        if (wanted.When is { } days)
        {
            return days.Contains(time.GetUtcNow().UtcDateTime) && variables.Get(player.Uuid, wanted.Introduction) != 0
                && !IsBegun(player.Uuid, quest, days);
        }
        // Other quests begin only once.
        if (items.FindByDef(player.Uuid, ItemType.Quest, quest) is not null)
            return false;
        string before = quest switch
        {
            DarkLighthouse => FirstSteps,
            LightOfYourOwn => DarkLighthouse,
            _ => facts.Quests.FirstOrDefault(known => known.Value.Next == quest).Key ?? "",
        };
        return before.Length == 0 || HasFinished(player.Uuid, before);
    }

    /// <summary>Whether the player is on a quest that would begin anew if they left the land now.</summary>
    public bool WouldLoseQuest(Player player) => facts.Quests.GetValueOrDefault(player.Quest)?.Land is { Length: > 0 }
        && Read(player.Uuid, player.Quest)?.Lists.GetValueOrDefault(Main) is { } now && HasBegun(now);

    private static bool HasBegun(ListProgress now) => now.Objective > 0 || now.Tasks.Count > 0;

    /// <summary>Begins a quest, unless the player has had it before. Quests of events begin once each time that the event comes.</summary>
    public void Begin(Player player, string quest)
    {
        if (facts.Quests.GetValueOrDefault(quest)?.When is { } days)
        {
            Renew(player, quest, days);
            return;
        }
        if (items.FindByDef(player.Uuid, ItemType.Quest, quest) is not null || Add(player.Uuid, quest) is not { } item)
            return;
        Items.Tell(player, item);
        DescribeOthers(player, quest);
    }

    internal Item? Add(string owner, string quest)
    {
        if (!facts.Quests.ContainsKey(quest))
            return null;
        Save(owner, quest, Beginning());
        return items.Add(owner, ItemType.Quest, quest, new JsonObject { [Component] = new JsonObject { ["open"] = true, ["completions"] = 0 } });
    }

    /// <summary>The client shows a quest now, and hears of all its changes until the player leaves the room.</summary>
    [Command(XtCmd.QuestOpen)]
    public void Open(Player player, RecievedQuestOpenMessage request)
    {
        if (facts.Quests.GetValueOrDefault(request.QuestDefId)?.When is { } days && !Renew(player, request.QuestDefId, days))
            return;
        foreach (var quest in items.Of(player.Uuid, ItemType.Quest).Where(quest => IsOpen(quest) && Knows(player, quest.DefId)))
            CatchUp(player, quest.DefId);
        if (Read(player.Uuid, request.QuestDefId) is null)
        {
            // A client can miss the end of a quest if it loses its connection in that moment.
            if (ReadAny(player.Uuid, request.QuestDefId)?.Lists.GetValueOrDefault(Main) is { } last)
                player.Send(XtCmd.QuestCommand, Describe(Main, last));
            return;
        }
        player.Quest = request.QuestDefId;
        player.Send(XtCmd.QuestOpen, new RecievedQuestOpenMessage(request.QuestDefId));
        DescribeOthers(player);
        Describe(player);
        turns.Tell(Opened, hear => hear(player));
    }

    /// <summary>Lets a player go on who has already done all that today's version of the quest asks for.</summary>
    private void CatchUp(Player player, string quest)
    {
        foreach (int list in Read(player.Uuid, quest)?.Lists.Keys.ToArray() ?? [])
        {
            // The end of a quest has no tasks. Nobody stands there before the quest has ended, unless an author has taken steps out of it.
            if (Read(player.Uuid, quest) is { } progress && progress.Lists[list] is var now && TargetsOf(quest, list, now.Objective) is { } targets
                && HasDone(targets, now) && (targets.Count > 0 || list == Main))
                Give(player, quest, list, targets.Count > 0 ? now.Objective + 1 : now.Objective, progress);
        }
    }

    private static bool HasDone(List<int> targets, ListProgress now) =>
        !targets.Where((target, task) => now.Tasks.GetValueOrDefault(task) < target).Any();

    /// <summary>Lets developers play a quest again from its beginning.</summary>
    [Command(XtCmd.QuestResetQuestsDEBUG)]
    public void Restart(Player player, RecievedQuestOpenMessage request)
    {
        if (!player.IsDeveloper || items.FindByDef(player.Uuid, ItemType.Quest, request.QuestDefId) is not { } item)
            return;
        Save(player.Uuid, request.QuestDefId, Beginning());
        Open(player, item, true);
        if (player.Quest == request.QuestDefId)
            Describe(player);
    }

    /// <summary>Tells a player how far they are in the quest that their client shows.</summary>
    public void Describe(Player player)
    {
        if (Read(player.Uuid, player.Quest) is not { } progress)
            return;
        // Clients show the first side quest that they hear of, so those that are done come last.
        foreach (var (list, now) in progress.Lists.OrderBy(one => TargetsOf(player.Quest, one.Key, one.Value.Objective) is not { Count: > 0 }))
            player.Send(XtCmd.QuestCommand, Describe(list, now));
        foreach (var (kind, count) in progress.Tallies)
            player.Send(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SUMMARY_TALLY) { Index = kind, Value = count });
    }

    /// <summary>
    /// The commands about objectives are only for the quest that the client shows. Characters and things must know of the others too, so
    /// their progress comes with their items.
    /// </summary>
    private void DescribeOthers(Player player, string? only = null)
    {
        Item[] others = [.. items.Of(player.Uuid, ItemType.Quest).Where(item =>
            item.DefId != player.Quest && (only is null || item.DefId == only) && IsOpen(item) && Knows(player, item.DefId))];
        foreach (var item in others)
        {
            item.Components[Component]!["progress"] = new JsonArray([.. (ReadAny(player.Uuid, item.DefId)?.Lists ?? []).Select(list => new JsonObject
            {
                ["list"] = list.Key, ["objective"] = list.Value.Objective,
                ["done"] = new JsonArray([.. list.Value.Tasks.Where(task => IsDone(item.DefId, list.Key, list.Value.Objective, task))
                    .Select(static task => (JsonNode)task.Key)]),
            })]);
        }
        if (others.Length > 0)
            player.Send(XtCmd.ItemListMoreResponse, new ItemsMessage([.. others.Select(static item => item.ToJson())]));
    }

    private bool IsDone(string quest, int list, int objective, KeyValuePair<int, int> task) =>
        task.Value >= (TargetsOf(quest, list, objective)?.ElementAtOrDefault(task.Key) ?? int.MaxValue);

    private static RecievedQuestCommandMessage Describe(int list, ListProgress now, bool isNew = false) => new(EQuestCMD.GIVE_OBJECTIVE)
    {
        Key = list, Index = now.Objective, Value = isNew ? 1 : 0, Tasks = [.. now.Tasks.Select(task => (task.Key, task.Value))],
    };

    /// <summary>The current objective of a list. Null if the player isn't on this quest, or hasn't begun the list.</summary>
    public int? ObjectiveOf(Player player, string quest, int list) => Read(player.Uuid, quest)?.Lists.GetValueOrDefault(list)?.Objective;

    /// <summary>Whether a task of the current objective still has to be done.</summary>
    public bool IsOpen(Player player, string quest, int list, int objective, int task) =>
        Read(player.Uuid, quest)?.Lists.GetValueOrDefault(list) is { } now && now.Objective == objective
        && TargetsOf(quest, list, objective)?.ElementAtOrDefault(task) > now.Tasks.GetValueOrDefault(task);

    /// <summary>Counts a task, if the player has reached its objective and the task isn't done yet.</summary>
    /// <param name="thing">What counts for the task. If it has counted before, nothing happens. Null if it may count again.</param>
    public void Count(Player player, string quest, int list, int objective, int task, string? thing = null)
    {
        if (Read(player.Uuid, quest) is not { } progress || progress.Lists.GetValueOrDefault(list) is not { } now || now.Objective != objective
            || TargetsOf(quest, list, objective) is not { } targets || (uint)task >= (uint)targets.Count)
            return;
        int done = now.Tasks.GetValueOrDefault(task);
        if (done >= targets[task] || thing is not null && !now.Things.Add($"{task} {thing}"))
            return;
        now.Tasks[task] = done + 1;
        Save(player.Uuid, quest, progress);
        Tell(player, quest, new RecievedQuestCommandMessage(EQuestCMD.TASK_PROGRESS) { Key = list, Index = task, Value = done + 1 });
        bool isDone = HasDone(targets, now);
        // Players who begin a quest anew don't get experience twice.
        if (isDone && list == Main && objective >= progress.Rewarded)
        {
            progress = progress with { Rewarded = objective + 1 };
            if (quest != FirstSteps)
                experience.Reward(player, AchievementActionType.Complete, thing: quest, tags: AchievementTag.QuestStep);
        }
        if (isDone)
            Give(player, quest, list, objective + 1, progress);
    }

    /// <summary>Begins an objective, or a side list.</summary>
    public void Give(Player player, string quest, int list, int objective)
    {
        if (Read(player.Uuid, quest) is { } progress && TargetsOf(quest, list, objective) is not null)
            Give(player, quest, list, objective, progress);
    }

    private void Give(Player player, string quest, int list, int objective, QuestProgress progress)
    {
        var now = progress.Lists[list] = new ListProgress { Objective = objective };
        Save(player.Uuid, quest, progress);
        if (list == Main && TargetsOf(quest, list, objective) is not { Count: > 0 })
            Finish(player, quest, progress);
        Tell(player, quest, Describe(list, now, isNew: true));
    }

    /// <summary>Takes a player back to the beginning of a quest, unless they have finished it.</summary>
    public void Restart(Player player, string quest)
    {
        if (Read(player.Uuid, quest) is { } progress && progress.Lists.GetValueOrDefault(Main) is { } now && HasBegun(now))
            Save(player.Uuid, quest, Beginning() with { Rewarded = progress.Rewarded });
    }

    /// <summary>Whether the player has finished the quest at least once.</summary>
    public bool HasFinished(string owner, string quest) =>
        (int?)items.FindByDef(owner, ItemType.Quest, quest)?.Components[Component]?["completions"] > 0;

    /// <summary>Adds one to what the player has found in a quest, whichever quest their client shows.</summary>
    public void Tally(Player player, string quest, int kind)
    {
        if (Read(player.Uuid, quest) is not { } progress)
            return;
        int before = progress.Tallies.GetValueOrDefault(kind), most = FindsOf(quest).ElementAtOrDefault(kind);
        int count = progress.Tallies[kind] = Math.Max(before, Math.Min(before + 1, most));
        Save(player.Uuid, quest, progress);
        Tell(player, quest, new RecievedQuestCommandMessage(EQuestCMD.SUMMARY_TALLY) { Index = kind, Value = count });
    }

    private void Finish(Player player, string quest, QuestProgress progress)
    {
        if (items.FindByDef(player.Uuid, ItemType.Quest, quest) is not { } item)
            return;
        var finds = FindsOf(quest);
        var tallies = new JsonObject();
        for (int kind = 0; kind < finds.Count; kind++)
            tallies[_finds[kind]] = new JsonObject { ["current"] = progress.Tallies.GetValueOrDefault(kind), ["targetMax"] = finds[kind] };
        item.Components[Component] = new JsonObject
        {
            ["open"] = false, ["best"] = new JsonObject { ["summaryTallies"] = tallies },
            ["completions"] = ((int?)item.Components[Component]?["completions"] ?? 0) + 1,
        };
        items.Save(item);
        Items.Tell(player, item);
        if (quest != FirstSteps)
            experience.Reward(player, AchievementActionType.Complete, thing: quest, tags: AchievementTag.Quest);
        season.Count(player, AchievementActionType.Complete, thing: quest, tags: AchievementTag.Quest);
        if (finds.Count > 0 && !finds.Where((most, kind) => progress.Tallies.GetValueOrDefault(kind) < most).Any())
            gifts.Give(player, facts.Quests[quest].Prize, GiftFromType.QuestAllComplete);
        if (facts.Quests[quest].IsInLog)
        {
            player.Send(XtCmd.QuestGenericLinearQuestComplete,
                new RecievedQuestGenericLinearQuestCompleteMessage(int.Parse(quest, CultureInfo.InvariantCulture)));
        }
        turns.Tell(Finished, hear => hear(player, quest));
    }

    /// <summary>How many things of each kind there are to find in a quest.</summary>
    private List<int> FindsOf(string quest) => facts.Quests.GetValueOrDefault(quest)?.Finds ?? [];

    private void Tell(Player player, string quest, RecievedQuestCommandMessage message)
    {
        if (player.Quest == quest)
            player.Send(XtCmd.QuestCommand, message);
        else if (message.Command != EQuestCMD.SUMMARY_TALLY)
            DescribeOthers(player, quest);
    }

    /// <summary>How often each task of an objective must be done. Null if there is no such objective.</summary>
    private List<int>? TargetsOf(string quest, int list, int objective) => Find(quest, list, objective)?.Targets;

    internal ObjectiveFacts? Find(string quest, int list, int objective) =>
        facts.Quests.GetValueOrDefault(quest)?.Lists.GetValueOrDefault(list)?.ElementAtOrDefault(objective);

    private QuestProgress Beginning() => new() { Lists = { [Main] = new ListProgress() }, Began = time.GetUtcNow().ToUnixTimeMilliseconds() };

    /// <summary>Returns null if the player doesn't have the quest, or has finished it.</summary>
    private QuestProgress? Read(string owner, string quest) =>
        items.FindByDef(owner, ItemType.Quest, quest) is { } item && IsOpen(item)
            ? ReadAny(owner, quest) : null;

    private QuestProgress? ReadAny(string owner, string quest)
    {
        var stored = store.First("SELECT progress FROM quests WHERE owner = ? AND def = ?",
            static row => JsonSerializer.Deserialize<QuestProgress>(row.GetString(0)), owner, quest);
        return facts.Quests.GetValueOrDefault(quest)?.Lists is { } today ? stored?.FollowContent(today) : stored;
    }

    private static bool IsOpen(Item quest) => (bool?)quest.Components[Component]?["open"] == true;

    private void Save(string owner, string quest, QuestProgress progress)
    {
        if (facts.Quests.GetValueOrDefault(quest)?.Lists is { } today)
            progress.NoteNames(today);
        store.Run("INSERT INTO quests (owner, def, progress) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET progress = excluded.progress",
            owner, quest, JsonSerializer.Serialize(progress));
    }
}
