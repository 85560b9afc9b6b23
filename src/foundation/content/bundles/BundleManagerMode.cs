/// <summary>Whether bundles are downloaded or read from local files.</summary>
public enum BundleManagerMode { DownloadBundles = 0, LocalFiles = 30 }
