/// <summary>Who needs a download, the most urgent first.</summary>
public enum BundleQueue
{
    HighPriority = 0,
    Level = 1,
    UI = 2,
    AvatarLocalMesh = 3,
    AvatarLocalAnim = 4,
    AvatarLocalAcc = 5,
    AvatarNetworkMesh = 6,
    AvatarNetworkAnim = 7,
    AvatarNetworkAcc = 8,
    DenItemData = 9,
    DenItemMesh = 10,
    Music = 11,
    Sound = 12,
    Default = 13,
    LowPriority = 14,
}

/// <summary>The downloads of one kind that wait for their turn.</summary>
public class BundleDownloadQueue(BundleQueue queue)
{
    public BundleQueue queue { get; } = queue;
    public List<DownloadingBundle> bundles { get; } = [];
}

public enum DownloadState { Idle = 0, Downloading = 1, Finished = 2, Failed = 3, Incompatible = 4 }
