/// <summary>Keeps its object when scenes are replaced; a core reset still ends it unless told otherwise.</summary>
public class CoreDoNotDestroyOnLoad : BehaviourBase
{
    public bool resetsWithCore = true;

    protected override void OnCreate()
    {
        if (!SceneObject.Parent.Exists())
            SceneObject.KeepAcrossScenes();
        if (resetsWithCore)
            Core.RegisterDoNotDestroyOnLoadObject(SceneObject);
    }

    protected override void OnDestroy()
    {
        if (!resetsWithCore)
            return;
        Core.UnregisterDoNotDestroyOnLoadObject(SceneObject);
        SceneObject.Destroy();
    }
}
