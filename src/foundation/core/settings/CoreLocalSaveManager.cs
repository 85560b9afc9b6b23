/*
 * Keeps ints, floats, bools, strings and vectors under string keys in Preferences, and separate
 * text files in the persistent data folder. Each keyed read, write, test and delete passes its key
 * through GetKey, so a value is found only with the same inUseUserID and the same player as when
 * it was written. Setters change Preferences first and then call Save, which writes to disk only
 * when asked. When the settings manager quits, it calls Save(true), which covers values set with
 * inSaveNow false.
 */
using System.Globalization;
using System.Text.Json;

/// <summary>
/// Keeps small values and text files on this device from one run to the next. A value belongs to all players or to one.
/// </summary>
public class CoreLocalSaveManager
{
    private static CoreLocalSaveManager? _instance;

    public static CoreLocalSaveManager instance => _instance ??= new CoreLocalSaveManager();

    public string deviceID => Device.Id;

    /// <summary>The key under which a value is stored. Keys for one player begin with the player's id; before the login they don't.</summary>
    public virtual string GetKey(string inKey, bool inUseUserID) => inUseUserID ? LocalPlayer.Current.UserId + inKey : inKey;

    /// <summary>
    /// Pass inSaveNow false when several values are set in a row, and let the last call write them
    /// together.
    /// </summary>
    public void SetInt(string inKey, int inValue, bool inUseUserID = false, bool inSaveNow = true)
    {
        // With the id "42", the key "volume" becomes "42volume". Before the login the same call
        // uses plain "volume", so that value is not found under the player's key later.
        Preferences.Set(GetKey(inKey, inUseUserID), inValue);
        Save(inSaveNow);
    }

    public void SetFloat(string inKey, float inValue, bool inUseUserID = false, bool inSaveNow = true)
    {
        Preferences.Set(GetKey(inKey, inUseUserID), inValue);
        Save(inSaveNow);
    }

    public void SetBool(string inKey, bool inValue, bool inUseUserID = false, bool inSaveNow = true)
    {
        Preferences.Set(GetKey(inKey, inUseUserID), inValue);
        Save(inSaveNow);
    }

    public void SetString(string inKey, string inValue, bool inUseUserID = false, bool inSaveNow = true)
    {
        Preferences.Set(GetKey(inKey, inUseUserID), inValue);
        Save(inSaveNow);
    }

    /// <summary>
    /// The vector is kept as one string, such as "1.5 -2 0". The R format lets each float be read
    /// back exactly, and the invariant culture keeps the decimal point that GetVector3 expects.
    /// </summary>
    public void SetVector3(string inKey, Vector3 inValue, bool inUseUserID = false, bool inSaveNow = true) =>
        SetString(inKey, string.Create(CultureInfo.InvariantCulture, $"{inValue.X:R} {inValue.Y:R} {inValue.Z:R}"), inUseUserID, inSaveNow);

    public int GetInt(string inKey, bool inUseUserID = false) => GetInt(inKey, 0, inUseUserID);

    [NotYetUsed("Use the overload with a default.")]
    public float GetFloat(string inKey, bool inUseUserID = false) => GetFloat(inKey, 0, inUseUserID);

    /// <summary>
    /// A bool as second argument is inUseUserID, not a default: GetBool(key, true) reads the
    /// player's key and falls back to false. A default needs the overload with three arguments.
    /// </summary>
    public bool GetBool(string inKey, bool inUseUserID = false) => GetBool(inKey, false, inUseUserID);
    public string GetString(string inKey, bool inUseUserID = false) => GetString(inKey, "", inUseUserID);

    [NotYetUsed("Use the overload with a default.")]
    public Vector3 GetVector3(string inKey, bool inUseUserID = false) => GetVector3(inKey, Vector3.Zero, inUseUserID);

    public int GetInt(string inKey, int inDefault, bool inUseUserID) => Preferences.GetInt(GetKey(inKey, inUseUserID), inDefault);
    public float GetFloat(string inKey, float inDefault, bool inUseUserID) => Preferences.GetFloat(GetKey(inKey, inUseUserID), inDefault);
    public bool GetBool(string inKey, bool inDefault, bool inUseUserID) => Preferences.GetBool(GetKey(inKey, inUseUserID), inDefault);
    public string GetString(string inKey, string inDefault, bool inUseUserID) => Preferences.GetText(GetKey(inKey, inUseUserID), inDefault);

    public Vector3 GetVector3(string inKey, Vector3 inDefault, bool inUseUserID)
    {
        // A missing key gives "", which splits into one part, so inDefault is returned. The length
        // is tested first to keep Part's indexes in range, and one unreadable number rejects the
        // whole vector.
        string[] parts = GetString(inKey, "", inUseUserID).Split(' ');
        return parts.Length == 3 && Part(0, out float x) && Part(1, out float y) && Part(2, out float z) ? new Vector3(x, y, z) : inDefault;

        bool Part(int index, out float value) => float.TryParse(parts[index], CultureInfo.InvariantCulture, out value);
    }

    public bool HasKey(string inKey, bool inUseUserID = false) => Preferences.Has(GetKey(inKey, inUseUserID));

    public void DeleteKey(string inKey, bool inUseUserID = false) => Preferences.Delete(GetKey(inKey, inUseUserID));

    /// <param name="inSaveNow">True writes all values to disk. False does nothing.</param>
    public void Save(bool inSaveNow)
    {
        if (inSaveNow)
            Preferences.Save();
    }

    [NotYetUsed("For developers who want to begin anew. Players would lose their settings.")]
    public void DeleteAll()
    {
        Preferences.DeleteAll();
        Save(true);
        Dbg.LogError("********** Delete All Local Saves **********");
    }

    [NotYetUsed("The game has no files with a single value.")]
    public void SaveNonPrefs(string inFilename, int inValue) => SaveNonPrefs(inFilename, inValue.ToString(CultureInfo.InvariantCulture));

    [NotYetUsed("The game has no files with a single value.")]
    public void SaveNonPrefs(string inFilename, string inValue)
    {
        try
        {
            // The path is found inside the try, so a missing folder is logged like a failed write
            // and the caller gets no exception.
            SafeFile.Write(NonPrefsPath(inFilename), Encoding.UTF8.GetBytes(inValue));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Dbg.LogError(exception.Message);
        }
    }

    /// <summary>The file's text; empty if there is no such file.</summary>
    [NotYetUsed("The game has no files with a single value.")]
    public string LoadNonPrefsString(string inFilename) =>
        File.Exists(NonPrefsPath(inFilename)) ? File.ReadAllText(NonPrefsPath(inFilename)) : "";

    /// <summary>The number in a file; -1 if there is none.</summary>
    [NotYetUsed("The game has no files with a single value.")]
    public int LoadNonPrefsInt(string inFilename) =>
        int.TryParse(LoadNonPrefsString(inFilename), CultureInfo.InvariantCulture, out int value) ? value : -1;

    [NotYetUsed("The game has no files with a single value.")]
    public void DeleteNonPrefs(string inFilename) => File.Delete(NonPrefsPath(inFilename));

    /// <summary>
    /// Throws instead of returning null. SaveNonPrefs catches this, while loading and deleting pass
    /// it on to their caller.
    /// </summary>
    private static string NonPrefsPath(string filename) => PersistentDataPathUtil.PersistentDataPath is { } folder
        ? Path.Combine(folder, filename)
        : throw new IOException($"There is no folder to keep \"{filename}\" in.");
}
