/// <summary>The game's loading manager.</summary>
public class LoadingManager : CoreLoadingManager
{
    [SetInstance] public static LoadingManager? instance;
}
