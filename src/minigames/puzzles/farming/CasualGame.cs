namespace World_Challenge.Casual_Game;

/// <summary>Base of the games that are played at a <see cref="Casual_Game_Table.CasualGameTable"/>. They run on this client alone.</summary>
public class CasualGame : TableGame
{
    /// <summary>How good the game was: 0 for no prize, 1 for bronze, 2 for silver, 3 for gold.</summary>
    public virtual int PrizeTier => gamesResults == EGamesResults.WIN ? 1 : 0;
}
