/// <summary>
/// Ranks bundle requests; High is zero, the type's default value.
/// </summary>
public enum BundlePriority { High = 0, Normal = 1, Low = 2 }
