/// <summary>The order of requests: High comes first.</summary>
public enum BundlePriority { High = 0, Normal = 1, Low = 2 }
