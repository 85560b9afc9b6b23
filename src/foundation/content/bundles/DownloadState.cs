/// <summary>The state of a bundle's download.</summary>
public enum DownloadState { Idle = 0, Downloading = 1, Finished = 2, Failed = 3, Incompatible = 4 }
