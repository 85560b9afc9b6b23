/// <summary>Base of messages with an OK button. While one is open, keys don't move the player's creature.</summary>
public abstract class OkMessage : UI_MessageWindow<bool>
{
    protected override bool HoldsInput => true;

    /// <summary>Sets what happens when the player has read the message, whether they press the button or close it in another way.</summary>
    protected void ExpectOk(Action? callback) => Expect(callback is null ? null : _ => callback(), ifClosed: false);

    [Callable]
    public void BtnClicked_Ok() => Answer(true);
}
