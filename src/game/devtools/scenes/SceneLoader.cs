/*
 * Hands a level ID from a debug button to RoomManager, by way of one kept object that is created
 * on first use. Without a RoomManager the request is dropped silently.
 */
using Kx.Debug;

namespace Prototype;

/// <summary>Loads levels for developers. It stays when the scene changes.</summary>
public class SceneLoader : ManagedBehaviour
{
    public static SceneLoader? instance { get; private set; }

    [DebugButton("Load Level", "Scenes", inPersistent: true, inCloseOnClick: true)]
    public static void LoadScene(string inLevelDefId) =>
        (instance.OrNull() ?? new SceneObject(nameof(SceneLoader)).Add<SceneLoader>()).StartLoadingScene(inLevelDefId);

    public void StartLoadingScene(string inLevelDefId) => RoomManager.instance.OrNull()?.LoadLevel(inLevelDefId);

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // A newer loader may have taken over the field, and destroying an older one must not clear
        // it.
        if (ReferenceEquals(instance, this))
            instance = null;
    }
}
