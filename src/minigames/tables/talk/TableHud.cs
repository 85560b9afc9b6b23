/// <summary>The words beside a table game: its name, what to do now, and the key for it. The button at the right ends the game.</summary>
public class TableHud : BehaviourBase
{
    [Authored] private Label _goal;

    private string? _textDefId;

    protected override void OnCreate() => this.Listen<ControlDeviceChangedMessage>(_ =>
    {
        if (_textDefId is { } said)
            Say(said);
    });

    /// <param name="textDefId">The text's definition. Templates of games name it. {0} in it stands for the main key of games.</param>
    public void Say(string textDefId)
    {
        _textDefId = textDefId;
        _goal.Text = LocalizationChartData.Format(textDefId, ControlHint.NameOf(InputMapConsts.Jump));
    }

    [Callable]
    public void BtnClicked_Leave() => SceneObject.GetInParents<World_Challenge.Parlor_Table.ParlorTable>().OrNull()?.Leave();
}
