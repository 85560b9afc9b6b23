public enum BundlePriority { High = 0, Normal = 1, Low = 2 }

/// <summary>What a bundle was asked for.</summary>
public enum BundleLoadType { DownloadAsset = 0, LoadAsset = 1, InstantiateAsset = 2, GlobalAsset = 3, Level = 4 }
