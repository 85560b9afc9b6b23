/// <summary>Hides its element as long as the content has no window of this name: a button should not offer what can't open.</summary>
public class UI_NeedsWindow : BehaviourBase
{
    /// <summary>The id of the window, such as "UI_Window_TradeLobby".</summary>
    [Authored] private string _window;

    protected override void OnEnable()
    {
        if (!CoreWindowManager.HasBundle(_window))
            SceneObject.SetActive(false);
    }
}
