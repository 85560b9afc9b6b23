/// <summary>Loads objects from bundles, once, and copies each of them to its place in the scene.</summary>
[NotYetUsed("For films whose objects are too large for their scene. The films so far hold all they need.")]
public class TimelineDownload : ManagedBehaviour
{
    [Authored]
    public class DownloadInfo
    {
        /// <summary>The id of a definition that names the bundle.</summary>
        [ChartDef("BundleID")] public string bundleId = "";
        public Transform? parent;
        public Vector3 position;

        /// <summary>The object's rotation in degrees.</summary>
        public Vector3 rotation;
    }

    [Authored] private bool _downloadOnStart;
    public DownloadInfo[]? downloadInfos;
    private bool _downloaded;

    protected override void MStart()
    {
        base.MStart();
        if (_downloadOnStart)
            Download();
    }

    [Callable]
    public void Download()
    {
        if (downloadInfos is null || _downloaded)
            return;
        _downloaded = true;
        foreach (var info in downloadInfos)
        {
            if (BaseDef.isValidDefID(info.bundleId) && BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(info.bundleId) is { } bundle)
                SceneObject.LoadBundledAsset<SceneObject>(bundle.BundleID, template => Place(template, info));
        }
    }

    private static void Place(SceneObject template, DownloadInfo info)
    {
        var copy = template.Copy(info.parent.OrNull()?.SceneObject);
        copy.Transform.Position = info.position;
        copy.Transform.Angles = info.rotation;
    }
}
