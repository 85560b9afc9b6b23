/// <summary>A button for phones that opens and closes the chat or voice chat. Disabled in the tutorial.</summary>
[NotYetUsed("For phones.")]
public class UI_MobileButton : BehaviourBase
{
    public enum EButtonType { None = 0, Chat = 1, VoiceChat = 2 }

    [Authored] private EButtonType _buttonType;
    [Authored] private TamselButton _button;

    /// <summary>
    /// Null while there is no room manager or no level yet. The two users differ: the update then
    /// leaves the button as it is, and the click does nothing.
    /// </summary>
    private static ELevelType? Level => RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType;

    protected override void OnEnable() => UpdateButtonInteraction();

    public void UpdateButtonInteraction()
    {
        if (Level is { } level)
            _button.Interactable = level != ELevelType.TUTORIAL;
    }

    [Callable]
    public void OnClick()
    {
        // The button's state is only as fresh as the last update, so the level is checked again at
        // the click.
        if (Level is null or ELevelType.TUTORIAL)
            return;
        if (_buttonType == EButtonType.Chat)
            Toggle<UI_Window_Chat>(static () => UI_Window_Chat.OpenWindow());
        else if (_buttonType == EButtonType.VoiceChat)
            Toggle<UI_Window_VoiceChat>(UI_Window_VoiceChat.OpenWindow);
    }

    private static void Toggle<T>(Action open) where T : UI_Window
    {
        // An open window closes without a look at its bundle. The bundle matters only for opening.
        if (CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true })
            CoreWindowManager.CloseWindow<T>();
        else if (CoreWindowManager.HasBundle(CoreWindowManager.GetTypeName(typeof(T))))
            open();
    }
}
