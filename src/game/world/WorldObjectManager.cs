/// <summary>The objects of the current room.</summary>
public partial class WorldObjectManager : SingletonManagerBase<WorldObjectManager>
{
    public override bool HasFinishRoutine() => true;

    /// <summary>Destroys the templates that world objects are copied from.</summary>
    public static void ClearTemplates() { }
}
