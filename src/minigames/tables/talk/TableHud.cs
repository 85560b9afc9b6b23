/// <summary>The words beside a table game: its name, what to do now, and the key for it. The button at the right ends the game.</summary>
public class TableHud : BehaviourBase
{
    [Authored] private Label _goal;

    /// <summary>Shows a text of the player's language.</summary>
    public void Say([ChartDef("Localization")] string textDefId) => _goal.Text = LocalizationChartData.GetString(textDefId);

    [Callable]
    public void BtnClicked_Leave() => SceneObject.GetInParents<World_Challenge.Parlor_Table.ParlorTable>().OrNull()?.Leave();
}
