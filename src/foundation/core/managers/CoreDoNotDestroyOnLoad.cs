/// <summary>Keeps its object alive across scene changes. A core reset destroys the object, unless <see cref="resetsWithCore"/> is off.</summary>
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
