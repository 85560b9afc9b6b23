/// <summary>How much the device has to draw. The numbers are stored in preferences and compared with each other.</summary>
public enum DeviceQualityLevel { Default = 0, Unsupported = 1, Lowest = 5, Low = 10, Medium = 20, High = 30, Highest = 40 }

/// <summary>How detailed the loaded pictures and models are.</summary>
public enum AssetQualityLevel { None = 0, Low = 5, Medium = 10, High = 15 }

public enum AudioQualityLevel { Low = 5, High = 15 }
