namespace Tamsel.Engine;

/// <summary>Small values that the program keeps on this device from one run to the next.</summary>
public static class Preferences
{
    public static int GetInt(string key, int fallback = 0) => throw new NotImplementedException();
    public static float GetFloat(string key, float fallback = 0) => throw new NotImplementedException();
    public static bool GetBool(string key, bool fallback = false) => throw new NotImplementedException();
    public static string GetText(string key, string fallback = "") => throw new NotImplementedException();

    public static void Set(string key, int value) => throw new NotImplementedException();
    public static void Set(string key, float value) => throw new NotImplementedException();
    public static void Set(string key, bool value) => throw new NotImplementedException();
    public static void Set(string key, string value) => throw new NotImplementedException();

    public static bool Has(string key) => throw new NotImplementedException();
    public static void Delete(string key) => throw new NotImplementedException();
    public static void DeleteAll() => throw new NotImplementedException();

    /// <summary>Writes changes to disk now; otherwise they are written when the program ends.</summary>
    public static void Save() => throw new NotImplementedException();
}
