/// <summary>A goal of the level, with its stars. They are lit while the plan delivers what the goal asks for.</summary>
public class BuildersFollyUI_GoalListItem : BehaviourBase
{
    public Picture goalImage;

    /// <summary>The station that makes the product. Raw materials have none.</summary>
    public Picture stationIcon;
    public Label goalNameAndPoints;
    public BuildersFollyUI_Stars stars;

    /// <summary>A spot in the colour that the customers want.</summary>
    public Graphic dye;
    [Runtime] public BuildersFollyLevel_Scriptable.BuildersFollyGoal? buildersFollyGoal;

    private BuildersFollyUIManager _screens = null!;

    public void Init(BuildersFollyLevel_Scriptable.BuildersFollyGoal goal, BuildersFollyUIManager screens)
    {
        (buildersFollyGoal, _screens) = (goal, screens);
        (goal.oldPoints, goal.newpoints) = (0, 0);
        goalImage.Sprite = goal.goalResource.resourceImage;
        goalNameAndPoints.Text = BuildersFollyUIManager.GetColorText(goal.goalResource, goal.dyeColor);
        var icon = BuildersFollyGame.instance!.buildersFollyData.GetStationIconSprite(goal.goalResource.requiredStation);
        stationIcon.Sprite = icon;
        stationIcon.SceneObject.SetActive(icon.Exists());
        stars.Show(goal.goalPoints);
        stars.Paint(screens.starColorUnfilled);
        screens.ShowDye(dye, goal.dyeColor);
    }

    /// <summary>Shows whether the present plan fulfils the goal.</summary>
    public void SetStars(Color filled, Color unfilled)
    {
        if (buildersFollyGoal is not { } goal || goal.oldPoints == goal.newpoints)
            return;
        goal.oldPoints = goal.newpoints;
        stars.Paint(goal.newpoints > 0 ? filled : unfilled);
        if (goal.newpoints > 0)
            stars.Pulse(_screens);
    }

    /// <summary>Explains how the product is made.</summary>
    [Callable]
    public void BtnClicked_GoalSelected()
    {
        if (buildersFollyGoal is { } goal && BuildersFollyGame.instance.OrNull() is { IsPlanning: true, IsInWalkthrough: false })
            _screens.recipeWindow.Show(goal);
    }
}
