/// <summary>The game's loading manager.</summary>
public partial class LoadingManager : CoreLoadingManager
{
    [SetInstance] public static LoadingManager? instance;
}
