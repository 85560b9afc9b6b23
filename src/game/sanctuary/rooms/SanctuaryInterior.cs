/// <summary>Holds all rooms of a house.</summary>
public class SanctuaryInterior : BehaviourBase
{
    /// <summary>The room behind the house's door.</summary>
    [Runtime] public SanctuaryIndoorRoom? entryRoom;
    [Runtime] public List<SanctuaryIndoorRoom> indoorRooms = [];

    public void ClearRooms() => indoorRooms.Clear();
}
