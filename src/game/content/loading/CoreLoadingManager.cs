/// <summary>Takes the player from one level to the next.</summary>
public partial class CoreLoadingManager : CoreManagerBase<CoreLoadingManager>
{
    /// <summary>A level is being loaded, or there is no manager yet that could tell.</summary>
    public static bool IsLoading => !coreInstance.Exists();
}
