/// <summary>A station in the palette. Players drag it onto the board.</summary>
public class BuildersFollyUI_StationButton : BehaviourBase, IPointerDown
{
    public BuildersFollyInputManager? inputManager;
    public BuildersFollyData.ETileTypes tileType;

    public void OnPointerDown(PointerEvent pointer) => inputManager.OrNull()?.TakeStation(tileType);
}
