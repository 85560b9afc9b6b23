/// <summary>Takes the player from one level to the next.</summary>
public partial class CoreLoadingManager : CoreManagerBase<CoreLoadingManager>
{
    /// <summary>A level is being loaded, or there is no manager yet that could tell.</summary>
    public static bool IsLoading => !coreInstance.Exists();

    /// <summary>Messages of the game server that ask for it wait until the level is there.</summary>
    public static bool QueueMessages { get; set; }

    /// <summary>Shows the loading screen, if there is one.</summary>
    public static void ShowProgressScreen(Action? inOnAnimCompleteCallback = null) => inOnAnimCompleteCallback?.Invoke();
}
