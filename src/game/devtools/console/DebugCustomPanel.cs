namespace Kx.Debug;

/// <summary>The tab with the <see cref="DebugMenu"/>.</summary>
public class DebugCustomPanel : BehaviourBase
{
    [Authored] private DebugConsoleWindow _console;

    protected override void OnEnable()
    {
        base.OnEnable();
        _console.OnShown += OnShown;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _console.OnShown -= OnShown;
    }

    /// <summary>Prepares the menu, if nothing has been added to it yet.</summary>
    private static void OnShown() => _ = DebugMenu.Instance;
}
