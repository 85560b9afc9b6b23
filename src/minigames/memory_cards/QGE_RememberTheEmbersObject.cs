/// <summary>A card of <see cref="QGE_RememberTheEmbers"/>.</summary>
public class QGE_RememberTheEmbersObject : MemoryCard
{
    public enum EMatchObjectType { EMBER = 0, INGREDIENT = 1, MATCH1 = 2, MATCH2 = 3, MATCH3 = 4 }

    /// <summary>The picture on the card's face. The template shows an ember.</summary>
    public Picture picture = null!;

    public EMatchObjectType MatchObjectType { get; set; }
    public QGE_RememberTheEmbers RememberTheEmbersGame { get; set; } = null!;

    [Callable]
    public void ButtonClicked()
    {
        if (RememberTheEmbersGame.QuickGamesState != QuickGamesBase.EQuickGamesState.PLAYING || !CanBeTurned)
            return;
        ShowObject(true);
        RememberTheEmbersGame.FoundObject(MatchObjectType);
    }
}
