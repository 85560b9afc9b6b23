namespace Tamsel.Ui.Tests;

/// <summary>Base of the interface's tests: taps keys and waits for windows.</summary>
public abstract class UiTest : GameTest
{
    protected T Opened<T>() where T : UI_Window
    {
        Until(() => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true }, what: $"an open {typeof(T).Name}");
        return CoreWindowManager.GetWindow<T>()!;
    }

    protected static bool GameplayIsOn =>
        TamselInputManager.InputPlayer.Maps.Where(map => map.Category == (int)InputMapConsts.Category.Gameplay).All(map => map.Enabled);
}
