/// <summary>A line that tells players how to play without a mouse. See <see cref="KeyPointer"/>.</summary>
[Requires(typeof(Label))]
public class KeyPointerHint : BehaviourBase
{
    protected override void OnCreate() => this.Listen<ControlDeviceChangedMessage>(_ => Show());

    protected override void OnEnable() => Show();

    private void Show() => Get<Label>()!.Text = KeyPointer.Hint;
}
