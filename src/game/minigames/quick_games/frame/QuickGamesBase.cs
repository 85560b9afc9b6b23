/// <summary>Not built yet: the base of small games that players play in the middle of a level.</summary>
public class QuickGamesBase : ManagedBehaviour
{
    public enum EQuickGamesResults { NONE = 0, WIN = 1, SURVIVING = 2, LOSE = 3 }
}
