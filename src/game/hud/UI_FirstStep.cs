/// <summary>One line of <see cref="UI_FirstSteps"/>: done when the player has used one of its actions.</summary>
public class UI_FirstStep : BehaviourBase
{
    private const float MinTilt = 0.3f;

    /// <summary>The numbers of the actions, as in <see cref="InputMapConsts"/>.</summary>
    [Authored] private List<int> _actions = [];

    /// <summary>True if the player must have found something, not only pressed the key.</summary>
    [Authored] private bool _isHarvest;
    [Authored] private SceneObject _tick;

    public bool IsDone { get; private set; }

    private string DoneKey => $"UI_FirstStep_{SceneObject.Name}";

    protected override void OnStart()
    {
        IsDone = LocalSaveManager.instance.GetBool(DoneKey, true);
        _tick.SetActive(IsDone);
        if (_isHarvest)
            this.Listen<InteractableHarvestedMessage>(_ => Finish());
    }

    protected override void OnUpdate()
    {
        if (!IsDone && !_isHarvest && _actions.Exists(IsUsed))
            Finish();
    }

    private void Finish()
    {
        if (IsDone)
            return;
        _tick.SetActive(true);
        Skip();
    }

    /// <summary>Ends the step without a tick.</summary>
    public void Skip()
    {
        IsDone = true;
        LocalSaveManager.instance.SetBool(DoneKey, true, true);
    }

    private static bool IsUsed(int action)
    {
        if (action == InputMapConsts.CameraOrbit)
            return TamselCamera.MouseOrbitingActive && Mouse.Axes != Vector2.Zero;
        // Moving the mouse turns the camera only while a button is held, but a stick does so at once.
        if (action == InputMapConsts.CameraHorizontal && !ControlHint.ShowsGamepad)
            return false;
        var player = TamselInputManager.InputPlayer;
        // On a slow machine, a key can be pressed and let go within one frame. Then it was never held.
        return player.WasPressed(action) || player.IsHeld(action) || MathF.Abs(player.Axis(action)) > MinTilt;
    }
}
