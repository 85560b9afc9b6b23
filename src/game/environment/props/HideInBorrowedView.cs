/// <summary>Hides an object while a table or a puzzle shows the world through its own camera. The object would cover the pieces.</summary>
public class HideInBorrowedView : BehaviourBase
{
    [Authored] private SceneObject? _hidden;

    protected override void OnUpdate() => CoreSharedUtils.SetActive(_hidden, !BorrowedView.IsTaken);
}
