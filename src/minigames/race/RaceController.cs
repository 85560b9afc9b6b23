/// <summary>A race without an end: it lasts until the player has had enough.</summary>
public class RaceController : QuickGamesBase
{
    /// <summary>How the player's racer looks in each of its steps.</summary>
    public List<Sprite> playerSprites = [];
    public List<Sprite> enemySprites = [];
}
