// Loads single animation clips when a feature needs them. They replace clips of the controller, for all creatures that share it.
public partial class ActorBase
{
    private readonly HashSet<string> _loadingAnimations = [];
    private readonly Dictionary<string, AnimationClipDataObject> _loadedAnimations = [];

    /// <summary>Loads a clip. Ends when the clip is in use, or when it can't be loaded.</summary>
    [NotYetUsed("For clips that the species' controller doesn't have.")]
    public IEnumerator LoadAnimationAndWait(string inAnimationID)
    {
        string bundle = $"{ClassDef?.AnimationClipsBundleID}/{inAnimationID}";
        if (!CoreBundleManager2.BundleExists(bundle) || _loadedAnimations.ContainsKey(inAnimationID))
            yield break;
        if (!_loadingAnimations.Add(inAnimationID))
        {
            // The clip is loading already. Wait for that, also if it fails.
            while (_loadingAnimations.Contains(inAnimationID))
                yield return null;
            yield break;
        }
        Log.Info($"#AnimationLoader# Loading animation {inAnimationID}");
        AnimationClipDataObject? loaded = null;
        yield return SceneObject.LoadBundledAssetAndWait<SceneObject>(bundle, it => loaded = it.Get<AnimationClipDataObject>());
        Log.Info($"#AnimationLoader# Loaded animation {inAnimationID}");
        _loadingAnimations.Remove(inAnimationID);
        if (!loaded.Exists())
            yield break;
        _loadedAnimations.Add(inAnimationID, loaded);
        if (!loaded.animationClip.Exists())
            yield break;
        foreach (var animator in Animators)
        {
            if (animator.Override.OrNull() is { } clips)
                Replace(clips, loaded.animationClip);
        }
    }

    private static void Replace(AnimatorOverride clips, AnimationClip by)
    {
        string kind = KindOf(by.Name);
        foreach (var original in clips.Originals)
        {
            if (KindOf(original.Name) != kind)
                continue;
            Log.Info($"#AnimationLoader# Loaded clip {original.Name} onto animation controller override");
            clips.Set(original.Name, by);
        }
    }

    /// <summary>The second part of a clip's name: "Fox_Dance_01" and "Cat_Dance" are both a "Dance".</summary>
    private static string KindOf(string clipName) => clipName.Split('_') is { Length: > 1 } parts ? parts[1] : clipName;

    /// <summary>Unloads a clip. Creatures that play it go on with the clip of their controller.</summary>
    [NotYetUsed("For clips that the species' controller doesn't have.")]
    public void UnloadAnimation(string inAnimationID)
    {
        if (!_loadedAnimations.Remove(inAnimationID, out var loaded))
        {
            Dbg.LogError($"#AnimationLoader# Attempted to unload animation {inAnimationID} that isn't loaded", this);
            return;
        }
        if (!loaded.Exists())
            return;
        loaded.animationClip.OrNull()?.DestroyNow();
        loaded.SceneObject.Destroy();
    }
}
