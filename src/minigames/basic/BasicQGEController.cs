/// <summary>A game without any play. It waits until the player closes it.</summary>
public class BasicQGEController : QuickGamesBase
{
    protected override IEnumerator ShowResults()
    {
        yield return null;
        yield return base.ShowResults();
    }
}
