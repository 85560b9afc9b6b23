/// <summary>How much work the device is asked to do. The numbers are stored and compared.</summary>
public enum DeviceQualityLevel { Default = 0, Unsupported = 1, Lowest = 5, Low = 10, Medium = 20, High = 30, Highest = 40 }

/// <summary>How fine the assets are that are loaded.</summary>
public enum AssetQualityLevel { None = 0, Low = 5, Medium = 10, High = 15 }

public enum AudioQualityLevel { Low = 5, High = 15 }
