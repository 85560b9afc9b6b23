using Server;

namespace Tamsel.Server;

/// <summary>How far a player is in a quest.</summary>
internal sealed record QuestProgress
{
    private const int Main = RecievedQuestCommandMessage.PrimaryKey;

    /// <summary>When the quest began, in milliseconds since 1970. Quests of events need it.</summary>
    public long Began { get; init; }

    /// <summary>For how many main objectives the player has got experience.</summary>
    public int Rewarded { get; init; }

    /// <summary>The current objective of each list. -1 is the list of the main objectives.</summary>
    public Dictionary<int, ListProgress> Lists { get; init; } = [];

    /// <summary>The side lists that are no longer in the content.</summary>
    public List<ListProgress> Missing { get; init; } = [];

    /// <summary>
    /// The names of the objectives in all side lists, also in those that the player hasn't begun. Empty if an older version of the game has stored
    /// this.
    /// </summary>
    public List<string> SideNames { get; set; } = [];

    /// <summary>What the player has found, by its kind.</summary>
    public Dictionary<int, int> Tallies { get; init; } = [];

    /// <summary>Notes how everything is called today, so that <see cref="FollowContent"/> finds it in later versions of the quest.</summary>
    internal void NoteNames(Dictionary<int, List<ObjectiveFacts>> today)
    {
        SideNames = [.. today.Where(static list => list.Key != Main).SelectMany(static list => list.Value).Select(static one => one.Name)];
        foreach (var (list, now) in Lists)
        {
            if (today.GetValueOrDefault(list)?.ElementAtOrDefault(now.Objective) is not { } objective)
                continue;
            (now.Name, now.Names) = (objective.Name, [.. today[list].Select(static one => one.Name)]);
            (now.TaskNames, now.AllTaskNames) = (objective.Tasks ?? [], [.. TasksOf(today[list])]);
        }
    }

    /// <summary>
    /// Finds the player's place in today's version of the quest. They stay at their objectives, and keep what they have done for each task, wherever
    /// these are now. If an author has removed a main objective, the next one takes its place. Side quests that are missing wait until they are back.
    /// </summary>
    internal QuestProgress FollowContent(Dictionary<int, List<ObjectiveFacts>> today)
    {
        var now = this with { Lists = [], Missing = [], Rewarded = CountPassed(today[Main], Lists[Main].Names, Rewarded) };
        foreach (var (number, then) in Lists)
        {
            if (FindList(today, number, then) is { } list && now.Continue(today, list, then))
                continue;
            if (number == Main)
                now.Lists[Main] = new() { Objective = Math.Min(CountPassed(today[Main], then.Names, then.Objective), today[Main].Count - 1) };
            else
                now.Missing.Add(then);
        }
        foreach (var then in Missing)
        {
            if (FindListByName(today, then) is not { } list || !now.Continue(today, list, then))
                now.Missing.Add(then);
        }
        return now;
    }

    /// <returns>False if the list no longer has the player's objective.</returns>
    private bool Continue(Dictionary<int, List<ObjectiveFacts>> today, int list, ListProgress then) =>
        then.FindObjective(today[list]) is { } objective
        && Lists.TryAdd(list, then.FollowTasks(today[list][objective].Tasks ?? []) with { Objective = objective });

    /// <summary>How many of today's objectives a player has passed.</summary>
    /// <param name="before">The names of the former objectives. Empty if an older version of the game has stored the progress.</param>
    /// <param name="count">How many of them the player has done.</param>
    private static int CountPassed(List<ObjectiveFacts> today, List<string> before, int count) =>
        before.Count == 0 || before.SequenceEqual(today.Select(static objective => objective.Name)) ? count
            : before.Take(count).Select(name => today.FindIndex(objective => objective.Name == name) + 1).Append(0).Max();

    /// <summary>The number that a list has today. Side lists get other numbers when an author adds or removes one.</summary>
    private int? FindList(Dictionary<int, List<ObjectiveFacts>> today, int number, ListProgress then)
    {
        bool isThere = today.TryGetValue(number, out var same);
        // Older versions of the game have stored no names. Lists that share a name can only be told apart by their numbers.
        if (isThere && (number == Main || then.Name.Length == 0 || then.HasNameIn(same!)))
            return number;
        if (FindListByName(today, then) is { } moved)
            return moved;
        // New names at the place of a list that is gone are better names for the same list, if the tasks are the same.
        return isThere && SideNames.Count > 0 && !same!.Exists(objective => SideNames.Contains(objective.Name))
            && TasksOf(same).SequenceEqual(then.AllTaskNames) ? number : null;
    }

    private static IEnumerable<string> TasksOf(List<ObjectiveFacts> list) => list.SelectMany(static objective => objective.Tasks ?? []);

    private static int? FindListByName(Dictionary<int, List<ObjectiveFacts>> today, ListProgress then) =>
        today.Where(list => list.Key != Main && then.HasNameIn(list.Value)).Select(static list => (int?)list.Key).FirstOrDefault();
}

/// <summary>How far a player is in a list of objectives.</summary>
internal sealed record ListProgress
{
    public int Objective { get; init; }

    /// <summary>See <see cref="ObjectiveFacts.Name"/>. Empty if an older version of the game has stored this.</summary>
    public string Name { get; set; } = "";

    /// <summary>The names of all objectives of the list. Empty if an older version of the game has stored this.</summary>
    public List<string> Names { get; set; } = [];

    /// <summary>See <see cref="ObjectiveFacts.Tasks"/>. Empty if an older version of the game has stored this.</summary>
    public List<string> TaskNames { get; set; } = [];

    /// <summary>The same for all objectives of the list.</summary>
    public List<string> AllTaskNames { get; set; } = [];

    /// <summary>How often each task was done.</summary>
    public Dictionary<int, int> Tasks { get; init; } = [];

    /// <summary>The tasks and the things that have counted for them, if each thing counts only once.</summary>
    public HashSet<string> Things { get; init; } = [];

    /// <summary>Whether today's list has one of the former objectives.</summary>
    internal bool HasNameIn(List<ObjectiveFacts> today) =>
        today.Exists(objective => objective.Name.Length > 0 && (objective.Name == Name || Names.Contains(objective.Name)));

    /// <summary>The number that the player's objective has in its list today. Null if it is gone.</summary>
    internal int? FindObjective(List<ObjectiveFacts> today)
    {
        var same = today.ElementAtOrDefault(Objective);
        if (same is not null && (Name.Length == 0 || Name == same.Name))
            return Objective;
        if (Name.Length > 0 && today.FindIndex(objective => objective.Name == Name) is >= 0 and var moved)
            return moved;
        // An objective with the same tasks at the same place is still the same one: an author has only given it another name.
        return same?.Tasks?.SequenceEqual(TaskNames) == true ? Objective : null;
    }

    /// <summary>Keeps what the player has done with its tasks, wherever these are today.</summary>
    internal ListProgress FollowTasks(List<string> today)
    {
        // Older versions of the game have stored no names. Tasks with the same text can't be told apart.
        if (TaskNames.Count == 0 || TaskNames.SequenceEqual(today) || !IsDistinct(TaskNames) || !IsDistinct(today))
            return this;
        var places = TaskNames.Select((name, task) => FindTask(today, name, task)).ToList();
        return this with
        {
            Tasks = Tasks.Where(task => PlaceOf(task.Key) is not null).ToDictionary(task => PlaceOf(task.Key)!.Value, static task => task.Value),
            Things = [.. Things.Select(static thing => thing.Split(' ', 2)).Where(thing => PlaceOf(int.Parse(thing[0])) is not null)
                .Select(thing => $"{PlaceOf(int.Parse(thing[0]))} {thing[1]}")],
        };

        int? PlaceOf(int task) => places.ElementAtOrDefault(task);
        static bool IsDistinct(List<string> tasks) => tasks.Distinct().Count() == tasks.Count;
    }

    /// <summary>The number that a task has today. Null if it is gone.</summary>
    private int? FindTask(List<string> today, string name, int task) =>
        today.IndexOf(name) is >= 0 and var place ? place
            // A new text at the place of one that is gone is a better text for the same task.
            : task < today.Count && !TaskNames.Contains(today[task]) ? task : null;
}
