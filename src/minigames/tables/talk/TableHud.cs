using System.Globalization;

/// <summary>The words beside a table game: its name, what to do now, and the key for it. The button at the right ends the game.</summary>
public class TableHud : BehaviourBase
{
    [Authored] private Label _goal;

    /// <summary>Tells players to press the main key of games, which {0} stands for, or to tap the screen.</summary>
    [Authored] private LocalizedText _press, _tap;

    private string? _textDefId;

    protected override void OnCreate() => this.Listen<ControlDeviceChangedMessage>(_ =>
    {
        if (_textDefId is { } said)
            Say(said);
    });

    /// <param name="textDefId">The text's definition. Templates of games name it. {0} in it stands for what the player has to press.</param>
    public void Say(string textDefId)
    {
        _textDefId = textDefId;
        string press = string.Format(CultureInfo.InvariantCulture, ControlHint.Choose(_press, _press, _tap), ControlHint.NameOf(InputMapConsts.Jump));
        _goal.Text = LocalizationChartData.Format(textDefId, press);
    }

    [Callable]
    public void BtnClicked_Leave() => SceneObject.GetInParents<World_Challenge.Parlor_Table.ParlorTable>().OrNull()?.Leave();
}
