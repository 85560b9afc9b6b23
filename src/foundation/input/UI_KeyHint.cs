/// <summary>Writes into its label which key or gamepad button does something.</summary>
public class UI_KeyHint : BehaviourBase
{
    /// <summary>The number of the action, as in <see cref="InputMapConsts"/>.</summary>
    [Authored] private int _action;

    private bool? _showsGamepad;

    protected override void OnUpdate()
    {
        if (_showsGamepad == ControlHint.ShowsGamepad)
            return;
        _showsGamepad = ControlHint.ShowsGamepad;
        Get<Label>()!.Text = ControlHint.NameOf(_action);
    }
}
