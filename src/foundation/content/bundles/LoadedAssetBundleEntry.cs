public partial class CoreBundleManager2
{
    public enum LoadedAssetBundleState
    {
        Init = 0, Downloading = 1, Downloaded = 2, FailedToDownload = 3, Loading = 4, Loaded = 5, FailedToLoad = 6, Ready = 7,
    }

    /// <summary>A bundle that is loaded or being loaded, shared by all who have requested it.</summary>
    public sealed class LoadedAssetBundleEntry(ManifestDef bundleDef, string bundleID, BundleLoadType loadType)
    {
        private const float UnloadDelay = 5;
        private const float RetryDelay = 10;

        private readonly List<SceneObject> _references = [];

        private double _failedAt;

        public LoadedAssetBundleState state;
        public ManifestDef bundleDef { get; } = bundleDef;

        /// <summary>The id in the spelling of the first request.</summary>
        public string bundleID { get; } = bundleID;
        public BundleLoadType loadType { get; } = loadType;
        public Bundle? assetBundle;

        /// <summary>The progress of the download in percent.</summary>
        public float progress;

        /// <summary>The time when a user was last added or removed, or something was loaded.</summary>
        public double LastRefTime { get; private set; }

        public int RefCount => _references.Count;
        public IReadOnlyList<SceneObject> References => _references;

        /// <summary>True if the bundle is unloaded automatically, some time after its last user is gone.</summary>
        public bool CanTimeout => loadType is BundleLoadType.LoadAsset or BundleLoadType.InstantiateAsset;

        /// <summary>The seconds until the bundle is unloaded; -1 while it is used or if it stays for good.</summary>
        public float TimeLeft => !CanTimeout || RefCount > 0 ? -1 : Math.Clamp(UnloadDelay - (float)(Clock.Time - LastRefTime), 0, UnloadDelay);

        internal void MarkDownloadAsFailed() => (state, _failedAt) = (LoadedAssetBundleState.FailedToDownload, Clock.RealTime);

        /// <summary>
        /// Allows another download if the last one failed a while ago: the network may be back. The pause keeps features that ask
        /// in each frame from flooding the server.
        /// </summary>
        internal void RetryIfDue()
        {
            if (state == LoadedAssetBundleState.FailedToDownload && Clock.RealTime - _failedAt >= RetryDelay)
                state = LoadedAssetBundleState.Init;
        }

        /// <summary>Delays the automatic unloading, because something is being loaded from the bundle. It has no user yet.</summary>
        internal void KeepLoaded() => LastRefTime = Clock.Time;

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

        internal void RemoveReference(SceneObject user)
        {
            if (_references.Remove(user))
                LastRefTime = Clock.Time;
        }

        /// <summary>Removes the users that have been destroyed.</summary>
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

        /// <param name="inFullUnload">If true, the assets that were loaded from the bundle are destroyed too.</param>
        public void Unload(bool inFullUnload)
        {
            assetBundle?.Unload(inFullUnload);
            assetBundle = null;
        }
    }
}
