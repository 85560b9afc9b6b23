/// <summary>The game's windows, with its fonts.</summary>
public partial class WindowManager : CoreWindowManager
{
    [SetInstance] public static WindowManager? instance;

    public override bool HasFinishRoutine() => true;
}
