namespace Tamsel.Server;

/// <summary>
/// Counts the points in the builders' yard, and keeps each player's best results. The client says what its workers have delivered. That
/// counts as far as the player's plan can deliver it, and only when the workers have had the time for it.
/// </summary>
[ServerPart]
internal sealed class BuildersYard
{
    private sealed record Visit(string Level, int Index, bool IsExpert, BuildersFollyLevelFacts Goals)
    {
        /// <summary>What the player's plan can deliver.</summary>
        public List<BuildersFollyRules.Product> Possible { get; set; } = [];

        /// <summary>When the workers have begun, and how many seconds they need at least. Null before the first run.</summary>
        public (Moment Begin, float Seconds)? Run { get; set; }

        /// <summary>What the workers have delivered. Null until they have finished.</summary>
        public List<BuildersFollyRules.Product>? Produced { get; set; }
    }

    private readonly Dictionary<string, Visit> _visits = [];

    private readonly BegunGames _runs;
    private readonly UserVars _variables;
    private readonly RoundPrizes _prizes;
    private readonly Season _season;

    public BuildersYard(UserVars variables, RoundPrizes prizes, Season season, BegunGames runs, Minigames games, Rooms rooms, Players players)
    {
        (_variables, _prizes, _season, _runs) = (variables, prizes, season, runs);
        games.Received += Handle;
        rooms.Joined += player => _visits.Remove(player.Uuid);
        players.Left += player => _visits.Remove(player.Uuid);
    }

    private void Handle(Player player, Room room, string[] words)
    {
        if (!player.Content.BuildersYards.TryGetValue(room.LevelDefId, out var yard))
            return;
        var visit = _visits.GetValueOrDefault(player.Uuid);
        switch (words[0])
        {
            case BuildersFollyCommands.StartLevel when Minigames.Read(words, static data => new BuildersFollyStartLevelRequest(data)) is { } start:
                Start(player, room.LevelDefId, yard, start.LevelIndex, start.IsExpert);
                break;
            case BuildersFollyPlan.Command when visit is not null:
                BeginRun(player, yard, visit, BuildersFollyPlan.Read(words.AsSpan(1)));
                break;
            case BuildersFollyCommands.RequestResults when visit?.Run is { } run
                && player.Clock.Measure(run.Begin, player.Clock.Take()) >= run.Seconds
                && Minigames.Read(words, static data => new BuildersFollyResultsRequest(data)) is { } results:
                var possible = visit.Possible.ToList();
                visit.Produced = [.. results.Products.Where(possible.Remove)];
                break;
            case BuildersFollyCommands.EditLevels when words.Length == 1 && player.IsDeveloper:
                Minigames.Tell(player, new CasualGameCommand(BuildersFollyCommands.EditLevels));
                break;
            case BuildersFollyCommands.EndLevel when words.Length == 1:
                End(player, yard);
                break;
        }
    }

    /// <summary>The workers begin to carry out a plan. After a lost connection, the client tells the plan of the same run once more.</summary>
    private void BeginRun(Player player, BuildersFollyFacts yard, Visit visit, BuildersFollyPlan? plan)
    {
        (visit.Possible, visit.Produced) = (Inspect(yard, visit, plan), null);
        string run = string.Join(' ', visit.Possible.Select(static thing => $"{thing}").Prepend($"{visit.Level} {visit.Index} {visit.IsExpert}"));
        visit.Run = (_runs.Begin(player, run), plan?.ShortestRun ?? 0);
    }

    /// <summary>Begins a level, if the player has passed the one before it. The last normal level opens the expert ones.</summary>
    private void Start(Player player, string level, BuildersFollyFacts yard, int index, bool isExpert)
    {
        var levels = (isExpert ? yard.ExpertLevelGoals : yard.LevelGoals) ?? [];
        bool mayPlay = index >= 0 && index < levels.Count
            && (index > 0 ? BuildersFollyRules.IsOpen(index, place => _variables.Get(player.Uuid, ScoresOf(yard, isExpert), place))
                : !isExpert || OpenExpertLevels(player, yard));
        if (mayPlay)
            _visits[player.Uuid] = new Visit(level, index, isExpert, levels[index]);
        Minigames.Tell(player, new BuildersFollyStartLevelMessage(mayPlay ? index : BuildersFollyStartLevelMessage.Refused));
    }

    /// <returns>False if the player hasn't passed the last normal level.</returns>
    private bool OpenExpertLevels(Player player, BuildersFollyFacts yard)
    {
        string scores = yard.ExpertLevelScoresUserVarDefId;
        bool isOpen = BuildersFollyRules.IsExpertOpen(
            _variables.Get(player.Uuid, yard.LevelScoresUserVarDefId, (yard.LevelGoals?.Count ?? 0) - 1),
            i => _variables.Get(player.Uuid, scores, i));
        if (isOpen && _variables.Get(player.Uuid, scores, BuildersFollyRules.PlaceOfOpening) == 0)
            _variables.Set(player, scores, 1, BuildersFollyRules.PlaceOfOpening);
        return isOpen;
    }

    private static List<BuildersFollyRules.Product> Inspect(BuildersFollyFacts yard, Visit visit, BuildersFollyPlan? plan) =>
        plan is not null && (visit.IsExpert ? yard.ExpertBoards : yard.Boards)?.ElementAtOrDefault(visit.Index) is { } board
            ? BuildersFollyInspection.DeliveriesOf(board, yard.Crafts ?? [], plan)
            : [];

    private static string ScoresOf(BuildersFollyFacts yard, bool isExpert) =>
        isExpert ? yard.ExpertLevelScoresUserVarDefId : yard.LevelScoresUserVarDefId;

    /// <summary>Tells the points of a level. Stars that the player didn't have yet bring a prize.</summary>
    private void End(Player player, BuildersFollyFacts yard)
    {
        int points = 0;
        if (_visits.TryGetValue(player.Uuid, out var visit) && visit.Produced is { } produced)
        {
            // The run stays: if this answer is lost, the client reports the same run once more.
            visit.Produced = null;
            points = BuildersFollyRules.PointsOf((visit.Goals.Goals ?? []).Select(static goal =>
                (new BuildersFollyRules.Product(goal.ResourceIndex, goal.StationIndex, goal.DyeIndex), goal.GoalPoints)), produced);
            string scores = ScoresOf(yard, visit.IsExpert);
            int best = (int)_variables.Get(player.Uuid, scores, visit.Index);
            if (points > best)
            {
                long total = _variables.Get(player.Uuid, scores, BuildersFollyRules.PlaceOfTotal) + points - best;
                _variables.Set(player, scores, points, visit.Index);
                _variables.Set(player, scores, total, BuildersFollyRules.PlaceOfTotal);
                OpenExpertLevels(player, yard);
            }
            // The client may report the same run several times.
            if (BuildersFollyRules.StarsOf(points) > 0)
                _season.Count(player, AchievementActionType.CompleteLevel, key: $"{scores}/{visit.Index}", tags: AchievementTag.Game);
            var tables = player.Content.GamePrizes.GetValueOrDefault(visit.Level)?.FirstOrDefault() ?? [];
            for (int star = BuildersFollyRules.StarsOf(best); star < BuildersFollyRules.StarsOf(points) && star < tables.Count; star++)
                _prizes.Give(player, tables[star], visit.Index, star, comesOnce: true);
        }
        Minigames.Tell(player, new BuildersFollyReceiveEndLevelMessage(points));
    }
}
