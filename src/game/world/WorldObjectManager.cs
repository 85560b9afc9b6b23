/// <summary>The objects of the current room.</summary>
public partial class WorldObjectManager : SingletonManagerBase<WorldObjectManager>
{
    public override bool HasFinishRoutine() => true;

    /// <summary>Makes an object that only this client knows.</summary>
    /// <returns>None while there is no template of that id.</returns>
    public static SceneObject? Create<T>(string inWorldObjectDefID, T? inInfo, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo => throw new NotImplementedException();

    /// <summary>Destroys the templates that world objects are copied from.</summary>
    public static void ClearTemplates() { }
}
