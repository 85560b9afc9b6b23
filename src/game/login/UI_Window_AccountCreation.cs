/// <summary>Where a new player makes an account.</summary>
public partial class UI_Window_AccountCreation : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_AccountCreation>();
    /// <summary>
    /// Leaves the moment of opening to the window manager's queue, at the lowest priority, whereas
    /// OpenWindow asks for the form directly.
    /// </summary>
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_AccountCreation>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_AccountCreation>();
}
