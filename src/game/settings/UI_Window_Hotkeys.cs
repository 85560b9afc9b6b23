/// <summary>Shows a list of all keys.</summary>
public class UI_Window_Hotkeys : UI_Window
{
    public override bool ClosesForTrade => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Hotkeys>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Hotkeys>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Hotkeys>();

    public override void OnOpen()
    {
        base.OnOpen();
        // Has its counterpart in OnClose: true goes out on opening and false on closing. Whoever
        // changes one must keep the other, or the listeners are left with the state of an open
        // window.
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(true));
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(false));
    }
}
