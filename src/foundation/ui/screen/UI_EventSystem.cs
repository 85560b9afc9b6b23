/// <summary>
/// Marks the object that represents the interface's event system. There is only one, and it survives scene changes.
/// </summary>
public class UI_EventSystem : BehaviourBase
{
    private static UI_EventSystem? _instance;

    public static UI_EventSystem? instance => _instance.OrNull();

    protected override void OnCreate()
    {
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = this;
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
