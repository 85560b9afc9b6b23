using World_Challenge;
using World_Challenge.Parlor_Table;

// Steps for the talk with the keeper of a table.

/// <summary>
/// Chooses what the keeper says next. The lines of the talk contain it as [says], the wagers as [wager0] to [wager3], and the names of the
/// games as [game0] to [game2].
/// </summary>
public sealed class KeeperThinks : ActionTask<ParlorTable>
{
    public enum Subject { Games = 0, Rules = 1, Wager = 2, Result = 3 }

    private const int MostAnswers = 4;

    public Subject about;

    /// <summary>What the keeper asks if there are several games.</summary>
    [ChartDef("Localization")] public string greeting = "";

    private int _next = -1;

    protected override void OnExecute()
    {
        var table = Agent!;
        var texts = table.Texts;
        string says = about switch
        {
            Subject.Rules => texts.rules,
            Subject.Wager => texts.wagerQuestion,
            Subject.Result => InTurn(table.challengeState == ParlorTable.EChallengeState.WIN ? texts.aboutWins : texts.aboutLosses),
            _ => greeting,
        };
        Set("says", says);
        for (int i = 0; i < MostAnswers; i++)
        {
            if (i < texts.wagers.Count)
                Set($"wager{i}", texts.wagers[i]);
            if (i < table.parlorGames.Length)
                Set($"game{i}", table.parlorGames[i].Get<TableTexts>()!.gameName);
        }
        EndAction();
    }

    /// <summary>Takes the lines in turn, beginning with any of them.</summary>
    private string InTurn(List<string> lines)
    {
        _next = _next < 0 ? Rng.Range(0, lines.Count) : _next + 1;
        return lines[_next % lines.Count];
    }

    private void Set(string name, string textDefId) => Owner.Board.Set(name, LocalizationChartData.GetString(textDefId));
}

/// <summary>Whether the table has a game with this number, from 0.</summary>
public sealed class TableHasGame : ConditionTask<ParlorTable>
{
    public int number;

    protected override bool OnCheck() => number < Agent!.parlorGames.Length;
}

/// <summary>Whether the player can choose this wager in the game, from 0.</summary>
public sealed class TableHasWager : ConditionTask<ParlorTable>
{
    public int number;

    protected override bool OnCheck() => number < Agent!.Texts.wagers.Count;
}

/// <summary>Whether the player has got up in the middle of the game.</summary>
public sealed class PlayerHasLeftTable : ConditionTask<ParlorTable>
{
    protected override bool OnCheck() => Agent!.HasLeft;
}

/// <summary>Chooses one of the games of the table.</summary>
public sealed class ChooseTableGame : ActionTask<ParlorTable>
{
    public int number;

    protected override void OnExecute()
    {
        Agent!.gameIndex = number;
        EndAction();
    }
}

/// <summary>Tells the table what the player has answered. The table knows what was asked.</summary>
public sealed class AnswerTable : ActionTask<WorldChallenge>
{
    public int option;

    protected override void OnExecute()
    {
        Agent!.OptionSelected(option);
        EndAction();
    }
}

/// <summary>Tells the table that the player has read what was shown.</summary>
public sealed class GoOnAtTable : ActionTask<ParlorTable>
{
    protected override void OnExecute()
    {
        Agent!.DialogNext();
        EndAction();
    }
}
