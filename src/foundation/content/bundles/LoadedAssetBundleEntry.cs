public partial class CoreBundleManager2
{
    public enum LoadedAssetBundleState { Init = 0, Downloading = 1, Downloaded = 2, FailedToDownload = 3, Loading = 4, Loaded = 5, FailedToLoad = 6, Ready = 7 }

    /// <summary>A bundle that is loaded or on its way, shared by all who asked for it.</summary>
    public sealed class LoadedAssetBundleEntry(ManifestDef bundleDef, string bundleID, BundleLoadType loadType)
    {
        private const float UnloadDelay = 5;

        private readonly List<SceneObject> _references = [];

        public LoadedAssetBundleState state;
        public ManifestDef bundleDef { get; } = bundleDef;

        /// <summary>As the first request wrote it.</summary>
        public string bundleID { get; } = bundleID;
        public BundleLoadType loadType { get; } = loadType;
        public Bundle? assetBundle;

        /// <summary>Of the download, in percent.</summary>
        public float progress;

        /// <summary>When something was last added to, or dropped from, the objects that use it.</summary>
        public float LastRefTime { get; private set; }

        public int RefCount => _references.Count;
        public IReadOnlyList<SceneObject> References => _references;

        /// <summary>Nobody has to release it: it goes some time after its last user.</summary>
        public bool CanTimeout => loadType is BundleLoadType.LoadAsset or BundleLoadType.InstantiateAsset;

        /// <summary>Seconds until it goes; -1 while it stays.</summary>
        public float TimeLeft => !CanTimeout || RefCount > 0 ? -1 : Math.Clamp(UnloadDelay - (Clock.Time - LastRefTime), 0, UnloadDelay);

        public bool AddReference(SceneObject? user)
        {
            if (!user.Exists())
                return false;
            LastRefTime = Clock.Time;
            if (_references.Contains(user))
                return false;
            _references.Add(user);
            return true;
        }

        public bool RemoveReference(SceneObject user)
        {
            LastRefTime = Clock.Time;
            return _references.Remove(user);
        }

        /// <summary>Drops the users that have been destroyed.</summary>
        public void UpdateReferences()
        {
            for (int i = _references.Count - 1; i >= 0; i--)
            {
                if (_references[i].Exists())
                    continue;
                _references.RemoveAt(i);
                LastRefTime = Clock.Time;
            }
        }

        /// <param name="inFullUnload">What was loaded from it ends too.</param>
        public void Unload(bool inFullUnload)
        {
            assetBundle?.Unload(inFullUnload);
            assetBundle = null;
        }
    }
}
