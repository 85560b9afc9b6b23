/// <summary>The place of the quest trackers. While they don't fit below each other, only the one that was slid out last stays so.</summary>
public class UI_TrackerColumn : BehaviourBase
{
    protected override void OnLateUpdate()
    {
        if (Layout.SizeOf(Rect, 1).Preferred <= Rect.Size.Y)
            return;
        using var lease = ListPool<UI_QuestStepTracker>.Take(out var trackers);
        SceneObject.GetAllInChildren(trackers);
        if (trackers.Find(static tracker => tracker.IsSlidOut && !ReferenceEquals(tracker, UI_QuestStepTracker.Latest)).OrNull() is { } earlier)
            earlier.BtnClicked_SlideOutTab();
    }
}
