/*
 * On a low memory event, a single registered instance runs a routine over several frames that
 * empties caches, unloads unused assets, collects garbage and reports the difference.
 */
using System.Text.RegularExpressions;

/// <summary>Frees memory when the system runs low on it, and reports how much was freed.</summary>
public class LowMemoryCheck : BehaviourBase
{
    private static LowMemoryCheck? _instance;

    public static LowMemoryCheck? instance => _instance.OrNull();

    protected override void OnStart()
    {
        // A second instance doesn't subscribe, so one event starts one routine.
        if (_instance.Exists())
            return;
        _instance = this;
        Device.MemoryLow += OnLowMemory;
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnDestroy()
    {
        // Without this check, a destroyed duplicate would clear the registered instance.
        if (!ReferenceEquals(_instance, this))
            return;
        Device.MemoryLow -= OnLowMemory;
        _instance = null;
    }

    private void OnLowMemory() => StartRoutine(OnLowMemoryRoutine());

    private IEnumerator OnLowMemoryRoutine()
    {
        long before = GC.GetTotalMemory(forceFullCollection: true);
        Regex.CacheSize = 0;
        Assets.UnloadUnused();
        yield return null;
        GC.Collect();
        yield return null;
        // Counts managed memory only, and turns negative if other code allocated more meanwhile.
        long freed = before - GC.GetTotalMemory(forceFullCollection: true);
        Dbg.Report($"LowMemory - {CoreSharedUtils.FormatBytesToMegaBytes(freed, 1)} memory freed");
    }
}
