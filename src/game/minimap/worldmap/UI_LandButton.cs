/// <summary>A button that leaves its window for the world map, and shows a place in a land there.</summary>
public class UI_LandButton : BehaviourBase
{
    [ChartDef("Level")] public string levelDefId = "";

    /// <summary>The place's id on the map. Empty for the whole land.</summary>
    public string uniqueMapId = "";

    [Callable]
    public void BtnClicked()
    {
        GetInParents<UI_Window>().OrNull()?.Close();
        UI_Window_QuickTravel.OpenWindow(levelDefId, uniqueMapId);
    }
}
