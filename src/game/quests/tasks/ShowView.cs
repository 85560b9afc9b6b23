/// <summary>Shows the world through a <see cref="VirtualCamera"/> for a while. The player can skip it with a key or a click.</summary>
public sealed class ShowView : ActionTask
{
    /// <summary>The object with the camera. It is switched off except for this time.</summary>
    public GraphValue<SceneObject> view = new();
    public float seconds = 6;

    private GameplayInputHold _inputHold;
    private float _left;

    protected override string? OnInit() => view.Value.Exists() ? null : "It needs view=\"#…\": an object with a VirtualCamera.";

    protected override void OnExecute()
    {
        _left = seconds;
        Show(true);
    }

    protected override void OnUpdate()
    {
        _left -= Clock.DeltaTime;
        bool isSkipped = Keyboard.WasPressed(Key.Space) || Keyboard.WasPressed(Key.Escape) || Mouse.WasPressed(MouseButton.Left);
        if (_left <= 0 || isSkipped)
            EndAction();
    }

    /// <summary>Also runs when the graph is stopped, for example because the player leaves the land.</summary>
    protected override void OnStop()
    {
        if (_inputHold.IsTaken)
            Show(false);
    }

    private void Show(bool isShown)
    {
        if (isShown)
            _inputHold.Take();
        else
            _inputHold.Release();
        CoreMessageManager.SendMessage(new HideHUDCommand(isShown));
        CoreMessageManager.SendMessage(new HideNamebarsCommand(isShown));
        PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull()?.Enabled = !isShown;
        view.Value.OrNull()?.SetActive(isShown);
    }
}
