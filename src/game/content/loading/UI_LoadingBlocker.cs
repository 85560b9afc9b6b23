/// <summary>Covers the screen during short waits, with a small spinner.</summary>
public partial class UI_LoadingBlocker : BehaviourBase
{
    public static UI_LoadingBlocker? instance { get; protected set; }

    /// <param name="inViewportPosition">Of the spinner, as shares of the screen; zero for the middle.</param>
    public void Show(Vector2 inViewportPosition = default) { }

    public void Hide() { }
}
