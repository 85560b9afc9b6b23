/// <summary>
/// For test scenes: keeps a panel, its first child, in front of everything, so that no press on it reaches the game's own interface. The
/// switch "Show" shows and hides it.
/// </summary>
public class TestActorCustomizer : ManagedBehaviour
{
    protected override void MStart()
    {
        base.MStart();
        StartRoutine(MoveToBottom());
    }

    private IEnumerator MoveToBottom()
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        SceneObject.KeepAcrossScenes();
        SceneObject.MoveLast();
        Show(false);
    }

    [Callable]
    public void Show(bool isVisible)
    {
        if (SceneObject.ChildCount > 0)
            SceneObject[0].SetActive(isVisible);
    }
}
