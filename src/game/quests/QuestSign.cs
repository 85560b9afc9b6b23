/// <summary>Hides a sign that floats in the world during talks and films, where it would only be in the way.</summary>
public class QuestSign : ManagedBehaviour
{
    /// <summary>The object to hide. It can't be the one with this component, which would then be switched off too.</summary>
    [Authored] private SceneObject _sign;

    /// <summary>False during talks and films, while another camera shows the world, and in photos without names.</summary>
    internal static bool AreShown => !HideNamebarsCommand.Hidden
        && !UI_Window_Dialog.IsInstantiatedAndOpen && !BorrowedView.IsTaken && CinematicManager.instance.OrNull() is not { IsCutsceneActive: true };

    protected override void MUpdate()
    {
        base.MUpdate();
        _sign.SetActive(AreShown);
    }
}
