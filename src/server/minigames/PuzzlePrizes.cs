namespace Tamsel.Server;

/// <summary>Pays for the puzzles of a level whose solution the server sees itself.</summary>
[ServerPart]
internal sealed class PuzzlePrizes
{
    private const int Silver = 2, Likes = 10;

    public PuzzlePrizes(QuestScripts scripts, GamePrizes prizes) => scripts.Solved += player => prizes.Pay(player, Silver, [Likes]);
}
