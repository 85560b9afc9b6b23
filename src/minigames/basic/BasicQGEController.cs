/// <summary>A game without any play. It waits until the player closes it.</summary>
[NotYetUsed("For quests that need a break without a game.")]
public class BasicQGEController : QuickGamesBase
{
    protected override IEnumerator ShowResults()
    {
        yield return null;
        yield return base.ShowResults();
    }
}
