/*
 * Finds a level override by its ID and has GCR run a routine that loads the override's bundle,
 * then its scene in addition to the loaded ones. An unknown ID only logs a warning; without a GCR
 * instance nothing happens.
 */
using Kx.Debug;

/// <summary>Adds the scene of an event to the level, whatever the date is.</summary>
public static class TempLoadScene
{
    [DebugButton("Add Level Override", "Scenes", inPersistent: true, inCloseOnClick: true)]
    private static void Add(string levelOverride)
    {
        if (LevelOverrideChartData.GetDefComponentWithDefID<LevelOverrideDefComponent>(levelOverride) is { } found)
            GCR.instance.OrNull()?.StartRoutine(LoadLevelAdditiveRoutine(found));
        else
            Dbg.LogWarning($"There is no level override \"{levelOverride}\".");
    }

    public static IEnumerator LoadLevelAdditiveRoutine(LevelOverrideDefComponent inLevelAdditiveDef)
    {
        // An override without a bundle ID goes straight to the scene load.
        if (inLevelAdditiveDef.GetComponent<BundleIDDefComponent>()?.BundleID is { Length: > 0 } bundle)
            yield return CoreBundleManager2.LoadBundledLevelAndWait(bundle);
        yield return CoreLevelManager.LoadLevelAdditiveAsync(inLevelAdditiveDef.FullLevelSceneName);
    }
}
