/// <summary>Shows one objective of a level, and how much of it is left.</summary>
public class LevelObjectiveUIGroup : BehaviourBase
{
    public Picture icon;
    public KxTextLabel label;
    public KxTextLabel value;

    /// <summary>
    /// Set in Setup only, this is the key by which Refresh decides whether an update belongs to
    /// this group.
    /// </summary>
    private Match3LevelObjectiveType _currentObjectiveType;

    public void Setup(Sprite inIcon, string inLabel, Match3LevelObjectiveTrackingInfo tracked)
    {
        (icon.Sprite, label.Text, _currentObjectiveType) = (inIcon, inLabel, tracked.objective.objectiveType);
        ShowValue(tracked);
    }

    /// <returns>Whether this group shows the objective.</returns>
    public bool Refresh(Match3LevelObjectiveTrackingInfo tracked)
    {
        // An update for another objective changes nothing here, so a caller can offer it to
        // several groups and see from the result which one took it.
        if (tracked.objective.objectiveType != _currentObjectiveType)
            return false;
        ShowValue(tracked);
        // A punch that still runs is brought to its end first. Otherwise the new one would start
        // from a half-scaled icon and could leave it at the wrong size.
        Tweens.Kill(icon.Transform, complete: true);
        icon.Transform.PunchScale(new Vector3(0.3f), 0.4f, vibrato: 5);
        return true;
    }

    /// <summary>
    /// Stops at zero: a countdown of -2, when the player has done more than was asked, shows 0.
    /// </summary>
    private void ShowValue(Match3LevelObjectiveTrackingInfo tracked) => value.Text = $"{Math.Max(0, tracked.CountdownProgress)}";
}
