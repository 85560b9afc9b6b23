/// <summary>Base of the small games that are played in the middle of a level.</summary>
public class QuickGamesBase : ManagedBehaviour
{
    public enum EQuickGamesResults { NONE = 0, WIN = 1, SURVIVING = 2, LOSE = 3 }
}
