/// <summary>Which kinds of marks the player wants to see; the two lists go side by side.</summary>
public class SavedBlipDisplay
{
    public List<EBlipType> blipTypes = [];
    public List<bool> enabled = [];
}
