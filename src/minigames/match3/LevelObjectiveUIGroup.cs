/// <summary>Shows one objective of a level, and how much of it is left.</summary>
public class LevelObjectiveUIGroup : BehaviourBase
{
    public Picture icon;
    public KxTextLabel label;
    public KxTextLabel value;

    /// <summary>Is shown when nothing is left to do.</summary>
    public SceneObject done;

    private Match3LevelObjectiveType _currentObjectiveType;

    public void Setup(Sprite inIcon, string inLabel, Match3LevelObjectiveTrackingInfo tracked)
    {
        (icon.Sprite, label.Text, _currentObjectiveType) = (inIcon, inLabel, tracked.objective.objectiveType);
        Show(tracked);
    }

    /// <returns>Whether this group shows the objective.</returns>
    public bool Refresh(Match3LevelObjectiveTrackingInfo tracked)
    {
        if (tracked.objective.objectiveType != _currentObjectiveType)
            return false;
        Show(tracked);
        Tweens.Kill(icon.Transform, complete: true);
        icon.Transform.PunchScale(new Vector3(0.3f), 0.4f, vibrato: 5);
        return true;
    }

    private void Show(Match3LevelObjectiveTrackingInfo tracked)
    {
        bool isDone = tracked.IsComplete && _currentObjectiveType != Match3LevelObjectiveType.Moves;
        done.SetActive(isDone);
        value.SceneObject.SetActive(!isDone);
        value.Text = $"{Math.Max(0, tracked.CountdownProgress)}";
    }
}
