using World_Challenge.Parlor_Table;

namespace World_Challenge.Parlor_Game;

/// <summary>A game that is played at a <see cref="ParlorTable"/>. The player makes a choice before it.</summary>
public class ParlorGame : TableGame
{
    // What the player's three choices before the game stand for.
    public int wager1 = 1, wager2 = 3, wager3 = 5;

    /// <summary>What the player sees on the screen during the play.</summary>
    public TableHud? hud;

    protected ParlorTable parlorTable => (ParlorTable)table;

    /// <summary>True while the pieces of the last game are put away. The next game waits for that.</summary>
    public bool IsClearing { get; private set; }

    protected int Wager => parlorTable.wagerIndex switch { 2 => wager3, 1 => wager2, _ => wager1 };

    public override void Intro() => (gamesState, gamesResults) = (EGamesState.NONE, EGamesResults.NONE);

    /// <summary>Puts the pieces of the last game away.</summary>
    protected void Clear(IEnumerator steps) => StartRoutine(ClearTable(steps));

    private IEnumerator ClearTable(IEnumerator steps)
    {
        IsClearing = true;
        yield return steps;
        IsClearing = false;
    }

    /// <summary>Calls a step in each frame, with the seconds that are left.</summary>
    protected internal static IEnumerator CountDown(float seconds, Action<float> step)
    {
        for (float left = seconds; left >= 0; left -= Clock.DeltaTime)
        {
            step(left);
            yield return null;
        }
    }
}
