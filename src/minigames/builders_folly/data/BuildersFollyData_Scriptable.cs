/// <summary>Everything that the builders' yard consists of: what stations can make, the levels, and the camera's places.</summary>
public class BuildersFollyData_Scriptable : Asset
{
    public BuildersFollyData.BuildersFollyCameraData[] CameraData = [];
    public BuildersFollyData.BuildersFollyStationData[] StationData = [];

    // The levels that teach the game.
    public BuildersFollyLevel_Scriptable? TutorialLevel_1;
    public BuildersFollyLevel_Scriptable? TutorialLevel_2;
    public BuildersFollyLevel_Scriptable[] FurnitureLevels = [];
    public BuildersFollyLevel_Scriptable[] ExpertLevels = [];

    /// <summary>The picture of a kind of station. Null if it has none.</summary>
    public Sprite? GetStationIconSprite(BuildersFollyData.EStationType type) =>
        Array.FindLast(StationData, data => data.stationType == type)?.stationIcon.OrNull();

    /// <summary>Describes a goal in the way that the server knows it: by the first place of its product in the stations' lists.</summary>
    public void SetGoal(ref BuildersFollyGoal goal, BuildersFollyLevel_Scriptable.BuildersFollyGoal levelGoal)
    {
        goal = new BuildersFollyGoal { goalPoints = levelGoal.goalPoints, dyeIndex = (int)levelGoal.dyeColor };
        for (int station = 0; station < StationData.Length; station++)
        {
            int resource = Array.IndexOf(StationData[station].resources, levelGoal.goalResource);
            if (resource < 0)
                continue;
            (goal.stationIndex, goal.resourceIndex) = (station, resource);
            return;
        }
    }

    /// <summary>The goals as the server knows them. The last one comes first.</summary>
    [NotYetUsed("For tools that edit levels.")]
    public List<BuildersFollyGoal> GetGoals(BuildersFollyLevel_Scriptable.BuildersFollyGoal[] levelGoals)
    {
        var goals = new List<BuildersFollyGoal>();
        foreach (var levelGoal in levelGoals.Reverse())
        {
            var goal = new BuildersFollyGoal();
            SetGoal(ref goal, levelGoal);
            goals.Add(goal);
        }
        return goals;
    }
}
