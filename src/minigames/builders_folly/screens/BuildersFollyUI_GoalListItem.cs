/// <summary>A goal of the level, with its stars. They are lit while the plan delivers what the goal asks for.</summary>
public class BuildersFollyUI_GoalListItem : BehaviourBase
{
    public Picture image;
    public Label label;
    public Picture[] stars = [];

    private BuildersFollyLevel_Scriptable.BuildersFollyGoal? _goal;

    public void Init(BuildersFollyLevel_Scriptable.BuildersFollyGoal goal)
    {
        _goal = goal;
        (image.Sprite, label.Text) = (goal.goalResource.resourceImage, goal.goalResource.ResourceName);
        for (int i = 0; i < stars.Length; i++)
            stars[i].SceneObject.SetActive(i < BuildersFollyRules.StarsOf(goal.goalPoints));
        // The first look at the goal gives the stars their colour.
        (goal.oldPoints, goal.newpoints) = (-1, 0);
    }

    /// <summary>Shows whether the present plan fulfils the goal.</summary>
    public void SetStars(Color filled, Color unfilled)
    {
        if (_goal is null || _goal.oldPoints == _goal.newpoints)
            return;
        _goal.oldPoints = _goal.newpoints;
        foreach (var star in stars)
            star.Color = _goal.newpoints > 0 ? filled : unfilled;
    }
}
