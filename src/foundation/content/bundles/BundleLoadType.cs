/// <summary>The kind of request for which a bundle is loaded.</summary>
public enum BundleLoadType { DownloadAsset = 0, LoadAsset = 1, InstantiateAsset = 2, GlobalAsset = 3, Level = 4 }
