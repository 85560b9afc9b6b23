/// <summary>Which types of marks the player wants to see. Both lists have the same order.</summary>
public class SavedBlipDisplay
{
    public List<EBlipType> blipTypes = [];
    public List<bool> enabled = [];
}
