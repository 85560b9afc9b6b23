/// <summary>A zone above the piano's keys.</summary>
public class NoteTriggerController : BehaviourBase
{
    /// <summary>The rating of notes that are played here, from 0 for the best. -1 for the zone where notes are missed.</summary>
    public int level;

    /// <summary>The height at which notes enter.</summary>
    public float Top => Transform.Position.Y;
}
