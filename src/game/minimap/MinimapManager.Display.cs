/*
 * Keeps, for each type of mark, whether the player wants to see it. Two lists run in step: a flag
 * in enabled belongs to the type at the same index in blipTypes. UpdateBlip asks ShouldBlipDisplay
 * in each frame, SetBlipDisplay changes the lists and saves both as JSON, and OnLevelLoaded calls
 * LoadBlipDisplay to read them back.
 */
using System.Text.Json;

// Remembers which types of marks the player has hidden.
public partial class MinimapManager
{
    private const string DisplayKey = "savedblipdisplay";

    /// <summary>
    /// Without this option the serializer leaves out public fields.
    /// </summary>
    private static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true };
    private SavedBlipDisplay _savedBlipDisplay = new();

    public bool ShouldBlipDisplay(EBlipType type)
    {
        int at = _savedBlipDisplay.blipTypes.IndexOf(type);
        // A type that isn't listed counts as shown.
        return at < 0 || _savedBlipDisplay.enabled[at];
    }

    /// <summary>Like <see cref="ShouldBlipDisplay"/>, but also adds the type to the saved list.</summary>
    public bool GetBlipDisplay(EBlipType type)
    {
        if (!_savedBlipDisplay.blipTypes.Contains(type))
            SetBlipDisplay(type, true);
        return ShouldBlipDisplay(type);
    }

    public void SetBlipDisplay(EBlipType type, bool isShown)
    {
        int at = _savedBlipDisplay.blipTypes.IndexOf(type);
        if (at >= 0)
            _savedBlipDisplay.enabled[at] = isShown;
        else
        {
            _savedBlipDisplay.blipTypes.Add(type);
            _savedBlipDisplay.enabled.Add(isShown);
        }
        CoreLocalSaveManager.instance.SetString(DisplayKey, JsonSerializer.Serialize(_savedBlipDisplay, _withFields), true);
    }

    private void LoadBlipDisplay()
    {
        // Start from empty lists, so that nothing of an earlier player's choice stays when there
        // is no saved text.
        _savedBlipDisplay = new SavedBlipDisplay();
        string saved = CoreLocalSaveManager.instance.GetString(DisplayKey, true);
        if (saved.Length == 0)
            return;
        try
        {
            // A damaged file must not hide marks for ever.
            if (JsonSerializer.Deserialize<SavedBlipDisplay>(saved, _withFields) is { blipTypes: { } types, enabled: { } shown } display
                && types.Count == shown.Count)
            {
                // Lists of different length are refused, because an index found in one could lie
                // beyond the end of the other. Three types with two flags leave all types shown.
                _savedBlipDisplay = display;
            }
        }
        catch (JsonException problem)
        {
            Dbg.LogWarning($"The saved marks of the map cannot be read: {problem.Message}");
        }
    }
}
