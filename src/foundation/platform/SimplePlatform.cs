/// <summary>The platforms that content is built for. Addresses and file names contain these names in lower case.</summary>
public enum SimplePlatform { WIN32 = 0, iOS = 10, Android = 20, OSX = 30, WEBGL = 40, Unknown = 100 }
