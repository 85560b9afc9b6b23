/// <summary>Sent when the player comes near a landmark, so that a photo could show it, and when they leave.</summary>
public class LandmarkMessage(bool landmarkEnabled, Landmark? landmark) : Message
{
    public readonly bool LandmarkEnabled = landmarkEnabled;
    public readonly Landmark? Landmark = landmark;

    public string LandmarkName => NameOf(Landmark.OrNull()?.LandmarkDef);

    /// <summary>The name of a place in the player's language. Without one, the name of its definition.</summary>
    internal static string NameOf(DefComponent? place) => place is null ? ""
        : place.GetComponent<LocalizedNameDefComponent>()?.LocalizedName is { Length: > 0 } name ? name
        : place.def.defName;
}

/// <summary>Sent when the player has been at a landmark for the first time.</summary>
public class LandmarkFoundMessage(Landmark landmark) : Message
{
    public readonly Landmark Landmark = landmark;
}
