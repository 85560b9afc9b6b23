/// <summary>The objects of the current room.</summary>
public partial class WorldObjectManager : SingletonManagerBase<WorldObjectManager>
{
    public override bool HasFinishRoutine() => true;

    /// <summary>Makes an object that only this client knows.</summary>
    /// <returns>None while there is no template of that id.</returns>
    public static SceneObject? Create<T>(string inWorldObjectDefID, T? inInfo, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo => throw new NotImplementedException();

    private static readonly Dictionary<string, WorldObject> _objectsOfUsers = [];

    /// <summary>Notes whose object it is, if that player has none yet.</summary>
    public static void TrackUser(UserInfo inUser, WorldObject inObject) => _objectsOfUsers.TryAdd(inUser.UUID, inObject);

    /// <summary>Destroys the templates that world objects are copied from.</summary>
    public static void ClearTemplates() { }
}
