/*
 * Keeps two running clocks and writes them to the log when scenes load or unload. Begin creates
 * one kept object, which subscribes to the scene events and advances both clocks each frame. Scene
 * events do not reset the clocks, only the two buttons do.
 */
using System.Globalization;
using Kx.Debug;

namespace Prototype;

/// <summary>Logs when scenes are loaded and unloaded, and how long after the last reset of its clocks.</summary>
public class TerrainSceneLoader : ManagedBehaviour
{
    /// <summary>
    /// Static, so the buttons can reset them without an instance.
    /// </summary>
    private static float _timerLoad, _timerUnload;

    [DebugButton("Log Scenes", "Scenes", inPersistent: true)]
    public static void Begin()
    {
        // A second instance would add each frame's time twice and log each event twice.
        if (!Objects.First<TerrainSceneLoader>().Exists())
            new SceneObject(nameof(TerrainSceneLoader)).Add<TerrainSceneLoader>();
    }

    [DebugButton("Reset Load Timer", "Scenes", inPersistent: true)] public static void ResetLoadTimer() => _timerLoad = 0;
    [DebugButton("Reset Unload Timer", "Scenes", inPersistent: true)] public static void ResetUnloadTimer() => _timerUnload = 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.KeepAcrossScenes();
        Scenes.SceneLoaded += OnSceneLoaded;
        Scenes.SceneUnloaded += OnSceneUnloaded;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The static handlers would otherwise go on logging after this object is gone.
        Scenes.SceneLoaded -= OnSceneLoaded;
        Scenes.SceneUnloaded -= OnSceneUnloaded;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _timerLoad += Clock.DeltaTime;
        _timerUnload += Clock.DeltaTime;
    }

    private static void OnSceneLoaded(Scene scene)
    {
        // Inferred from the number of loaded scenes: 2 give Additive, 1 gives Single.
        var mode = Scenes.Loaded.Count > 1 ? LoadScene.LoadSceneMode.Additive : LoadScene.LoadSceneMode.Single;
        Log.Info($"SceneLoaded {scene.Name} {mode}");
        Log.Info("Load Time ----- " + _timerLoad.ToString(CultureInfo.InvariantCulture));
    }

    private static void OnSceneUnloaded(Scene scene)
    {
        Log.Info("SceneUnloaded " + scene.Name);
        Log.Info("Unload Time ----- " + _timerUnload.ToString(CultureInfo.InvariantCulture));
    }
}
