/// <summary>Hides a sign that floats in the world during talks and films, where it would only be in the way.</summary>
public class QuestSign : ManagedBehaviour
{
    /// <summary>It must not be the object that has this component.</summary>
    [Authored] private SceneObject _sign;

    /// <summary>Whether signs are shown now.</summary>
    internal static bool AreShown =>
        !UI_Window_Dialog.IsInstantiatedAndOpen && CinematicManager.instance.OrNull() is not { IsCutsceneActive: true };

    protected override void MUpdate()
    {
        base.MUpdate();
        _sign.SetActive(AreShown);
    }
}
