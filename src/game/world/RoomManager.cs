/// <summary>Decides how the player gets into a level.</summary>
public partial class RoomManager : SingletonManagerBase<RoomManager>
{
    public override bool HasInitRoutine() => true;

    /// <summary>The id of the level that is shown or being loaded; empty without one.</summary>
    public string CurrentLevelDefID => "";

    /// <summary>The level that is shown or being loaded.</summary>
    public LevelDefComponent? CurrentLevelDef => null;

    public bool IsLevelFinishedLoading => false;

    /// <summary>Loads a scene in place of all others.</summary>
    public static void LoadLevelSingle(string inLevelName) => Scenes.Load(inLevelName);
}
