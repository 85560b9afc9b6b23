/// <summary>The waiting downloads of one kind.</summary>
public class BundleDownloadQueue(BundleQueue queue)
{
    public BundleQueue queue { get; } = queue;
    public List<DownloadingBundle> bundles { get; } = [];
}
