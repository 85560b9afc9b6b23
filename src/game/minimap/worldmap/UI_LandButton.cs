/// <summary>A button that leaves its window for the world map, and shows a land there.</summary>
public class UI_LandButton : BehaviourBase
{
    [ChartDef("Level")] public string levelDefId = "";

    [Callable]
    public void BtnClicked()
    {
        GetInParents<UI_Window>().OrNull()?.Close();
        UI_Window_QuickTravel.OpenWindow(levelDefId);
    }
}
