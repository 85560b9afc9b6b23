/// <summary>The platforms that content is made for. Its lower-case names stand in addresses and file names.</summary>
public enum SimplePlatform { WIN32 = 0, iOS = 10, Android = 20, OSX = 30, WEBGL = 40, Unknown = 100 }
