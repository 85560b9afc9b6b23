/// <summary>Something in the world that has started a quick game, and is called when the game is over.</summary>
public interface IQuickGameHost
{
    void QuickGameReturn();
}
