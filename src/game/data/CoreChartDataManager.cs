/// <summary>Keeps the definition databases current and answers for their charts.</summary>
public partial class CoreChartDataManager : CoreManagerBase<CoreChartDataManager>
{
    public override bool HasInitRoutine() => true;

    /// <summary>Fetches the hashes of all databases and downloads those that have changed.</summary>
    public IEnumerator GetCurrentHashesAndDownloadDBsIfNeeded(bool inInitialCall, bool inCheckForResetHash = false)
    {
        yield break;
    }
}
