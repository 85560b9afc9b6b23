/// <summary>
/// Loads a list of scenes. Before each scene that replaces the others, a loading scene is shown. For scenes that stand on their own, such
/// as trials: players change levels through <see cref="CoreLoadingManager"/>.
/// </summary>
public class LoadScene : ManagedBehaviour
{
    public enum LoadSceneMode { Single = 0, Additive = 1 }

    [Authored]
    public class SceneDetails
    {
        public string loadScene = "";
        public LoadSceneMode loadSceneMode;
    }

    [Authored] private string _loadingScene = "TestLoading";

    /// <summary>The scene that is active at the end.</summary>
    public string activeSceneName = "";
    [Authored] private SceneDetails[] _sceneDetails = [];
    public string[] unloadedScenes = [];

    // Runs on another object, because this one is destroyed together with its own scene.
    [Callable]
    public void StartLoad() => GCR.instance.OrNull()?.StartRoutine(Load());

    private IEnumerator Load()
    {
        foreach (var details in _sceneDetails)
        {
            if (string.IsNullOrEmpty(details.loadScene))
                continue;
            if (details.loadSceneMode == LoadSceneMode.Single)
                yield return Scenes.Load(_loadingScene, inBackground: true);
            yield return Scenes.Load(details.loadScene, beside: details.loadSceneMode == LoadSceneMode.Additive, inBackground: true);
        }
        if (activeSceneName.Length > 0 && Scenes.Find(activeSceneName) is { } active)
            Scenes.SetActive(active);
        GCR.instance.OrNull()?.StartRoutine(Unload());
    }

    private IEnumerator Unload()
    {
        foreach (string name in unloadedScenes)
        {
            if (!string.IsNullOrEmpty(name) && Scenes.Find(name) is { } scene)
                yield return Scenes.Unload(scene);
        }
    }
}
