namespace Tamsel.Server;

/// <summary>
/// Counts the points in the builders' yard, and keeps each player's best results. The client says what its workers deliver. That counts as
/// far as the player's plan can deliver it.
/// </summary>
[ServerPart]
internal sealed class BuildersYard
{
    private sealed record Visit(string Level, int Index, bool IsExpert, BuildersFollyLevelFacts Goals)
    {
        /// <summary>What the player's plan can deliver.</summary>
        public List<BuildersFollyRules.Product> Possible { get; set; } = [];

        /// <summary>What the workers deliver. Null before the first run.</summary>
        public List<BuildersFollyRules.Product>? Produced { get; set; }
    }

    private readonly Dictionary<string, Visit> _visits = [];
    private readonly WorldFacts _facts;
    private readonly UserVars _variables;
    private readonly RoundPrizes _prizes;

    public BuildersYard(WorldFacts facts, UserVars variables, RoundPrizes prizes, Minigames games, Rooms rooms, Players players)
    {
        (_facts, _variables, _prizes) = (facts, variables, prizes);
        games.Received += Handle;
        rooms.Joined += player => _visits.Remove(player.Uuid);
        players.Left += player => _visits.Remove(player.Uuid);
    }

    private void Handle(Player player, Room room, string[] words)
    {
        if (!_facts.BuildersYards.TryGetValue(room.LevelDefId, out var yard))
            return;
        if (words is ["startLevel", var number, var mode])
            Start(player, room.LevelDefId, yard, int.TryParse(number, out int index) ? index : -1, isExpert: mode == "1");
        else if (words is [BuildersFollyPlan.Command, ..] && _visits.TryGetValue(player.Uuid, out var planned))
            planned.Possible = Inspect(yard, planned, BuildersFollyPlan.Read(words.AsSpan(1)));
        else if (words is ["requestResults", ..] && _visits.TryGetValue(player.Uuid, out var visit))
        {
            var possible = visit.Possible.ToList();
            visit.Produced = [.. (BuildersFollyRules.Read(words.AsSpan(1)) ?? []).Where(possible.Remove)];
        }
        else if (words is ["editLevels"] && player.IsDeveloper)
            Minigames.Tell(player, "editLevels");
        else if (words is ["endLevel"])
            End(player, yard);
    }

    /// <summary>Begins a level, if the player has passed the one before it. The last normal level opens the expert ones.</summary>
    private void Start(Player player, string level, BuildersFollyFacts yard, int index, bool isExpert)
    {
        var levels = (isExpert ? yard.ExpertLevelGoals : yard.LevelGoals) ?? [];
        bool mayPlay = index >= 0 && index < levels.Count
            && (index > 0 ? HasPassed(index - 1, isExpert) : !isExpert || HasPassed((yard.LevelGoals?.Count ?? 0) - 1, false));
        if (mayPlay)
            _visits[player.Uuid] = new Visit(level, index, isExpert, levels[index]);
        Minigames.Tell(player, "startLevel", $"{(mayPlay ? index : -1)}");

        bool HasPassed(int other, bool inExpertMode) =>
            _variables.Get(player.Uuid, ScoresOf(yard, inExpertMode), other) >= BuildersFollyRules.PointsPerStar;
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
            }
            var tables = _facts.GamePrizes.GetValueOrDefault(visit.Level)?.FirstOrDefault() ?? [];
            for (int star = BuildersFollyRules.StarsOf(best); star < BuildersFollyRules.StarsOf(points) && star < tables.Count; star++)
                _prizes.Give(player, tables[star], visit.Index, star);
        }
        Minigames.Tell(player, "endLevel", $"{points}");
    }
}
