/// <summary>Opens the window in which players shape their creature, and waits until they are done.</summary>
public sealed class CustomizeCreature : NetworkActionTask
{
    protected override void OnExecute()
    {
        CoreMessageManager.AddListener<WindowClosedMessage>(OnClosed, nameof(UI_Window_CreatureCustomization));
        CoreWindowManager.OpenWindow<UI_Window_CreatureCustomization>();
    }

    private void OnClosed(WindowClosedMessage message) => EndAction();

    protected override void OnStop() =>
        CoreMessageManager.RemoveListener<WindowClosedMessage>(OnClosed, nameof(UI_Window_CreatureCustomization));
}

/// <summary>Shows which keys do what.</summary>
public sealed class OpenControlsWindow : ActionTask
{
    public override string Info => "Opens the Control Info Popup";

    protected override void OnExecute()
    {
        UI_Window_ControlTypesInfo.OpenWindow();
        EndAction();
    }
}
